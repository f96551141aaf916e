/*
 * Runs the tag services on a test device against a local back end, from counting photos through
 * restarts and downloads to the walk up the tag tree. Before each test the tags and jobs are
 * received once; the tests then call `start` again and work with what the restarted device still
 * holds. The helpers go through the services' own methods, and `shown` reduces the published tags
 * to pairs of id and counter.
 */
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DayDevice } from '../../../testing/day-device';
import { RemoteAction } from '../../_model/remote-action';
import { GeneralClientStateService } from '../client-state/general-client-state.service';
import { ServicejobsZivadOervice } from '../servicejobs/servicejobs-zivad-oervice';
import { TagTemplatesElementsZivadOervice } from '../tag-templates-elements/tag-templates-elements-zivad-oervice';
import { TagStatesZivadOervice } from './tag-states-zivad-oervice';

const ofTemplate = (id: number, more: object = {}) => ({
  id,
  label: `Tag ${id}`,
  tagtemplate: { id: 60 },
  ...more,
});
/**
 * 61, 62 and 63 form a chain, with 62 required. 71 is required too, but belongs to a template that
 * no job uses, so it must neither be shown nor hold back `allTagsSet`.
 */
const TAGS = [
  ofTemplate(61),
  ofTemplate(62, { parent: { id: 61 }, required: true }),
  ofTemplate(63, { parent: { id: 62 } }),
  { id: 71, label: 'Other', tagtemplate: { id: 70 }, required: true },
];
/**
 * 500 and 501 share a template, which proves that counters are kept per job; 502 has none.
 */
const JOBS = [
  { id: 500, label: 'J500', tagtemplatevalid: { id: 60 } },
  { id: 501, label: 'J501', tagtemplatevalid: { id: 60 } },
  { id: 502, label: 'J502' },
];

describe('the tags of the photo documentation', () => {
  let backend: Backend;
  let device: DayDevice;

  async function start() {
    device.restart();
    const app = {
      tags: await device.get(TagTemplatesElementsZivadOervice),
      jobs: await device.get(ServicejobsZivadOervice),
      state: await device.get(GeneralClientStateService),
      states: await device.get(TagStatesZivadOervice),
    };
    // A function, so that each call reads the current value.
    return { ...app, shown: () => shownIn(app.states) };
  }
  type App = Awaited<ReturnType<typeof start>>;

  /** Each tag of the current job with its counter. */
  const shownIn = ({ tagTemplatesWithStateForPhotodocForServiceJob$ }: TagStatesZivadOervice) =>
    tagTemplatesWithStateForPhotodocForServiceJob$.value.map(({ id, _state }) => [id.kezId, _state?.counter]);
  const goTo = ({ state }: App, kezId: number | undefined) =>
    state.setServicejobId(kezId === undefined ? undefined : { kezId, objRef: 'kez/ServiceJob' });
  // Passes the whole hierarchy, so a photo on 63 also counts for 61 and 62.
  const take = ({ states, tags }: App, tag: number, job: number, amount = 1, notPossible = false) =>
    states.incrementTagStateCounter(
      tags.getTagHierarchyForTagId(tag),
      amount,
      notPossible,
      job,
      'kez/ServiceJob',
    );

  beforeAll(async () => {
    backend = await startBackend();
  });

  // The back end is shared by all tests, hence the reset; the device is new for each.
  beforeEach(async () => {
    backend.reset();
    device = new DayDevice(backend);
    const { tags, jobs } = await start();
    await tags.updateTagTemplatesElements(TAGS);
    await jobs.receiveServicejobs(JOBS, []);
  });

  afterAll(() => backend.close());

  it('count the photos of the current job, with all tags above', async () => {
    let app = await start();
    await goTo(app, 500);
    await app.state.startServicejob();
    expect(app.shown()).toEqual([
      [61, undefined],
      [62, undefined],
      [63, undefined],
    ]);
    // 62 is required and has no state yet.
    expect(app.states.allTagsSet()).toBe(false);
    // Started together to test the lock: 61 and 62 must reach 2 + 1 = 3 for job 500, and the photo
    // of job 501 must not count there.
    await Promise.all([take(app, 63, 500, 2), take(app, 62, 500), take(app, 61, 501)]);
    expect(app.shown()).toEqual([
      [61, 3],
      [62, 3],
      [63, 2],
    ]);
    expect(app.states.allTagsSet()).toBe(true);

    app = await start();
    // The stored states may arrive after `start` has resolved, so the expectation is repeated
    // until it holds. No job is chosen again: the current one must survive the restart too.
    await vi.waitFor(() =>
      expect(app.shown()).toEqual([
        [61, 3],
        [62, 3],
        [63, 2],
      ]),
    );
    // The same tag objects now serve another job, so 62 and 63 must lose the states of job 500.
    await goTo(app, 501);
    expect(app.shown()).toEqual([
      [61, 1],
      [62, undefined],
      [63, undefined],
    ]);
    // A job without a template and no job at all both show nothing, and nothing required is open.
    for (const job of [502, undefined]) {
      await goTo(app, job);
      expect(app.shown()).toEqual([]);
      expect(app.states.allTagsSet()).toBe(true);
    }
  });

  it('keep the first mark that a photo is not possible', async () => {
    const app = await start();
    await take(app, 61, 500, 1, true);
    await take(app, 62, 500);
    await take(app, 62, 500, 1, true);
    // 61 is counted by all three calls, as it stands above 62, and keeps the true of the first. 62
    // starts with false and keeps it despite the later true.
    const marks = app.states.tagStatesForPhotodocForServiceJobs$.value.map(({ counter, notpossible }) => [
      counter,
      notpossible,
    ]);
    expect(marks).toEqual([
      [3, true],
      [2, false],
    ]);
  });

  it('take the counters of the server, without losing a photo of the same moment', async () => {
    const app = await start();
    await goTo(app, 500);
    await take(app, 63, 500);
    // With nothing unsent the reply replaces the list: 61 goes from 1 to 5, while 62 and 63 lose
    // their states. The next photo makes 6.
    const state = { tagtemplateelementid: 61, label: '', counter: 5, notpossible: false, ownerid: 500 };
    backend.switches.set('synctagstates', { body: [state] });
    await app.states.sync();
    await take(app, 61, 500);
    expect(app.shown()).toEqual([
      [61, 6],
      [62, undefined],
      [63, undefined],
    ]);
    expect(backend.requests.at(-1)?.body).toMatchObject({ sjoblist: '500,501,502' });

    // An unsent action puts the device ahead: 61 stays at 6 although the reply says 5, and only
    // the unknown 63 is taken over.
    device.unsent$.next([new RemoteAction({ endpoint: 'photodoc' })]);
    const another = { ...state, tagtemplateelementid: 63, counter: 2 };
    backend.switches.set('synctagstates', { body: [state, another] });
    await app.states.sync();
    expect(app.shown()).toEqual([
      [61, 6],
      [62, undefined],
      [63, 2],
    ]);

    backend.switches.set('synctagstates', { body: { message: 'Welcome' } });
    await expect(app.states.sync()).rejects.toThrow('The back end did not answer with a list');
    // The unusable reply is still set, so this `sync` resolves only because it returns before
    // fetching.
    device.signedIn.next(false);
    await app.states.sync();
    expect(app.shown()[0]).toEqual([61, 6]);
  });

  it('know the way from the root, also when it leads in a circle', async () => {
    const { tags } = await start();
    const way = (id: number | undefined) => tags.getTagHierarchyForTagId(id).map((tag) => tag.id.kezId);
    // An unknown id and a missing one both give an empty way.
    expect([way(63), way(61), way(99), way(undefined)]).toEqual([[61, 62, 63], [61], [], []]);
    await tags.updateTagTemplatesElements([
      ofTemplate(1, { parent: { id: 2 } }),
      ofTemplate(2, { parent: { id: 1 } }),
    ]);
    // From 1 the walk goes to its parent 2, whose parent 1 is already listed, and stops there.
    expect(way(1)).toEqual([2, 1]);
  });
});
