import { TestBed } from '@angular/core/testing';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DayDevice } from '../../../testing/day-device';
import { StoredOutbox } from '../../../testing/stored-outbox';
import { FinishTicketService } from '../../_components/deficiency-ticket-select/finish-ticket.service';
import { DeficiencyTicket, DeficiencyTicketDto } from '../../_model/deficiency-ticket';
import { Pin } from '../../_model/pin';
import { RemoteAction } from '../../_model/remote-action';
import { ServicejobStatus } from '../../_model/servicejob';
import { AppService } from '../app/app.service';
import { GeneralClientStateService } from '../client-state/general-client-state.service';
import { APILevel } from '../communication/api-level';
import { LoadingService } from '../loading/loading.service';
import { LocationService } from '../location/location.service';
import { RemoteActionDaoService } from '../remote-action/remote-action-dao.service';
import { RemoteActionDbDaoService } from '../remote-action/remote-action-db-dao.service';
import { RemoteActionService } from '../remote-action/remote-action.service';
import { ServicejobsZivadOervice } from '../servicejobs/servicejobs-zivad-oervice';
import { DeficiencyTicketsZivadOervice } from './deficiency-tickets-zivad-oervice';

const ticket = (title: string, more: DeficiencyTicketDto = {}) =>
  DeficiencyTicket.fromDto({ title, label: title, entitycreateddevicetoken: 77, ...more });
const ticketId = (id: object) => ({ objRef: 'kez/DeficiencyTicket', ...id });
const pinId = (id: object) => ({ objRef: 'kez/Pin', ...id });

describe('the deficiency tickets', () => {
  let backend: Backend;
  let device: DayDevice;

  async function start(): Promise<DeficiencyTicketsZivadOervice> {
    device.restart();
    return device.get(DeficiencyTicketsZivadOervice);
  }

  async function sync(service: DeficiencyTicketsZivadOervice, reply: object): Promise<void> {
    backend.switches.set('syncdeficiencytickets', { body: reply });
    await service.presync();
    await service.sync(APILevel.APILEVEL);
    await service.postsync();
  }

  const titles = ({ deficiencyTickets$ }: DeficiencyTicketsZivadOervice) =>
    deficiencyTickets$.value.map(({ title }) => title);

  beforeAll(async () => {
    backend = await startBackend();
  });

  beforeEach(() => {
    backend.reset();
    device = new DayDevice(backend);
  });

  afterAll(() => backend.close());

  it('of this device give way to their copies on the server, and only to those', async () => {
    const service = await start();
    const leak = ticket('Leak');
    await service.createDeficiencyTicket(leak);
    await service.createDeficiencyTicket(ticket('Crack'));
    expect([leak.id.secondaryId, leak.entityCreatedLocalDeviceId]).toEqual([1, 1]);

    const copyOf = (device: string, id: number) => ({
      id: 70 + id,
      title: `Copy ${id}`,
      entitycreateddevicetoken: device,
      entitycreatedlocaldeviceid: id,
    });
    await sync(service, { deficiencytickets: [copyOf('77', 1), copyOf('78', 2)] });
    expect(titles(service)).toEqual(['Copy 1', 'Copy 2', 'Crack']);
    expect(titles(await start())).toEqual(['Copy 1', 'Copy 2', 'Crack']);
  });

  it('stay when the download fails or nobody is signed in, and go when the server has none', async () => {
    const service = await start();
    await sync(service, { deficiencytickets: [{ id: 7, title: 'Leak' }] });
    backend.switches.set('syncdeficiencytickets', { status: 503 });
    await expect(service.sync(APILevel.APILEVEL)).rejects.toMatchObject({ status: 503 });
    device.signedIn.next(false);
    await service.sync(APILevel.APILEVEL);
    const restarted = await start();
    for (const each of [service, restarted]) expect(titles(each)).toEqual(['Leak']);
    device.signedIn.next(true);
    await sync(restarted, {});
    expect(titles(restarted)).toEqual([]);
  });

  it('keep what was created while they were downloaded', async () => {
    const service = await start();
    backend.switches.set('syncdeficiencytickets', {
      delay: 50,
      body: { deficiencytickets: [{ id: 7, title: 'Old' }] },
    });
    await service.presync();
    const download = service.sync(APILevel.APILEVEL);
    await service.createDeficiencyTicket(ticket('New'));
    await download;
    expect(titles(service)).toEqual(['Old', 'New']);
  });

  it('keep what the user changed until the server has heard of it', async () => {
    const service = await start();
    const leak = { id: 7, title: 'Leak', status: 10 };
    await sync(service, { deficiencytickets: [leak, { id: 8, title: 'Crack', status: 10 }] });
    const finished = service.getDeficiencyTicketById(ticketId({ kezId: 7 }))?.copy();
    if (!finished) throw new Error('The ticket is gone');
    finished.status = 40;

    const states = () => service.deficiencyTickets$.value.map(({ id, status }) => [id.kezId, status]);
    const reply = { delay: 50, body: { deficiencytickets: [leak, { id: 8, title: 'Crack', status: 20 }] } };
    backend.switches.set('syncdeficiencytickets', reply);
    await service.presync();
    const download = service.sync(APILevel.APILEVEL);
    await service.updateDeficiencyTicket(finished);
    await download;
    expect(states()).toEqual([
      [7, 40],
      [8, 20],
    ]);
    device.unsent$.next([new RemoteAction({ endpoint: 'finishdeficiencyticket' })]);
    await sync(service, { deficiencytickets: [leak] });
    expect(states()).toEqual([[7, 40]]);
    device.unsent$.next([]);
    await sync(service, { deficiencytickets: [leak] });
    expect(states()).toEqual([[7, 10]]);
  });

  it('bring their jobs along', async () => {
    const service = await start();
    await sync(service, {
      deficiencytickets: [
        { id: 7, title: 'Leak', owner: { id: 500, label: 'J500' }, ownerobjref: 'kez/ServiceJob' },
      ],
      servicejobs: [{ id: 500, label: 'J500' }],
    });
    const [job] = (await device.get(ServicejobsZivadOervice)).servicejobs$.value;
    expect([job?.label, job?.loadedByDeficiencyTicket]).toEqual(['J500', true]);
    expect(service.deficiencyTickets$.value[0]?.owner?.id).toEqual(job?.id);
  });

  it('keep their jobs through a run that breaks off, and lose those that no ticket brings again', async () => {
    const service = await start();
    const jobs = await device.get(ServicejobsZivadOervice);
    const inUse = { kezId: 502, objRef: 'kez/ServiceJob' };
    const received = () => jobs.receiveServicejobs([{ id: 1, label: 'J1' }], [inUse]);
    const labels = ({ servicejobs$ }: ServicejobsZivadOervice) =>
      servicejobs$.value.map(({ label }) => label).sort();
    const sent = () => backend.requests.at(-1)?.body;
    const servicejobs = [500, 501, 502].map((id) => ({ id, label: `J${id}` }));

    await received();
    await sync(service, { servicejobs });
    await received();
    expect(labels(jobs)).toEqual(['J1', 'J500', 'J501', 'J502']);
    await sync(service, { servicejobs: servicejobs.slice(0, 1) });
    // The back end sends only the jobs that the request does not name.
    expect(sent()).toEqual({ sjoblist: '502,1' });
    expect(labels(jobs)).toEqual(['J1', 'J500', 'J502']);

    await sync(service, {});
    expect(sent()).toEqual({ sjoblist: '502,1,500' });
    expect(labels(jobs)).toEqual(['J1', 'J500', 'J502']);

    await received();
    await sync(service, {});
    device.restart();
    for (const each of [jobs, await device.get(ServicejobsZivadOervice)])
      expect(labels(each)).toEqual(['J1', 'J502']);
  });

  it('leave the user the job at which they are, also after a run that broke off', async () => {
    const service = await start();
    const jobs = await device.get(ServicejobsZivadOervice);
    const ids = [500, 501].map((kezId) => ({ kezId, objRef: 'kez/ServiceJob' }));
    await sync(service, { servicejobs: [{ id: 500 }, { id: 501 }] });
    await jobs.receiveServicejobs([], []);
    await jobs.updateStatusOfServicejob(ids[0], ServicejobStatus.STATUS_IN_PROGRESS);
    await sync(service, {});
    expect(jobs.servicejobs$.value.map(({ id }) => id.kezId)).toEqual([500]);

    await sync(service, { servicejobs: [{ id: 501 }] });
    await jobs.receiveServicejobs([], []);
    await jobs.receiveServicejobs([], ids);
    await sync(service, {});
    expect(jobs.servicejobs$.value.map(({ id }) => id.kezId)).toEqual([500, 501]);
  });

  it('stay on their pin, whether the server knows it or not', async () => {
    let service = await start();
    const onLocalPin = ticket('On a new pin');
    onLocalPin.pin = Pin.fromDto({ secondaryid: 3, name: 'New pin' });
    await service.createDeficiencyTicket(onLocalPin);
    await sync(service, { deficiencytickets: [{ id: 7, title: 'On pin 3', pin: { id: 3, label: 'Pin' } }] });

    service = await start();
    const at = (id: object) => service.getDeficiencyTicketByPinId(pinId(id)).map(({ title }) => title);
    expect(at({ kezId: 3 })).toEqual(['On pin 3']);
    expect(at({ secondaryId: 3 })).toEqual(['On a new pin']);
    expect(service.getDeficiencyTicketByPinId(undefined)).toEqual([]);
  });

  it('are read as they were stored', async () => {
    const record = {
      id: 7,
      label: 'M-1 Leak',
      title: 'Leak',
      status: 20,
      external: true,
      assigneeobjref: 'kez/Branch',
      assignee: { id: 12, label: 'South' },
    };
    await sync(await start(), { deficiencytickets: [record] });
    const [read] = (await start()).deficiencyTickets$.value;
    expect(read).toMatchObject({
      label: 'Leak',
      status: 20,
      external: true,
      caseNumber: 0,
    });
    expect(read?.displayLabel).toBe('M-1 Leak');
    expect(read?.assignee).toMatchObject({ id: { kezId: 12, objRef: 'kez/Branch' }, label: 'South' });
    expect(read?.pin).toMatchObject({ id: { kezId: undefined }, label: '' });
    expect(read?.entityCreatedLocalDeviceId).toBeUndefined();
  });

  it('are found by one part of their id, and take the changes of the user', async () => {
    let service = await start();
    await service.createDeficiencyTicket(ticket('Local'));
    await sync(service, {
      deficiencytickets: [
        { id: 1, title: 'Server' },
        { id: 2, title: 'Other' },
      ],
    });
    const find = (id: object) => service.getDeficiencyTicketById(ticketId(id));
    expect([find({ kezId: '1' }), find({ secondaryId: 1 }), find({})].map((found) => found?.title)).toEqual([
      'Server',
      'Local',
      undefined,
    ]);

    for (const id of [{ kezId: 1 }, { secondaryId: 1 }]) {
      const changed = find(id);
      if (!changed) throw new Error('The ticket is gone');
      changed.status = 40;
      await service.updateDeficiencyTicket(changed);
    }
    service = await start();
    const finished = service.deficiencyTickets$.value.filter(({ status }) => status === 40);
    expect(finished.map(({ title }) => title)).toEqual(['Server', 'Local']);
    await service.reset();
    expect(titles(service).sort()).toEqual(['Other', 'Server']);
    await service.clear();
    expect(titles(await start())).toEqual([]);
  });

  it('are still known by their row id when the server has taken them over, also after a restart', async () => {
    device.add({ provide: AppService, useValue: { getTokenId: async () => '77' } });
    const service = await start();
    const state = await device.get(GeneralClientStateService);
    const leak = ticket('Leak');
    await service.createDeficiencyTicket(leak);
    // Its menu is open.
    await state.setDeficiencyTicketId(leak.id);
    const copyOf = (id: number, device: number) => ({
      id,
      title: `Copy ${id}`,
      entitycreateddevicetoken: device,
      entitycreatedlocaldeviceid: 1,
    });
    await sync(service, { deficiencytickets: [copyOf(70, 78), copyOf(71, 77)] });
    expect(state.theState.value?.deficiencyTicketId?.kezId).toBe(71);
    // A question about it may have been open all the time.
    await service.updateDeficiencyTicket(leak.copy());

    for (const each of [service, await start()]) {
      expect(each.getDeficiencyTicketById(leak.id)?.title).toBe('Copy 71');
      expect(each.getDeficiencyTicketById(ticketId({ secondaryId: 2 }))).toBeUndefined();
      expect(each.getDeficiencyTicketById(ticketId({ kezId: 1 }))).toBeUndefined();
      expect(titles(each)).toEqual(['Copy 70', 'Copy 71']);
    }
  });

  it('are finished, though the server takes them over while the user is asked', async () => {
    device.add({ provide: AppService, useValue: { getTokenId: async () => '77' } });
    device.add({ provide: RemoteActionService, useValue: new StoredOutbox() });
    device.add({ provide: RemoteActionDaoService, useExisting: RemoteActionDbDaoService });
    device.add({ provide: LocationService, useValue: { getCurrentLocation: async () => undefined } });
    device.add({ provide: LoadingService, useValue: { showLoading() {}, dismissLoading() {} } });
    const service = await start();
    const leak = ticket('Leak');
    await service.createDeficiencyTicket(leak);
    service.deficiencyTickets$.next([ticket('Leak', { id: 71, entitycreatedlocaldeviceid: 1 })]);
    await TestBed.inject(FinishTicketService).finish(leak);
    expect(service.deficiencyTickets$.value).toMatchObject([{ id: { kezId: 71 }, status: 40 }]);
    const queued = await TestBed.inject(RemoteActionDbDaoService).getRemoteActions();
    expect(queued).toMatchObject([{ endpoint: 'finishdeficiencyticket', data: { dtid: 71 } }]);
  });

  it('are not lost when one of them cannot be stored', async () => {
    const service = await start();
    await sync(service, {
      deficiencytickets: [
        { title: 'No id', id: 'x' },
        { id: 2, title: 'Good' },
      ],
    });
    expect(titles(service)).toEqual(['Good']);
  });
});
