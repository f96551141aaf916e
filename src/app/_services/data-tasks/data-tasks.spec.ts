/*
 * Checks the data tasks over a real `DownloadService` whose remote call is a stub: it records
 * endpoint and data in `requests` and answers with `reply`. One service instance serves all tests,
 * and the stubs read the shared variables at the time of the call, so a test can change them
 * midway. `beforeEach` sets those variables, the sign-in and the clock anew, but not `theState`,
 * which keeps the job that one test puts there.
 */
import { BehaviorSubject } from 'rxjs';
import { SilentLogger } from '../../../testing/silent-logger';
import { ClientState } from '../../_model/client-state';
import { KEZObject } from '../../_model/kez-object';
import type { RemoteAction } from '../../_model/remote-action';
import type { AuthenticationService } from '../authentication/authentication.service';
import type { ClientStateService } from '../client-state/client-state.service';
import { DownloadService } from '../data/download.service';
import type { DynFormsService } from '../dyn-forms/dyn-forms.service';
import type { RemoteActionService } from '../remote-action/remote-action.service';
import { DataTasksZivadOervice } from './data-tasks-zivad-oervice';

const FORM = '{"kezId":5,"objRef":"kez/DynForm"}';
const JOB = { kezId: 7, objRef: 'kez/ServiceJob' };

describe('DataTasksZivadOervice', () => {
  let requests: Pick<RemoteAction, 'endpoint' | 'data'>[];
  let reply: unknown;
  let formData: Record<string, unknown> | undefined;
  const signedIn = new BehaviorSubject(true);
  const theState = new BehaviorSubject<ClientState | undefined>(undefined);

  const service = new DataTasksZivadOervice(
    new SilentLogger(),
    new DownloadService(
      {
        sendRemoteAction: async ({ endpoint, data }: RemoteAction) => {
          requests.push({ endpoint, data });
          return reply;
        },
      } as Partial<RemoteActionService> as RemoteActionService,
      { authenticationState: signedIn } as Partial<AuthenticationService> as AuthenticationService,
    ),
    {
      theState,
      getKezObjectForForm: (objRef) => (objRef ? new KEZObject(7, undefined, 'Job', objRef) : undefined),
    } as Partial<ClientStateService> as ClientStateService,
    {
      // While `formData` is undefined this resolves to undefined, as for a form without stored
      // data.
      getSpecificDynFormDataFor: async () => formData && { formData },
    } as Partial<DynFormsService> as DynFormsService,
  );

  beforeEach(() => {
    requests = [];
    reply = { drivelog: ['entry'] };
    formData = { referencetime: 1, a: 'A', c: 'C' };
    signedIn.next(true);
    // `setSystemTime` below needs the fake clock.
    vi.useFakeTimers();
  });
  afterEach(() => vi.useRealTimers());

  // 10 March 2024 is a Sunday, so its ISO week began on Monday the 4th, while midnight on the 11th
  // opens the next one. 2024 is a leap year, hence 29 February. The texts carry no zone and are
  // read as local time, just as date-fns reckons, so the cases do not depend on the zone of the
  // machine.
  it.each([
    { now: '2024-03-10T15:00', period: 'curweek', from: '2024-03-04T00:00:00', to: '2024-03-10T23:59:59' },
    { now: '2024-03-11T00:00', period: 'curweek', from: '2024-03-11T00:00:00', to: '2024-03-17T23:59:59' },
    { now: '2024-02-10T15:00', period: 'curmonth', from: '2024-02-01T00:00:00', to: '2024-02-29T23:59:59' },
    { now: '2024-02-10T15:00', period: 'today', from: '2024-02-10T00:00:00', to: '2024-02-10T23:59:59' },
  ])('asks for $period at $now up to its last second', async ({ now, period, from, to }) => {
    vi.setSystemTime(new Date(now));
    await service.getDataTask('wtdtimeacclist', [period]);
    expect(requests[0]?.data).toMatchObject({
      fromts: new Date(from).getTime(),
      tots: new Date(to).getTime(),
    });
  });

  it('gives the entries of the drive log for a period of two times', async () => {
    // `1000-2000` is no named period, so `readPeriod` splits it at the dash and both halves are
    // sent as texts, not numbers.
    expect(await service.getDataTask('drivelog', ['1000-2000'])).toEqual({
      key: 'drivelog',
      value: ['entry'],
    });
    expect(requests).toEqual([
      {
        endpoint: 'datataskdrivelog',
        data: { fromts: '1000', tots: '2000', btlistview: 3, btprivatesetting: 'all' },
      },
    ]);
  });

  it('needs a current job for time accountings', async () => {
    // Has to run before `theState` gets a value; the job set below stays for the tests that
    // follow.
    await expect(service.getDataTask('remotetimeaccountings', ['all'])).rejects.toThrow('current job');
    theState.next(new ClientState({ serviceJobId: JOB }));
    await service.getDataTask('remotetimeaccountings', ['all']);
    expect(requests[0]?.data).toMatchObject({ mode: 'all', jobid: 7 });
  });

  // `referencetime` stays out of the result even where `include` names it. `b` is not stored, and
  // `toEqual` makes no difference between an undefined member and a missing one.
  it.each([
    { params: ['', ''], value: { a: 'A', c: 'C' } },
    { params: ['exclude', 'c'], value: { a: 'A' } },
    { params: ['include', 'a,b,referencetime'], value: { a: 'A', b: undefined } },
    { params: ['other', 'a'], value: {} },
  ])('takes the values of a stored form by $params, also signed out', async ({ params, value }) => {
    signedIn.next(false);
    const answer = () =>
      service.getDataTask('loadlastdata', [FORM, '', JOB.objRef, 'lastfinished', ...params]);
    expect(await answer()).toEqual({ key: 'formdata', value });
    formData = undefined;
    expect(await answer()).toEqual({ key: 'formdata', value: {} });
  });

  it('sends nothing without a user and knows only its own modes', async () => {
    signedIn.next(false);
    // Without a user a known mode still answers with its key and just lacks the value, while an
    // unknown mode gives no answer at all. Case matters: `DriveLog` is not `drivelog`.
    expect(await service.getDataTask('drivelog', [])).toEqual({ key: 'drivelog', value: undefined });
    expect(await service.getCarPosition(3)).toBeNull();
    expect(await service.getDataTask('DriveLog', [])).toBeUndefined();
    expect(requests).toEqual([]);
  });

  it('tells where a car is', async () => {
    // The text 'true' has to come out as a boolean.
    reply = { latitude: 47.5, isdriving: 'true' };
    expect(await service.getCarPosition(3)).toMatchObject({ latitude: 47.5, isDriving: true });
    expect(requests).toEqual([{ endpoint: 'carposition', data: { carid: 3 } }]);
    reply = null;
    expect(await service.getCarPosition(3)).toBeNull();
  });
});
