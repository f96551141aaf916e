/*
 * Root of the app: shows the router's pages, or a reason why the app cannot be used here. The
 * constructor installs the page-wide input and overlay behaviours at once, while all that may
 * touch stored data waits in `start` until this tab has claimed the databases. The signals behind
 * `obstacle` follow that claim.
 */
import { ChangeDetectionStrategy, Component, computed, inject, Injector, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonApp } from '@ionic/angular/ion-app';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { TranslatePipe } from '@ngx-translate/core';
import { LogoComponent } from './_components/logo/logo.component';
import { SQLiteService } from './_platform/sqlite/sqlite.service';
import { ActionInterpreterService } from './_services/action-interpreter/action-interpreter.service';
import { PushedActions } from './_services/action-interpreter/pushed-actions';
import { AppService } from './_services/app/app.service';
import { InitializeService } from './_services/initialize/initialize.service';
import { ObjectResolverService } from './_services/object-resolver/object-resolver.service';
import { freePageAfterOverlays } from './_util/free-page-after-overlays';
import { setObjectResolver } from './_util/functions/label-format';
import { takeDecimalCommas } from './_util/take-decimal-commas';
import { tieOverlaysToPage } from './_util/tie-overlays-to-page';
import { ResetterService } from './_services/reset/resetter.service';
import { StartUp } from './start-up';

/** They load, listen and transmit from the start, whatever screen is shown. */
const SERVICES_OF_THE_START = [InitializeService, ActionInterpreterService, PushedActions, AppService];

@Component({
  selector: 'app-root',
  templateUrl: './app.component.html',
  imports: [IonApp, IonRouterOutlet, LogoComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppComponent {
  private readonly sqlite = inject(SQLiteService);
  /**
   * Undefined until the first value arrives, which counts as not open elsewhere.
   */
  private readonly isOpenElsewhere = toSignal(this.sqlite.isOpenElsewhere$);
  private readonly isStorageRefused = signal(false);
  /** Names the texts that tell why the app cannot be used here and now. */
  protected readonly obstacle = computed(() => {
    // Comes first, since closing another tab would not help a browser that lacks or refuses the
    // storage.
    if (!this.sqlite.isSupported || this.isStorageRefused()) return 'UNSUPPORTED-BROWSER';
    return this.isOpenElsewhere() ? 'OPEN-ELSEWHERE' : undefined;
  });

  constructor() {
    freePageAfterOverlays();
    tieOverlaysToPage();
    takeDecimalCommas();
    // The injector is fetched here because `inject` no longer works after the first await in
    // `start`.
    if (this.sqlite.isSupported) void this.start(inject(Injector));
  }

  /** Not before the other tab is closed: two would use up each other's sign-in and overwrite each other's data. */
  private async start(injector: Injector): Promise<void> {
    try {
      await this.sqlite.claimDatabases();
    } catch {
      // A refused claim ends the start for good: no service is created, and `obstacle` changes to
      // the unsupported text.
      this.isStorageRefused.set(true);
      return;
    }
    setObjectResolver(injector.get(ObjectResolverService));
    // Asking for a service creates it. As injected fields, they would be created before the claim.
    for (const service of SERVICES_OF_THE_START) injector.get<unknown>(service);
    // Awaited, so that `run` does not begin on data that an interrupted reset has yet to deal
    // with.
    await injector.get(ResetterService).finishInterrupted();
    await injector.get(StartUp).run();
  }
}
