/*
 * Runs the services for pins and pin types against a test backend, through creation, download,
 * failure, restart and sign-out. Each test begins with a reset backend and a new device.
 * `device.restart()` stands for a new start of the app, so what a service shows after it without a
 * sync comes from storage. Where a test needs a report that still waits, it fills the outbox by
 * hand through `device.unsent$`.
 */
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DayDevice } from '../../../testing/day-device';
import { ShownAlerts } from '../../../testing/shown-alerts';
import { Pin } from '../../_model/pin';
import { PinType } from '../../_model/pin-type';
import { RemoteAction } from '../../_model/remote-action';
import { AlertPresenter } from '../alert/alert-presenter';
import { APILevel } from '../communication/api-level';
import { PinTypesZivadOervice } from '../pin-types/pin-types-zivad-oervice';
import { ServicejobsZivadOervice } from '../servicejobs/servicejobs-zivad-oervice';
import { PinsZivadOervice } from './pins-zivad-oervice';

/**
 * A complete pin record without an id, as the user would set it. Tests spread it to add an id or
 * to take fields away.
 */
const RECORD = {
  extfileid: 7001,
  pintypeid: 1,
  locationx: 100.5,
  locationy: 200,
  page: 2,
  name: 'Leak',
  description: '',
  color: '#DA2026',
  entitycreatedtstamp: 1767250800000,
  createdby: 'anna',
};

describe('the pins', () => {
  let backend: Backend;
  let device: DayDevice;
  let alerts: ShownAlerts;

  // Also used in the middle of a test. It gives a new service on the same device, so a test that
  // goes on with the stored state has to take the returned one.
  async function start(): Promise<PinsZivadOervice> {
    device.restart();
    return device.get(PinsZivadOervice);
  }

  const names = ({ pins$ }: PinsZivadOervice) => pins$.value.map(({ name }) => name);

  beforeAll(async () => {
    // With two records a page, the four pins expected in the first test cannot arrive in a single
    // page.
    backend = await startBackend({ pageSize: 2 });
  });

  // The alerts have to exist before the device, which receives them as its presenter.
  beforeEach(() => {
    backend.reset();
    alerts = new ShownAlerts();
    device = new DayDevice(backend, [{ provide: AlertPresenter, useValue: alerts }]);
  });

  afterAll(() => backend.close());

  it('are stored and reported when the user sets one, until the server sends it back', async () => {
    let service = await start();
    const created = await service.createPin(Pin.fromDto(RECORD));
    // The first number of the AUTOINCREMENT column. There is no `kezId` until the server's copy
    // arrives.
    expect(created?.id).toEqual({ kezId: undefined, secondaryId: 1, objRef: 'kez/Pin' });
    const reported = backend.actions.find(({ endpoint }) => endpoint === 'pincreate')?.body['pin'];
    // Compared as text, so the order of the keys counts as well. `kezId` is undefined and
    // therefore absent from the JSON.
    expect(reported).toBe(
      JSON.stringify({
        label: 'Leak',
        id: { secondaryId: 1, objRef: 'kez/Pin' },
        extFileId: 7001,
        pinTypeId: 1,
        locationX: 100.5,
        locationY: 200,
        page: 2,
        name: 'Leak',
        description: '',
        color: '#DA2026',
        timestampCreated: 1767250800000,
        createdBy: 'anna',
        databag: RECORD,
      }),
    );

    // The restart drops what was in memory, so the pin found next was really stored.
    service = await start();
    expect(service.getPinById({ secondaryId: 1, objRef: 'kez/Pin' })).toMatchObject({
      name: 'Leak',
      page: 2,
    });
    // Without a job that owns the plan, the download would not ask for its pins.
    const jobs = await device.get(ServicejobsZivadOervice);
    await jobs.addDeficiencyTicketServicejobs([
      { id: backend.company.extFiles[0]?.record.ownerid, label: 'Job' },
    ]);
    await service.sync(APILevel.APILEVEL);
    // 'Leak' appears once: its report no longer waits, so `renew` deleted the local pin and the
    // server's copy took its place.
    expect(names(service)).toEqual(['Leitung undicht', 'Hauptabsperrung', 'Beschriftung fehlt', 'Leak']);
    expect(service.pins$.value.every((pin) => !pin.isLocal())).toBe(true);
    const id = String(service.pins$.value.at(-1)?.id.kezId);
    // An id as a route holds it, with the number as text and null for the other part. It must find
    // the pin all the same.
    const fromRoute = JSON.parse(`{"kezId":"${id}","secondaryId":null,"objRef":"kez/Pin"}`) as Pin['id'];
    expect(service.getPinById(fromRoute)?.name).toBe('Leak');
  });

  it('do without texts that the server leaves out, but not without a place', async () => {
    const texts = { name: undefined, description: undefined, color: undefined, createdby: undefined };
    backend.switches.set('syncpins', {
      body: [
        { ...RECORD, ...texts, id: 1 },
        { ...RECORD, page: undefined, id: 2 },
      ],
    });
    const service = await start();
    await service.sync(APILevel.APILEVEL);
    // Checked in memory and again from storage. Record 1 gets by with empty texts, while record 2
    // has no `page` and is left out without spoiling the rest, which gives [[1, 2]].
    for (const { pins$ } of [service, await start()])
      expect(pins$.value.map(({ id, page }) => [id.kezId, page])).toEqual([[1, RECORD.page]]);
  });

  it('tell the user when one could not be stored, and report nothing', async () => {
    const service = await start();
    // Without `page` the insert into `local_pins` fails, and since `createPin` stores before it
    // reports, no action reaches the backend.
    const { page: _, ...incomplete } = RECORD;
    expect(await service.createPin(Pin.fromDto(incomplete))).toBeUndefined();
    expect(alerts.last.subHeader).toBe('Pin konnte nicht erzeugt werden');
    expect(backend.actions).toEqual([]);
    expect(names(service)).toEqual([]);
  });

  it('stay with a warning when they cannot be reported', async () => {
    const service = await start();
    // Storing succeeds and only the report meets the 500, so the pin keeps its id 1 and one
    // warning appears.
    backend.switches.set('pincreate', { status: 500 });
    expect((await service.createPin(Pin.fromDto(RECORD)))?.id.secondaryId).toBe(1);
    expect(alerts.alerts).toHaveLength(1);
    expect(names(service)).toEqual(['Leak']);
  });

  it('stay through a download while their report waits, and go when they come back', async () => {
    let service = await start();
    const jobs = await device.get(ServicejobsZivadOervice);
    await jobs.addDeficiencyTicketServicejobs([
      { id: backend.company.extFiles[0]?.record.ownerid, label: 'Job' },
    ]);
    await service.createPin(Pin.fromDto(RECORD));
    // Takes the reported pin out of the backend's data again, so that the next download lacks it,
    // as if the report were still on its way.
    const [reported] = backend.company.pins.splice(-1);
    if (!reported) throw new Error('The pin was not reported');
    const data = { pin: JSON.stringify({ id: { secondaryId: 1, objRef: 'kez/Pin' } }) };
    // The entry that `idsInOutbox` reads: it names local id 1, which is what keeps the pin through
    // the sync.
    device.unsent$.next([new RemoteAction({ endpoint: 'pincreate', data })]);
    // Reads the variable `service` at each call, so it follows the new service after the restart
    // below.
    const own = () => service.pins$.value.filter((pin) => pin.isLocal()).map(({ name }) => name);
    await service.sync(APILevel.APILEVEL);
    expect(own()).toEqual(['Leak']);
    service = await start();
    expect(own()).toEqual(['Leak']);

    // Now the download brings a pin at the same place, which is enough for `renew` to let the
    // local one go.
    backend.company.pins.push(reported);
    // The download asks for the pins of its jobs.
    await device.get(ServicejobsZivadOervice);
    await service.sync(APILevel.APILEVEL);
    expect(own()).toEqual([]);
    expect(names(service)).toContain('Leak');
  });

  it('stay after a run without a user', async () => {
    const service = await start();
    await service.createPin(Pin.fromDto(RECORD));
    // A run without a user is skipped, and skipping must empty neither the list in memory nor the
    // tables, hence the look at both.
    device.signedIn.next(false);
    await service.sync(APILevel.APILEVEL);
    for (const each of [service, await start()]) expect(names(each)).toEqual(['Leak']);
  });

  it('are drawn as their type says', async () => {
    device.restart();
    await (await device.get(PinTypesZivadOervice)).sync(APILevel.APILEVEL);
    // Size, anchor and colour have no columns of their own in `pintypes`, so reading them after
    // another restart shows that they survive storage too.
    device.restart();
    const types = (await device.get(PinTypesZivadOervice)).pinTypes$.value;
    const looks = ({ name, pinSize, pinAnchor, defaultColor }: PinType) => [
      name,
      pinSize,
      pinAnchor,
      defaultColor,
    ];
    expect(types.map(looks)).toEqual([
      ['Mangel', 32, 'BOTTOM_CENTER', '#d9480f'],
      ['Notiz', 32, 'BOTTOM_CENTER', '#1971c2'],
    ]);
    expect(looks(PinType.fromDto({ name: 'Plain' }))).toEqual(['Plain', 32, 'CENTER_CENTER', '#000000']);
    // A size of 0 is kept and not replaced by 32. An unknown anchor gives undefined, whereas a
    // missing one gives the centre.
    expect(looks(PinType.fromDto({ name: 'Odd' }, { pinsize: 0, anchor: 'MIDDLE' }))).toEqual([
      'Odd',
      0,
      undefined,
      '#000000',
    ]);
  });
});
