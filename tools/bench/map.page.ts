/*
 * Measures how long the map takes to open with many customers, and how evenly frames follow each
 * other afterwards. openMap waits for the app's own data, replaces it with made-up branches, jobs
 * and a current stop, then mounts the map as the only content of the page and looks at it once a
 * frame until it is complete. frames only records pauses; the moving has to come from the caller
 * meanwhile.
 */
import { ApplicationRef, createComponent, type EnvironmentInjector } from '@angular/core';
import { filter, firstValueFrom } from 'rxjs';
import { AppParameter } from '../../src/app/_model/app-parameter';
import { Branch } from '../../src/app/_model/branch';
import { ClientState } from '../../src/app/_model/client-state';
import { Servicejob } from '../../src/app/_model/servicejob';
import { MapComponent } from '../../src/app/_components/map/map.component';
import { AppParameterService } from '../../src/app/_services/app-parameter/app-parameter.service';
import { BranchesService } from '../../src/app/_services/branches/branches.service';
import { ClientStateService } from '../../src/app/_services/client-state/client-state.service';
import { InitializeStatus } from '../../src/app/_services/initialize/initialize-aware';
import { InitializeService } from '../../src/app/_services/initialize/initialize.service';
import { ServicejobsService } from '../../src/app/_services/servicejobs/servicejobs.service';
import { createBranches } from '../backend/data/branches';

/** Milliseconds until a stop with so many customers, all of which may be moved, is on the screen with its tiles. */
export async function openMap(injector: EnvironmentInjector, count: number): Promise<number> {
  // What they read from the device comes first.
  const { appStatus$ } = injector.get(InitializeService);
  await firstValueFrom(appStatus$.pipe(filter((status) => status === InitializeStatus.INITIALIZED)));
  const branches = createBranches(count);
  // The one stop ties the data together: each job names it, and the client state below makes it
  // the current one.
  const stop = { id: 1, label: 'Stop' };
  injector.get(BranchesService).branches$.next(branches.map((branch) => Branch.fromDto(branch)));
  injector
    .get(ServicejobsService)
    .servicejobs$.next(
      branches.map((branch) => Servicejob.fromDto({ id: branch.id, label: 'Job', branch, tourstop: stop })),
    );
  injector
    .get(ClientStateService)
    .theState.next(new ClientState({ tourStopId: { kezId: stop.id, objRef: 'kez/TourStop' } }));
  injector
    .get(AppParameterService)
    .appParameters$.next(new AppParameter({ 'kezmc.map.can-edit.branch': true }));

  const page = document.createElement('app-map-component');
  // Leaflet loads tiles only for a container that has a size.
  page.style.height = '100vh';
  document.body.replaceChildren(page);
  const start = performance.now();
  const map = createComponent(MapComponent, { environmentInjector: injector, hostElement: page });
  // createComponent alone leaves the view out of the app's change detection.
  injector.get(ApplicationRef).attachView(map.hostView);
  while (!isComplete(page)) await nextFrame();
  // Callbacks of a frame run before it is painted, so one more frame passes before the finished
  // map counts as shown.
  return (await nextFrame()) - start;
}

/** The milliseconds between the frames from now on, for as long as somebody moves the map. */
export async function frames(duration: number): Promise<number[]> {
  const pauses: number[] = [];
  let last = await nextFrame();
  // Ends with the first frame at or after the end, so the pauses add up to at least the duration.
  // A stall shows as one long pause; a duration of 0 gives an empty list.
  for (const end = last + duration; last < end;) {
    const now = await nextFrame();
    pauses.push(now - last);
    last = now;
  }
  return pauses;
}

function isComplete(page: Element): boolean {
  const tiles = [...page.querySelectorAll('.leaflet-tile')];
  // Without the check of the length, a map that has no tiles yet would pass, as every is true for
  // an empty list.
  return (
    tiles.length > 0 &&
    tiles.every((tile) => tile.classList.contains('leaflet-tile-loaded')) &&
    page.querySelector('.leaflet-marker-icon') !== null
  );
}

function nextFrame(): Promise<number> {
  // Reads the clock instead of taking the callback's own timestamp, which marks the start of the
  // frame and may lie before the caller's start.
  return new Promise((resolve) => requestAnimationFrame(() => resolve(performance.now())));
}
