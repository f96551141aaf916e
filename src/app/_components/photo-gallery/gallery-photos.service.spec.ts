/*
 * Checks which photos a gallery finds for a job or a tour stop, and in which order. The services
 * that hold the data are replaced by small stubs over the constants below, and each case compares
 * the ids that come out.
 */
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject } from 'rxjs';
import { SilentLogger } from '../../../testing/silent-logger';
import { AppParameter } from '../../_model/app-parameter';
import { ExtFile } from '../../_model/ext-file';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { Servicejob } from '../../_model/servicejob';
import { TourStop } from '../../_model/tour-stop';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { ExtFilesService } from '../../_services/ext-files/ext-files.service';
import { LoggingService } from '../../_services/logging/logging.service';
import { ServicejobsService } from '../../_services/servicejobs/servicejobs.service';
import { TourStopsService } from '../../_services/tour-stop/tour-stops.service';
import { GalleryPhotosService } from './gallery-photos.service';

const photo = (id: number, eventtstamp?: number) => ExtFile.fromDto({ id }, { eventtstamp });
/**
 * The key is the reference and the id with a space between, just as the stub of `ExtFilesService`
 * puts it together.
 */
const PHOTOS: Record<string, ExtFile[]> = {
  'kez/ServiceJob 1': [photo(1, 20), photo(2), photo(3, 30), photo(4, 20), photo(5, 10)],
  'kez/Branch 1': [photo(11, 20)],
  'kez/Branch 2': [photo(21, 10), photo(22, 30)],
  'kez/Branch 3': [photo(31, 40)],
};
/**
 * Both jobs name branch 2 as recipient, and only the second one has a customer branch, 3.
 */
const JOBS = [1, 2].map((id) =>
  Servicejob.fromDto({ id, recipientbranch: { id: 2 }, ...(id === 2 && { customerbranch: { id: 3 } }) }),
);
/**
 * There is no job 9, so one lookup finds nothing and must do no harm.
 */
const STOP = TourStop.fromDto({ id: 1, label: '', branchidlist: '1_2', sjidlist: '1_2_9' });
const TARGET = 'kezmc.photodoc.tourstop.target-branch';
const ORDER = 'kezmc.photogallery.sortorder';

// In the first case photo 3 has the time 30, 1 and 4 have 20, and 5 has 10. Equal times keep their
// order and photo 2, without a time, comes last, even with "ASC". For the stop, the photos of
// branch 2 appear once although two jobs lead there.
it.each<[objRef: string, kezId: number, parameters: object | undefined, expected: number[]]>([
  ['kez/ServiceJob', 1, {}, [3, 1, 4, 5, 2]],
  ['kez/ServiceJob', 1, { [ORDER]: 'ASC' }, [5, 1, 4, 3, 2]],
  ['kez/ServiceJob', 7, {}, []],
  ['kez/TourStop', 1, {}, [22, 21]],
  ['kez/TourStop', 1, undefined, [22, 21]],
  ['kez/TourStop', 1, { [TARGET]: 'branch' }, [22, 11, 21]],
  ['kez/TourStop', 1, { [TARGET]: 'customerbranch' }, [31]],
  ['kez/TourStop', 1, { [TARGET]: 'none' }, []],
  ['kez/TourStop', 2, {}, []],
])('finds the photos of %s %i with %o', (objRef, kezId, parameters, expected) => {
  const provide = <T>(token: abstract new (...values: never[]) => T, useValue: Partial<T>) => ({
    provide: token,
    useValue,
  });
  // `PhotographedBranchesService` is not replaced: the real one runs on these stubs, which is how
  // the parameter for the target branch takes effect.
  TestBed.configureTestingModule({
    providers: [
      { provide: LoggingService, useClass: SilentLogger },
      provide(AppParameterService, {
        appParameters$: new BehaviorSubject(parameters && new AppParameter(parameters)),
      }),
      provide(ExtFilesService, {
        getPhotoDocuExtFilesForId: (id) => PHOTOS[`${id?.objRef} ${id?.kezId}`] ?? [],
      }),
      provide(ServicejobsService, { getServiceJobById: (id) => JOBS.find((job) => isSame(job, id)) }),
      provide(TourStopsService, { getTourStopById: (id) => (isSame(STOP, id) ? STOP : undefined) }),
    ],
  });
  const photos = TestBed.inject(GalleryPhotosService).photosOf({ kezId, objRef });
  expect(photos.map(({ id }) => id.kezId)).toEqual(expected);
});

/**
 * Compares the number alone and not the kind of object; an undefined id matches nothing.
 */
function isSame(object: { id: KEZObjectId }, id: KEZObjectId | undefined): boolean {
  return object.id.kezId === id?.kezId;
}
