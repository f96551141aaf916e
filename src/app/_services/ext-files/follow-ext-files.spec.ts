/*
 * Checks that the followed list keeps the files and the order it was handed, while the states come
 * from the service's current list.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject } from 'rxjs';
import { ExtFile, ExtFileDownloadStatus as STATUS } from '../../_model/ext-file';
import { ExtFilesService } from './ext-files.service';
import { followExtFiles } from './follow-ext-files';

it('shows the same files with their latest states, also of one that is withdrawn', () => {
  // Leaves the key out when there is no state, as in a record that has not been settled.
  const file = (id: number, downloadStatus?: STATUS) =>
    ExtFile.fromDto({ id, ...(downloadStatus && { downloadStatus }) });
  const extFiles$ = new BehaviorSubject([file(1), file(2), file(3)]);
  const service: Partial<ExtFilesService> = {
    extFiles$,
    getExtFileById: (id) => extFiles$.value.find((listed) => listed.id.kezId === id?.kezId),
  };
  TestBed.configureTestingModule({ providers: [{ provide: ExtFilesService, useValue: service }] });
  const shown = signal([file(2), file(1)]);
  const followed = TestBed.runInInjectionContext(() => followExtFiles(shown));
  const states = () => followed().map(({ id, downloadStatus }) => `${id.kezId} ${downloadStatus}`);

  expect(states()).toEqual(['2 undefined', '1 undefined']);
  // File 4 is not among the shown ones, so it must not appear.
  extFiles$.next([file(1, STATUS.DOWNLOADING), file(2, STATUS.DOWNLOADED), file(4)]);
  expect(states()).toEqual(['2 Downloaded', '1 Downloading']);
  // File 2 is withdrawn here and keeps `Downloaded`, the last state that was seen.
  extFiles$.next([file(1, STATUS.DOWNLOADED)]);
  expect(states()).toEqual(['2 Downloaded', '1 Downloaded']);
  // A new list starts from its own objects: file 3 is no longer stored, so it shows as handed in.
  shown.set([file(3)]);
  expect(states()).toEqual(['3 undefined']);
});
