/*
 * Checks which job, section or branch is current after an object menu has been closed. The tests
 * run the real state service on a simulated device against a test backend that they share. Each
 * test gets a new device with two known jobs, then picks objects, opens and destroys the menu, and
 * looks at the state. Leaving the menu is asynchronous, so most checks wait for the result.
 */
import { TestBed } from '@angular/core/testing';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DayDevice } from '../../../testing/day-device';
import { AppParameter } from '../../_model/app-parameter';
import { AppParameterZivadOervice } from '../../_services/app-parameter/app-parameter-zivad-oervice';
import { GeneralClientStateService } from '../../_services/client-state/general-client-state.service';
import { ServicejobsZivadOervice } from '../../_services/servicejobs/servicejobs-zivad-oervice';
import { ObjectMenuPage } from './object-menu.page';

const job = (kezId: number) => ({ kezId, objRef: 'kez/ServiceJob' });
const branch = (kezId: number) => ({ kezId, objRef: 'kez/Branch' });
const SECTION = { kezId: 31, objRef: 'kez/JobSection' };
const SERVICE_JOB = { objecttype: 'kez/ServiceJob' };
const BRANCH = { objecttype: 'kez/Branch' };
const TICKET = { objecttype: 'kez/DeficiencyTicket' };

let backend: Backend;
let device: DayDevice;
let state: GeneralClientStateService;

/**
 * Restarts the app on the same device, so what the device has stored lives on; the first test
 * relies on this. The state service must be fetched again, as the old instance belongs to the
 * earlier run.
 */
async function start(parameters: object = {}): Promise<void> {
  device.restart();
  // Only the inputs and the destruction of the page matter here, so its template and child
  // components are dropped.
  TestBed.overrideComponent(ObjectMenuPage, { set: { template: '', imports: [] } });
  (await device.get(AppParameterZivadOervice)).appParameters$.next(new AppParameter(parameters));
  state = await device.get(GeneralClientStateService);
}

/** Picks the object and goes to its menu and back. */
async function lookInto(kezId: number, inputs: object): Promise<void> {
  // Compares by reference: only the BRANCH constant itself picks a branch. Anything else, tickets
  // included, picks a job.
  if (inputs === BRANCH) await state.setBranchId(branch(kezId));
  else await state.setServicejobId(job(kezId));
  // The inputs must be set before destroy, because the page reads them while it is being left.
  // destroy does not wait for that work, so callers have to.
  const menu = TestBed.createComponent(ObjectMenuPage);
  for (const [name, value] of Object.entries(inputs)) menu.componentRef.setInput(name, value);
  menu.destroy();
}
const current = () => [state.theState.value?.serviceJobId?.kezId, state.theState.value?.jobSectionId?.kezId];

beforeAll(async () => {
  backend = await startBackend();
});
beforeEach(async () => {
  device = new DayDevice(backend);
  await start();
  const jobs = await device.get(ServicejobsZivadOervice);
  // Makes J500 and J501 known, so that the tests can pick them as jobs.
  await jobs.receiveServicejobs(
    [500, 501].map((id) => ({ id, label: `J${id}` })),
    [],
  );
});
afterAll(() => backend.close());

// Work runs on job 500 in section 31. Looking into 500, 501 or a ticket must lead back to both,
// even after a pause and a restart with 501 picked. Once the job is stopped, there is nothing to
// return to.
it('leaves the user at the job on which they work, in whatever menu they have looked', async () => {
  await state.setServicejobId(job(500));
  await state.startServicejob();
  await state.setJobSectionId(SECTION);
  for (const [kezId, inputs] of [
    [500, SERVICE_JOB],
    [501, SERVICE_JOB],
    [501, TICKET],
  ] as const) {
    await lookInto(kezId, inputs);
    await vi.waitFor(() => expect(current()).toEqual([500, 31]));
  }
  // The app may end while the menu is open.
  await state.startPause();
  await state.setServicejobId(job(501));
  await start();
  await lookInto(501, SERVICE_JOB);
  await vi.waitFor(() => expect(current()).toEqual([500, 31]));
  await state.stopServicejob();
  await lookInto(500, SERVICE_JOB);
  await vi.waitFor(() => expect(current()).toEqual([undefined, undefined]));
});

it('leaves the user at no job while they work on none, and each job its section', async () => {
  await state.setServicejobId(job(500));
  await state.setJobSectionId(SECTION);
  await lookInto(500, SERVICE_JOB);
  // The user taps on while the first menu is still closing.
  await state.setServicejobId(job(500));
  // The late return of the first menu must not wipe out the newer choice of job 500.
  await vi.waitFor(() => expect(current()).toEqual([500, 31]));
  // With a level, the ticket's menu leaves the job alone, so 501 stays; section 31 belongs to 500
  // and does not show up here.
  await lookInto(501, { ...TICKET, level: 'lvl2' });
  expect(current()).toEqual([501, undefined]);
});

it('leaves the user at no job where each action names its object', async () => {
  await start({ 'kezmc.objectbased': true });
  await state.setServicejobId(job(500));
  await state.startServicejob();
  await lookInto(500, SERVICE_JOB);
  await vi.waitFor(() => expect(current()).toEqual([undefined, undefined]));
});

it.each([
  { parameters: {}, returnsTo: 70 },
  { parameters: { 'kezmc.objectbased': true }, returnsTo: undefined },
])(
  'leads from the menu of a customer back to the one at whom the user is: $returnsTo',
  async ({ parameters, returnsTo }) => {
    await start(parameters);
    // Ending the travel puts the user at branch 70. Looking into 71 then leads back to 70, or to
    // none in object-based mode.
    await state.startTravel(undefined, undefined, branch(70));
    await state.stopTravel();
    await lookInto(71, BRANCH);
    await vi.waitFor(() => expect(state.theState.value?.branchId?.kezId).toBe(returnsTo));
    // Setting off for a job means leaving the customer, so afterwards there is no branch to return
    // to in either mode.
    await state.startTravel(job(500));
    await lookInto(71, BRANCH);
    await vi.waitFor(() => expect(state.theState.value?.branchId).toBeUndefined());
  },
);
