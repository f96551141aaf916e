/*
 * Exercises the service for scanners and payment terminals from pairing to card payment, with a
 * plugin, alerts and a back end that the tests steer. Before each test the device is built anew,
 * started through `restart()` and given its list by a first download. A test then sets how the
 * hardware behaves in `plugin`, acts on `service`, and reads the outcome from the published list,
 * the recorded calls, the last alert and the requests. `plugin` and `service` are replaced at each
 * restart, so helpers read the variables at the time of the call and keep no reference.
 */
import { importProvidersFrom } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { Subject } from 'rxjs';
import {
  BluetoothState,
  CodeId,
  ConnectionStatus,
  ScannerCommand,
} from '../../../../plugins/nox-peripherals/src/definitions';
import { NOXPeripheralsWeb } from '../../../../plugins/nox-peripherals/src/web';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DayDevice } from '../../../testing/day-device';
import { ShownAlerts } from '../../../testing/shown-alerts';
import { StoredOutbox } from '../../../testing/stored-outbox';
import { TestPeripherals } from '../../../testing/test-peripherals';
import { Peripheral, PeripheralType } from '../../_model/peripheral';
import { Servicejob } from '../../_model/servicejob';
import { Tour } from '../../_model/tour';
import { BluetoothDevices } from '../../_platform/bluetooth-devices/bluetooth-devices';
import { AlertPresenter } from '../alert/alert-presenter';
import { BarcodeParserModule } from '../barcode-parser/barcode-parser.module';
import { BlockingModalService } from '../blocking-modal/blocking-modal.service';
import { APILevel } from '../communication/api-level';
import { NOXErrorHandlerModule } from '../error-handler/nox-error-handler.module';
import { EventService } from '../event/event.service';
import { KEZEvent } from '../event/kez-event';
import { LoggingService } from '../logging/logging.service';
import { RemoteActionDbDaoService } from '../remote-action/remote-action-db-dao.service';
import { RemoteActionService } from '../remote-action/remote-action.service';
import { ServicejobsZivadOervice } from '../servicejobs/servicejobs-zivad-oervice';
import { TourZivadOervice } from '../tour/tour-zivad-oervice';
import { PeripheralsServiceModule } from './peripherals-service.module';
import { PeripheralsZivadOervice } from './peripherals-zivad-oervice';

const { PT_PAYMENT_SIX, PT_SCANNER_NETUM } = PeripheralType;
const { CONNECTED, CONNECTING, NOT_AVAILABLE, NOT_CONNECTED } = ConnectionStatus;
/**
 * The ids under which the back end delivers the two devices. The scanner comes first in the list,
 * which is the order that the pairs of statuses below rely on.
 */
const SCANNER = { kezId: 1, objRef: 'kez/Peripheral' };
const TERMINAL = { kezId: 2, objRef: 'kez/Peripheral' };

describe('the Bluetooth devices of the user', () => {
  let backend: Backend;
  let device: DayDevice;
  let plugin: TestPeripherals;
  let alerts: ShownAlerts;
  let service: PeripheralsZivadOervice;
  let isActive$: Subject<boolean>;
  // Counts how often the pairing was opened: the stub for the modal adds one at each `ask`.
  let pairings: number;
  let isIOS: boolean;

  // Starts the app again on the same device. The hardware lives on, because the new plugin takes
  // over the scanner, the terminal and the Bluetooth state, while its recorded calls and prepared
  // failures begin empty. The plugin has to be replaced before the service is fetched, since the
  // service gets its plugin at that moment.
  async function restart(): Promise<void> {
    // The connection ends with the app, so the hardware reports it before the old plugin is
    // dropped.
    plugin.emit('deviceStatusChanged', { device: plugin.scanner.key, status: NOT_CONNECTED });
    const { scanner, terminal, bluetooth } = plugin;
    plugin = Object.assign(new TestPeripherals(), { scanner, terminal, bluetooth });
    device.restart();
    vi.spyOn(console, 'error').mockReturnValue();
    service = await device.get(PeripheralsZivadOervice);
  }

  // Looks the device up at each use, because a change of status puts a new object into the list
  // and one kept from before would show the old status. Throws, so that a missing device fails the
  // test here and not at a later property.
  const find = (id: typeof SCANNER): Peripheral => {
    const found = service.getPeripheralForId(id);
    if (!found) throw new Error('There is no such device');
    return found;
  };
  const statuses = () => service.peripherals$.value.map(({ connectionStatus }) => connectionStatus);
  // Matches by the beginning of the entry, so 'tryConnect' finds the calls for the scanner as well
  // as those for the terminal.
  const callsOf = (operation: string) => plugin.calls.filter((call) => call.startsWith(operation));

  /** As the pairing does it: the scanner is found nearby, and the user picks it. */
  async function pairScanner(): Promise<void> {
    // Without a picked device and without a key from before, the call can only start the search.
    // What was found is in `bluetoothDevices$` once it resolves, and the second call connects with
    // it.
    expect(await service.connectPeripheral(find(SCANNER))).toMatchObject({ btScanStarted: true });
    const [found] = service.bluetoothDevices$.value;
    await service.connectPeripheral(find(SCANNER), found);
  }

  beforeAll(async () => {
    // One back end serves all the tests; `reset()` before each of them removes what the last one
    // has changed.
    backend = await startBackend();
  });

  beforeEach(async () => {
    backend.reset();
    plugin = new TestPeripherals();
    alerts = new ShownAlerts();
    isActive$ = new Subject();
    pairings = 0;
    isIOS = false;
    // The factory for `BluetoothDevices` reads `plugin` and `isIOS` when the service is created,
    // not here. That is why a test can change either of them and have it take effect with the next
    // `restart()`.
    device = new DayDevice(
      backend,
      [
        importProvidersFrom(BarcodeParserModule, NOXErrorHandlerModule, PeripheralsServiceModule),
        { provide: AlertPresenter, useValue: alerts },
        { provide: BluetoothDevices, useFactory: () => new BluetoothDevices(plugin, isIOS) },
        { provide: BlockingModalService, useValue: { ask: async () => ({ data: ++pairings }) } },
      ],
      isActive$,
    );
    await restart();
    // Fills the list with the scanner and the terminal. This needs the service that `restart()`
    // has just fetched.
    await service.sync(APILevel.PERIHPERALS);
  });

  afterAll(() => backend.close());

  it('stay paired over downloads and restarts, and connect again by themselves', async () => {
    await pairScanner();
    expect(statuses()).toEqual([CONNECTED, NOT_CONNECTED]);
    // A second download replaces the list, but must carry over the connection, which the back end
    // does not know.
    await service.sync(APILevel.PERIHPERALS);
    expect(statuses()).toEqual([CONNECTED, NOT_CONNECTED]);

    await restart();
    // After the start the device is known but not connected; only `initializeCompleted()` sets off
    // the connecting, which goes on in the background and has to be waited for.
    expect(statuses()).toEqual([NOT_CONNECTED, NOT_CONNECTED]);
    await service.initializeCompleted();
    await vi.waitFor(() => expect(statuses()).toEqual([CONNECTED, NOT_CONNECTED]));
    // The new plugin has recorded nothing of the pairing, so the single entry is the automatic
    // attempt, made with the key that was stored before the restart.
    expect(callsOf('tryConnect')).toEqual(['tryConnectScanner AA:01']);

    // The user leaves the app and returns. The scanner is still connected, so the return must not
    // cause a second attempt.
    isActive$.next(false);
    isActive$.next(true);
    expect(callsOf('tryConnect')).toHaveLength(1);
    plugin.emit('deviceStatusChanged', { device: plugin.scanner.key, status: NOT_CONNECTED });
    await vi.waitFor(() => {
      // The attempt before may not have ended yet: then the next return connects it.
      isActive$.next(true);
      expect(statuses()).toEqual([CONNECTED, NOT_CONNECTED]);
    });
  });

  it('are not searched for without an end when a paired one is switched off', async () => {
    await pairScanner();
    plugin.emit('deviceStatusChanged', { device: plugin.scanner.key, status: NOT_CONNECTED });
    plugin.scanner.isOn = false;
    await service.tryConnectPeripheral(find(SCANNER));
    // The failed attempt must leave no search running, as nobody has asked for another device, and
    // it must keep the key for the time when the scanner is on again.
    expect([plugin.isSearching, find(SCANNER).connectedMac]).toEqual([false, plugin.scanner.key]);
  });

  it('are searched for until the user has left the pairing, also after a look at another app', async () => {
    let leave = () => {};
    // Stays pending until `leave()` is called, which keeps the pairing open for as long as the
    // test needs it.
    const left = new Promise<{ role: undefined; data: undefined }>((resolve) => {
      leave = () => resolve({ role: undefined, data: undefined });
    });
    const ask = vi.spyOn(TestBed.inject(BlockingModalService), 'ask').mockReturnValueOnce(left);
    await service.tryConnectPeripheral(find(SCANNER));
    // `tryConnectPeripheral` does not wait for the pairing that it opens, so the test has to.
    await vi.waitFor(() => expect(ask).toHaveBeenCalled());
    // The first attempt in the pairing fails without a search. The stub answers in place of the
    // plugin and so leaves no entry in its calls; the second attempt goes through and starts the
    // search.
    vi.spyOn(plugin, 'tryConnectScanner').mockResolvedValueOnce({ success: false, btScanStarted: false });
    await service.connectPeripheral(find(SCANNER));
    await service.connectPeripheral(find(SCANNER));
    isActive$.next(false);
    isActive$.next(true);
    // One call is the real attempt from above. The return to the app has added none, and it has
    // not ended the search of the open pairing either.
    expect([callsOf('tryConnect').length, plugin.isSearching]).toEqual([1, true]);
    leave();
    await vi.waitFor(() => expect(plugin.isSearching).toBe(false));
  });

  it('do not trouble the user with a search that does not end after the pairing', async () => {
    const warn = vi.spyOn(TestBed.inject(LoggingService), 'warn');
    // The stubbed pairing ends at once, so the service soon tries to stop the search and meets
    // this failure. It has to end in the log as a warning.
    plugin.failures.set('stopScannerDiscoveryIfNecessary', new Error('no search'));
    await service.tryConnectPeripheral(find(SCANNER));
    await vi.waitFor(() => expect(warn.mock.lastCall?.[1]).toBe('- could not end the search for devices'));
  });

  it('can be tried again after a failed attempt, until the next start asks for the pairing', async () => {
    await service.connectPeripheral(find(TERMINAL));
    // The terminal is left in the middle of connecting, to show that a failed attempt sets the
    // status back and does not leave it at CONNECTING.
    plugin.emit('deviceStatusChanged', { device: plugin.terminal.key, status: CONNECTING });
    plugin.terminal.isOn = false;
    vi.spyOn(plugin, 'tryConnectTerminal').mockResolvedValueOnce({ success: false, btScanStarted: false });
    await service.connectPeripheral(find(TERMINAL));
    expect([find(TERMINAL).connectedMac, find(TERMINAL).connectionStatus]).toEqual(['', NOT_CONNECTED]);

    plugin.terminal.isOn = true;
    await service.tryConnectPeripheral(find(TERMINAL));
    // No pairing was opened: a terminal that answers is simply connected again, even after an
    // attempt that failed.
    expect([find(TERMINAL).connectionStatus, pairings]).toEqual([CONNECTED, 0]);

    // A missing permission says nothing about the terminal itself, so the key has to survive this
    // failure, unlike one where the terminal was tried and did not answer.
    plugin.failures.set('tryConnectTerminal', { message: 'bt_permission_denied' });
    await service.connectPeripheral(find(TERMINAL));
    expect(alerts.last.header).toBe('Berechtigung');
    expect(find(TERMINAL).connectedMac).toBe(plugin.terminal.key);

    // With `true` the device is forgotten, so the next tap goes to the pairing and the count rises
    // from 0 to 1. The stub connects nothing, which is why the status stays as it is.
    await service.tryDisconnectPeripheral(find(TERMINAL), true);
    await service.tryConnectPeripheral(find(TERMINAL));
    await vi.waitFor(() => expect(pairings).toBe(1));
    expect(find(TERMINAL).connectionStatus).toBe(NOT_CONNECTED);
  });

  it.each([
    ['payment terminal', TERMINAL],
    ['scanner', SCANNER],
  ])('can be paired by a tap after an attempt that failed before: %s', async (_, id) => {
    plugin.terminal.isOn = false;
    const failure = { success: false, btScanStarted: false };
    // Makes the scanner's first attempt fail. The terminal needs no prepared answer, as it is
    // switched off.
    vi.spyOn(plugin, 'tryConnectScanner').mockResolvedValueOnce(failure);
    await service.connectPeripheral(find(id));
    await service.tryConnectPeripheral(find(id));
    await vi.waitFor(() => expect(pairings).toBe(1));
  });

  it('are paired only while the page of the tap is open', async () => {
    plugin.terminal.isOn = false;
    await service.connectPeripheral(find(TERMINAL));
    // The page is compared by its URL. The first tap stays on it and opens the pairing, which
    // proves that the second one fails to do so only because of the change of page.
    const url = vi.spyOn(TestBed.inject(Router), 'url', 'get').mockReturnValue('/feature/peripherals');
    await service.tryConnectPeripheral(find(TERMINAL));
    await vi.waitFor(() => expect(pairings).toBe(1));
    // Not awaited yet, so that the user leaves the page while the attempt is still going on.
    const attempt = service.tryConnectPeripheral(find(TERMINAL));
    url.mockReturnValue('/tabbar/stopMenu');
    await attempt;
    // A pairing would open only after the attempt has resolved. Without this pause the count would
    // be read too early and the test could not fail.
    await new Promise((resolve) => setTimeout(resolve, 50));
    expect(pairings).toBe(1);
  });

  it('are paired once, however often the user taps while an attempt goes on', async () => {
    plugin.terminal.isOn = false;
    await service.connectPeripheral(find(TERMINAL));
    // Set after the first attempt, so that only the calls caused by the taps are counted.
    const connect = vi.spyOn(plugin, 'tryConnectTerminal');
    // The delay keeps the attempt open while the other two taps arrive; with an immediate answer
    // they might not overlap.
    connect.mockImplementation(async () => {
      await new Promise((resolve) => setTimeout(resolve, 50));
      return { success: false, btScanStarted: false };
    });
    await Promise.all([1, 2, 3].map(() => service.tryConnectPeripheral(find(TERMINAL))));
    await vi.waitFor(() => expect(pairings).toBe(1));
    expect(connect).toHaveBeenCalledOnce();
  });

  it('are not paired anew when the user only has to allow Bluetooth, or to switch on a paired one', async () => {
    const ask = vi.spyOn(TestBed.inject(BlockingModalService), 'ask');
    await service.connectPeripheral(find(TERMINAL));
    plugin.terminal.isOn = false;
    // The terminal was connected since the start of the app and is merely off, so this failed tap
    // must not lead to the pairing.
    await service.tryConnectPeripheral(find(TERMINAL));
    expect(find(TERMINAL).connectedMac).toBe('');
    // Now the attempt fails for want of a permission. The alert tells the user what to do, and a
    // pairing on top of it could not work either.
    plugin.failures.set('tryConnectTerminal', { message: 'bt_permission_denied' });
    await service.tryConnectPeripheral(find(TERMINAL));
    expect(alerts.last.header).toBe('Berechtigung');
    // The wizard is loaded when it is needed.
    await new Promise((resolve) => setTimeout(resolve, 50));
    expect(ask).not.toHaveBeenCalled();
  });

  it('stay paired when they cannot be reached because Bluetooth is off', async () => {
    await service.connectPeripheral(find(TERMINAL));
    plugin.terminal.isOn = false;
    // Set before the restart, which hands the state on to the next plugin, so the app starts with
    // Bluetooth already off.
    plugin.bluetooth = BluetoothState.OFF;
    await restart();
    await service.initializeCompleted();
    await vi.waitFor(() => expect(find(TERMINAL).connectionStatus).toBe(NOT_AVAILABLE));
    await service.connectPeripheral(find(TERMINAL));
    // With Bluetooth off the attempt could not reach any device, so its failure must not cost the
    // terminal its key.
    expect(find(TERMINAL).connectedMac).toBe(plugin.terminal.key);
  });

  it('are tried once at a time', async () => {
    const connect = vi.spyOn(plugin, 'tryConnectTerminal');
    let answer = () => {};
    // Holds the first attempt open until `answer()` is called. Later calls reach the plugin
    // itself, which connects.
    connect.mockReturnValueOnce(
      new Promise((resolve) => {
        answer = () => resolve({ success: false, btScanStarted: false });
      }),
    );
    const attempts = [service.connectPeripheral(find(TERMINAL)), service.connectPeripheral(find(TERMINAL))];
    // Awaited while the terminal's attempt still hangs: attempts queue up for each device on its
    // own, and a terminal that does not answer must not block the scanner.
    await service.connectPeripheral(find(SCANNER));
    expect(connect).toHaveBeenCalledOnce();
    answer();
    // The second attempt starts only when the first has ended, and it is a real one of its own:
    // the first gives false, the second true.
    expect(await Promise.all(attempts)).toMatchObject([{ success: false }, { success: true }]);
    expect(find(TERMINAL).connectedMac).toBe(plugin.terminal.key);
  });

  it('go when the back end no longer assigns them, but stay when the download fails', async () => {
    await pairScanner();
    // Prepares two answers in order: the first download fails, the second one brings the terminal
    // alone and an entry without an id, which has to be skipped.
    backend.switches.set(
      'syncperipherals',
      { status: 503, times: 1 },
      { body: [{ id: 2, label: 'T' }, { label: 'No id' }] },
    );
    await expect(service.sync(APILevel.PERIHPERALS)).rejects.toMatchObject({ status: 503 });
    expect(statuses()).toEqual([CONNECTED, NOT_CONNECTED]);
    await service.sync(APILevel.PERIHPERALS);
    expect(service.peripherals$.value.map(({ label }) => label)).toEqual(['T']);
    // A device that is no longer assigned must also be disconnected, or the scanner would go on
    // sending to an app that does not list it.
    expect(callsOf('tryDisconnectScanner')).toEqual(['tryDisconnectScanner AA:01']);
    await restart();
    expect(statuses()).toHaveLength(1);

    // Emptied in place, as the array belongs to the back end. A sync of another level must then
    // cause no request and leave the list alone.
    backend.requests.length = 0;
    await service.sync(APILevel.APILEVEL);
    expect([statuses().length, backend.requests.length]).toEqual([1, 0]);
  });

  it('are forgotten by a reset, and deleted with the data of the user, though one does not answer', async () => {
    await pairScanner();
    plugin.failures.set('tryDisconnectScanner', new Error('gone'));
    await service.reset();
    // Both devices stay in the list but lose their keys, although the scanner could not be
    // disconnected.
    expect(service.peripherals$.value.map(({ connectedMac }) => connectedMac)).toEqual([null, null]);
    // Goes further than the reset: the stored list is deleted too, so nothing comes back after the
    // restart.
    await service.clear();
    await restart();
    expect(service.peripherals$.value).toEqual([]);
  });

  it('need no permission on an iPhone whose user has none', async () => {
    await service.clear();
    // Has to be set before the restart, as the platform is read when the service is created. The
    // plugin that follows is new, so any call at all comes from this start.
    isIOS = true;
    await restart();
    await service.initializeCompleted();
    expect(plugin.calls).toEqual([]);
  });

  it('tell who scanned, and take commands while they are connected', async () => {
    const events: KEZEvent[] = [];
    // `push` returns the new length, so the listener always answers true, that is, it has taken
    // the event.
    const processEvent = async (event: KEZEvent) => events.push(event) > 0;
    TestBed.inject(EventService).registerListener({
      processEvent,
      notifyProcessedEventByOtherListener: async () => {},
    });
    // The scanner is not connected yet: the command is refused before it gets to the plugin.
    expect(await service.trySendScannerCommand(find(SCANNER), ScannerCommand.VOLUME_LOW)).toBe(false);
    expect(callsOf('trySend')).toEqual([]);

    await pairScanner();
    plugin.scan('0104006381333931', CodeId.CODE128);
    // The key 'ZZ' belongs to none of the devices. The scan still arrives as an event, only
    // without the id of a source.
    plugin.scan('stranger', CodeId.QR, 'ZZ');
    await vi.waitFor(() =>
      expect(events.map(({ message, source }) => [message, source.objId?.kezId])).toEqual([
        ['0104006381333931', 1],
        ['stranger', undefined],
      ]),
    );
    expect(await service.trySendScannerCommand(find(SCANNER), ScannerCommand.VOLUME_LOW)).toBe(true);
    service.fetchPeripheralHardwareInfo(find(SCANNER));
    await vi.waitFor(() => expect(find(SCANNER).battery).toBe(60));
  });

  describe('take payments by card', () => {
    // Looked up at each call, as for the devices, so that the expectations see the stored state
    // and not the object handed to the payment.
    const job = () => TestBed.inject(ServicejobsZivadOervice).getServiceJobById({ kezId: 5, objRef: '' });
    const tour = () => TestBed.inject(TourZivadOervice).getTourById({ kezId: 3, objRef: '' });

    beforeEach(async () => {
      const jobs = await device.get(ServicejobsZivadOervice);
      // The job points to tour 3, which is how a payment for the job finds the tour that it has to
      // mark.
      jobs.servicejobs$.next([Servicejob.fromDto({ id: 5, paymentref: 'R5', tour: { id: 3 } })]);
      (await device.get(TourZivadOervice)).tours$.next([Tour.fromDto({ id: 3 })]);
      // Drops the requests of the setup, so that the tests see only what the payment sends.
      backend.requests.length = 0;
    });

    it('and hand in the receipts', async () => {
      expect(await service.doTransaction(find(TERMINAL), 'R5', 12.5, job())).toMatchObject({ amount: 12.5 });
      expect(plugin.calls.at(-1)).toBe('doTransaction 25000001 12.5 R5');
      expect(job()).toMatchObject({
        paidAmtCard: 12.5,
        merchantReceipt: 'M',
        customerReceipt: 'C',
        cardType: 'Card',
      });
      expect(tour()?.cardPaymentDone).toBe(true);
      expect(backend.requests.map(({ endpoint }) => endpoint)).toEqual(['paymentreceipt']);
    });

    it('and record what was paid, not what was asked for', async () => {
      const paid = {
        amount: 7,
        ref: 'R5',
        merchantReceipt: 'M',
        customerReceipt: 'C',
        cardBrandName: 'Card',
      };
      vi.spyOn(plugin, 'doTransaction').mockResolvedValueOnce(paid);
      // 12.5 was asked for and 7 was paid: the result and the job must both say 7, or the books
      // would show money that never came.
      expect(await service.doTransaction(find(TERMINAL), 'R5', 12.5, job())).toMatchObject({ amount: 7 });
      expect(job()?.paidAmtCard).toBe(7);
    });

    // Each row breaks one of the three steps after the approval and lists what the other two must
    // still have done: the requests that got through, the amount on the job and the mark on the
    // tour.
    it.each([
      ['the receipts', [], 12.5, true],
      ['the job', ['paymentreceipt'], 0, true],
      ['the tour', ['paymentreceipt'], 12.5, false],
    ])('and lose nothing else when %s cannot be stored', async (failing, endpoints, paid, isMarked) => {
      const full = new Error('database or disk is full');
      if (failing === 'the receipts') backend.switches.set('paymentreceipt', { status: 500 });
      if (failing === 'the job')
        // It was still there when the payment began.
        vi.spyOn(TestBed.inject(ServicejobsZivadOervice), 'updateServicejob')
          .mockRejectedValue(full)
          .mockResolvedValueOnce(undefined);
      if (failing === 'the tour')
        vi.spyOn(TestBed.inject(TourZivadOervice), 'updateTour').mockRejectedValue(full);
      // The money has been taken, so the payment is returned in each of the cases and the user is
      // told that it was made.
      expect(await service.doTransaction(find(TERMINAL), 'R5', 12.5, job())).toMatchObject({ amount: 12.5 });
      expect(alerts.last.header).toBe('Bezahlt');
      expect([job()?.paidAmtCard, tour()?.cardPaymentDone]).toEqual([paid, isMarked]);
      // A request that was answered with 500 is recorded as well, so only the successful ones
      // count as delivered.
      expect(backend.requests.filter(({ status }) => status === 200).map(({ endpoint }) => endpoint)).toEqual(
        endpoints,
      );
    });

    it('and forget a begun one only with its receipt, wherever the app ends', async () => {
      device.add({ provide: RemoteActionService, useValue: new StoredOutbox() });
      const seen = new Set<number>();
      let isDone = false;
      // Each round lets the payment get one step further before the app ends, until it runs to its
      // end. A new id per round, 100 for 0 steps and 103 for 3, keeps the leftovers of earlier
      // rounds out of the result.
      for (let id = 100; !isDone; id++) {
        await restart();
        const object = { kezId: id, objRef: '' };
        const paidJob = () => TestBed.inject(ServicejobsZivadOervice).getServiceJobById(object);
        await (await device.get(TourZivadOervice)).updateTours([{ id }]);
        await (await device.get(ServicejobsZivadOervice)).receiveServicejobs([{ id, tour: { id } }], []);
        isDone = await device.runFor(id - 100, () =>
          service.doTransaction(find(TERMINAL), '', 12.5, paidJob()),
        );
        // From here on only what was stored counts, as all that was in memory is gone.
        await restart();
        await device.get(ServicejobsZivadOervice);
        const paidTour = (await device.get(TourZivadOervice)).getTourById(object);
        const queued = await TestBed.inject(RemoteActionDbDaoService).getRemoteActions();
        const receipts = queued.filter(({ data }) => data?.['objid'] === id).length;
        seen.add(receipts);
        const marks = [paidJob()?.paidAmtCard, paidTour?.cardPaymentDone];
        // The marks must agree with the queue: without a receipt 0 and false, with one 12.5 and
        // true. The id is included so that a failure names its round.
        expect([id, ...marks]).toEqual([id, receipts * 12.5, receipts > 0]);
      }
      // Shows that the rounds ended on both sides of the decisive step, and that no round queued a
      // receipt twice.
      expect(seen).toEqual(new Set([0, 1]));
    });

    it.each([
      ['Ist bezahlt', 12.5, 1],
      ['Nicht bezahlt, neu starten', 12.5, 2],
      ['Abbrechen', 0, 1],
    ])('and ask what became of one that was never answered: %s', async (answer, paid, charged) => {
      // The terminal never answers, so the first payment stays begun for ever and leaves its note
      // on the job. It is not awaited for the same reason.
      plugin.customerIsDone = new Promise(() => undefined);
      void service.doTransaction(find(TERMINAL), 'R5', 12.5, job());
      await vi.waitFor(() => expect(callsOf('doTransaction')).toHaveLength(1));
      plugin.customerIsDone = Promise.resolve();

      // Cannot be awaited here, because it goes on only after the user has answered the question.
      const next = service.doTransaction(find(TERMINAL), 'R5', 12.5, job());
      await vi.waitFor(() => expect(alerts.last.header).toBe('Schon bezahlt?'));
      await alerts.tap(answer);
      expect((await next)?.amount ?? 0).toBe(paid);
      // A settled payment clears the note. After 'Abbrechen' nothing is known yet, so the 12.5
      // stays noted and the question can be asked again.
      expect(job()).toMatchObject({ paidAmtCard: paid, begunCardPayment: paid ? undefined : 12.5 });
      expect(callsOf('doTransaction')).toHaveLength(charged);
    });

    // The last column tells whether the note stays. It is dropped only where the failure shows
    // that no money has moved; in doubt it is kept, since asking once too often is better than
    // charging twice.
    it.each([
      ['the connection broke', { data: { nativeErrorMessage: 'connection lost' } }, true],
      ['it broke after the approval', { data: { ppEp2AuthReslt: 0, ppEp2AuthRespC: '00' } }, true],
      ['nobody knows why', { message: 'Timeout' }, true],
      ['the card was declined', { data: { ppEp2AuthReslt: 1, ppEp2AuthRespC: '51' } }, false],
      ['the terminal let nobody in', { message: 'login_failed' }, false],
      ['Bluetooth is not allowed', { message: 'bt_permission_denied' }, false],
      ['a browser reaches no terminal', { message: 'bt_not_in_browser' }, false],
    ])('and remember one that failed while it may have been made: %s', async (_why, failure, isKept) => {
      // The row is spread last: one with a `message` replaces 'transaction_failed', one with only
      // `data` keeps it.
      plugin.failures.set('doTransaction', { message: 'transaction_failed', code: 9, ...failure });
      expect(await service.doTransaction(find(TERMINAL), 'R5', 12.5, job())).toBeNull();
      expect(job()?.begunCardPayment).toBe(isKept ? 12.5 : undefined);
    });

    it('and charge nobody when it cannot be noted', async () => {
      const full = new Error('database or disk is full');
      vi.spyOn(TestBed.inject(ServicejobsZivadOervice), 'updateServicejob').mockRejectedValue(full);
      expect(await service.doTransaction(find(TERMINAL), 'R5', 12.5, job())).toBeNull();
      // The note is written before the terminal is called. If that fails, the payment must not
      // start, because nothing would remind anyone of it after a crash.
      expect(callsOf('doTransaction')).toEqual([]);
    });

    it('and explain why one was not made, also in a browser', async () => {
      plugin.failures.set('doTransaction', {
        message: 'transaction_failed',
        code: 51,
        data: { ppEp2AuthRespC: '51' },
      });
      expect(await service.doTransaction(find(TERMINAL), 'R5', 12.5, job())).toBeNull();
      expect(alerts.last).toMatchObject({ message: '51' });

      const web = new NOXPeripheralsWeb();
      // Puts the browser's own implementation in place, to test the failure that it really gives
      // and not a copy of it.
      plugin.doTransaction = () => web.doTransaction();
      expect(await service.doTransaction(find(TERMINAL), 'R5', 12.5, job())).toBeNull();
      expect(alerts.last.header).toBe('Nicht unterstützt');
      expect([job()?.paidAmtCard, backend.requests]).toEqual([0, []]);
    });

    it('and balance the day of the connected terminal', async () => {
      // Without a connected terminal there is nothing to balance, which counts as success and
      // calls nothing.
      expect([await service.doBalance(), callsOf('doBalance')]).toEqual([true, []]);
      await service.connectPeripheral(find(TERMINAL));
      expect([await service.doBalance(), callsOf('doBalance')]).toEqual([true, ['doBalance 25000001']]);
      plugin.failures.set('doBalance', { message: 'balance_failed', code: 3 });
      expect(await service.doBalance()).toBe(false);
      expect(alerts.last).toMatchObject({ message: '3' });
    });
  });

  it('are found by their type', async () => {
    await service.connectPeripheral(find(TERMINAL));
    expect(service.getAllPeripheralForType(PT_SCANNER_NETUM)).toHaveLength(1);
    // The scanner is assigned but not connected: it is in the list of its type, yet not available.
    expect(service.getAvailablePeripheralForType(PT_SCANNER_NETUM)).toBeUndefined();
    expect(service.getAvailablePeripheralForType(PT_PAYMENT_SIX)?.id.kezId).toBe(2);
  });
});
