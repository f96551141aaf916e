/*
 * Runs position corrections through a real builder context and sender, with small hand-made
 * services around them. The helper moves job 5 to 47/8 and records four things: queued actions,
 * saved jobs, handled errors and the steps of the loading indicator. The tests differ only in how
 * the device answers the question for its location, and then compare these records.
 */
import { LatLng } from 'leaflet';
import { BehaviorSubject } from 'rxjs';
import { SilentLogger } from '../../../testing/silent-logger';
import { testTexts } from '../../../testing/texts';
import type { RemoteAction } from '../../_model/remote-action';
import { Servicejob } from '../../_model/servicejob';
import type { AlertService } from '../alert/alert.service';
import type { AppService } from '../app/app.service';
import type { BranchesService } from '../branches/branches.service';
import type { Credentials } from '../credentials/credentials.service';
import type { KezErrorHandler } from '../error-handler/kez-error-handler';
import type { LoadingService } from '../loading/loading.service';
import type { DevicePosition, LocationService } from '../location/location.service';
import type { DbPersistenceService } from '../persistence/db-persistence.service';
import type { DbTarget } from '../persistence/db-target';
import { RemoteActionBuilderContext } from '../remote-action-builder/remote-action-builder-context';
import { RemoteActionSender } from '../remote-action-builder/remote-action-sender';
import type { RemoteActionClock } from '../remote-action/remote-action-clock';
import type { RemoteActionService } from '../remote-action/remote-action.service';
import type { ServicejobsService } from '../servicejobs/servicejobs.service';
import { PositionCorrectionService } from './position-correction.service';

const HERE = { latitude: 47.5, longitude: 7.6, accuracy: 5, timestamp: 1000 } as DevicePosition;
/**
 * Work runs directly with this object, and callbacks registered for a rollback are dropped.
 */
const transaction = { afterRollback: () => {} } as unknown as DbTarget;
/**
 * The fix in HERE as the action carries it: numbers have become strings, and the timestamp is
 * named loctstamp.
 */
const POSITION = { latitude: '47.5', longitude: '7.6', accuracy: '5', loctstamp: '1000' };

describe('PositionCorrectionService', () => {
  let queued: RemoteAction[];
  let saved: Servicejob[];
  let failures: unknown[];
  let indicator: string[];

  async function correct(getCurrentLocation: LocationService['getCurrentLocation']): Promise<Servicejob> {
    // New arrays for each call keep one test from seeing the records of another.
    [queued, saved, failures, indicator] = [[], [], [], []];
    // User name, token id and clock value are fixed so that the action key can be predicted:
    // 'anna', '-token-' and 77 give 'anna-token-77'.
    const service = new PositionCorrectionService(
      new RemoteActionBuilderContext(
        { getTokenId: async () => '-token-' } as AppService,
        { credentials$: new BehaviorSubject<Credentials | undefined>({ username: 'anna' }) },
        { next: async () => 77 } as RemoteActionClock,
        new SilentLogger(),
        { providerName: 'GPS', getCurrentLocation } as LocationService,
      ),
      new RemoteActionSender(
        { transaction: (work) => work(transaction) } as DbPersistenceService,
        { sendRemoteAction: async (action) => void queued.push(action) } as RemoteActionService,
        new SilentLogger(),
      ),
      {
        showLoading: async () => void indicator.push('shown'),
        dismissLoading: async () => void indicator.push('gone'),
      } as LoadingService,
      { handleError: async (error) => void failures.push(error) } as KezErrorHandler,
      {} as AlertService,
      testTexts(),
      {} as BranchesService,
      {
        // The job is declared further down. That works because this function is first called
        // during the update, when the constant has its value.
        getServiceJobById: () => job,
        updateServicejob: async (changed) => void saved.push(changed),
      } as Partial<ServicejobsService> as ServicejobsService,
    );
    // The job starts at 1/2, far from the target 47/8, so both a change and the lack of one can be
    // seen.
    const job = Servicejob.fromDto({ id: 5, label: 'Job', validlatitude: 1, validlongitude: 2 });
    await service.updateObjectPosition(job, new LatLng(47, 8));
    // Checked here for every case, so the indicator has to go away after a failure too.
    expect(indicator).toEqual(['shown', 'gone']);
    return job;
  }

  // The third entry of a row is merged into the expected action data. Without a fix those fields
  // are undefined, yet the correction is still queued.
  it.each<[string, LocationService['getCurrentLocation'], object]>([
    ['with the place of the device', async () => HERE, POSITION],
    ['without a fix', async () => undefined, { latitude: undefined, loctstamp: undefined }],
  ])('tells the server and this device where a job is, %s', async (_, getCurrentLocation, position) => {
    const job = await correct(getCurrentLocation);
    expect(failures).toEqual([]);
    expect(saved).toEqual([job]);
    // The job passed in is itself changed: it gets the new coordinates and both flags that mark
    // them as set by hand.
    expect(job).toMatchObject({
      validlatitude: 47,
      validlongitude: 8,
      geodataismanual: true,
      geodataisaddresspreciseormanual: true,
    });
    expect(queued).toHaveLength(1);
    // Two places travel in the same data: lat and long are the corrected place of the job, while
    // latitude and longitude are where the device was.
    expect(queued[0]).toMatchObject({
      endpoint: 'updateposition',
      cachable: true,
      fifo: false,
      longLabel: 'Job',
      data: {
        objid: 5,
        objref: 'kez/ServiceJob',
        lat: 47,
        long: 8,
        provider: 'GPS',
        actionkey: 'anna-token-77',
        ...position,
      },
    });
  });

  // The rejected location request reaches the error handler, while the update itself still
  // resolves. The job stays at 1/2, so it must not be changed before the location request has
  // succeeded.
  it('changes nothing while the server demands a position that the device refuses', async () => {
    const refusal = new Error('locationmustbeallowed');
    const job = await correct(() => Promise.reject(refusal));
    expect([queued, saved, failures]).toEqual([[], [], [refusal]]);
    expect(job).toMatchObject({ validlatitude: 1, validlongitude: 2 });
  });
});
