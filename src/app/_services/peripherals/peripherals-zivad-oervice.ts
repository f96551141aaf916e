/*
 * Holds the list of peripherals, connects them and passes on what they send. Plugin events feed
 * the known statuses, and publish lays these over a list before it goes out. A tap leads to an
 * attempt and, where no device turns up, to the pairing dialog; at the start and when the app
 * state turns true, paired devices are tried one by one. connectedMac steers this: null means not
 * paired, '' paired without a known key, and any other value is the key that events carry.
 * Attempts for one device share a lock and never overlap.
 */
import { Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { Mutex } from 'async-mutex';
import { BehaviorSubject, filter } from 'rxjs';
import {
  type BluetoothDevice,
  BluetoothState,
  type ConnectResult,
  ConnectionStatus,
  type PeripheralEvents,
  ScannerCommand,
  type Transaction,
} from '../../../../plugins/nox-peripherals/src/definitions';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { type Peripheral, PeripheralType } from '../../_model/peripheral';
import type { Servicejob } from '../../_model/servicejob';
import { AppState } from '../../_platform/app-state/app-state';
import { BluetoothDevices } from '../../_platform/bluetooth-devices/bluetooth-devices';
import { recordsFromJson } from '../../_util/functions/from-json';
import { BlockingModalService } from '../blocking-modal/blocking-modal.service';
import { APILevel } from '../communication/api-level';
import { DownloadService } from '../data/download.service';
import { StoredDataService } from '../data/stored-data.service';
import { ErrorService } from '../error-handler/error.service';
import { KezErrorHandler } from '../error-handler/kez-error-handler';
import { NOXErrorHandlerService } from '../error-handler/nox-error-handler.service';
import { EventService } from '../event/event.service';
import { KEZEventMessageType, KEZEventSourceType } from '../event/kez-event';
import { LoggingService } from '../logging/logging.service';
import type { DbTarget } from '../persistence/db-target';
import type { Syncable } from '../sync/syncable';
import { CardPayments } from './card-payments';
import { type DeviceDriver, deviceDrivers } from './device-drivers';
import { DeviceStatuses } from './device-statuses';
import { PeripheralError } from './peripheral-error';
import { PeripheralsDaoService } from './peripherals-dao.service';
import { PeripheralsService } from './peripherals.service';

/**
 * Compared by identity: this very object marks a failure that has already been explained, unlike a
 * result of the plugin with the same content.
 */
const UNSUCCESSFUL: ConnectResult = { success: false, btScanStarted: false };

@Injectable({ providedIn: 'root' })
export class PeripheralsZivadOervice
  extends StoredDataService<Peripheral[]>
  implements PeripheralsService, Syncable
{
  readonly serviceName = 'PeripheralsZivadOervice';
  protected readonly dataName = 'Peripherals';
  readonly peripherals$ = this.data$;
  readonly bluetooth$ = new BehaviorSubject(BluetoothState.UNKNOWN);
  readonly bluetoothDevices$ = new BehaviorSubject<BluetoothDevice[]>([]);

  private readonly drivers: ReadonlyMap<string, DeviceDriver>;
  private readonly statuses = new DeviceStatuses();
  /** By the id of the device: its attempts to connect run one after the other. */
  private readonly attempts = new Map<number | undefined, Mutex>();
  /** Those that a tap has begun. Further taps join them: each would else lead to a pairing of its own. */
  private readonly taps = new Map<number | undefined, Promise<ConnectResult | undefined>>();
  /** The one that the user is being led to connect. */
  private inPairing: Peripheral | undefined;

  constructor(
    logger: LoggingService,
    protected override readonly dao: PeripheralsDaoService,
    private readonly downloads: DownloadService,
    private readonly devices: BluetoothDevices,
    private readonly events: EventService,
    private readonly modals: BlockingModalService,
    private readonly payments: CardPayments,
    private readonly errorHandlers: NOXErrorHandlerService,
    private readonly errorService: ErrorService,
    private readonly kezErrorHandler: KezErrorHandler,
    private readonly router: Router,
    appState: AppState,
  ) {
    super(logger, dao);
    this.drivers = deviceDrivers(devices.plugin);
    // Listening starts before the first attempt to connect, so that the statuses it brings about
    // are not missed.
    this.listen();
    appState.changes$.pipe(filter(Boolean)).subscribe(() => void this.connectAvailableDevices());
  }

  /** Nobody waits for the devices. */
  override async initializeCompleted(): Promise<void> {
    // startDevices catches and logs its own failures, so its promise can be dropped.
    void this.startDevices();
  }

  getAvailablePeripheralForType(type: PeripheralType): Peripheral | undefined {
    // The first connected one in the order of the list wins; a second connected device of the type
    // is not considered.
    return this.getAllPeripheralForType(type).find(isConnected);
  }

  getAllPeripheralForType(type: PeripheralType): Peripheral[] {
    return this.peripherals$.value.filter((peripheral) => peripheral.type === type);
  }

  getPeripheralForId(id: KEZObjectId | undefined): Peripheral | undefined {
    // Compares the kezId and not the object, since loading the list anew replaces the objects.
    return id && this.peripherals$.value.find((peripheral) => peripheral.id.kezId === id.kezId);
  }

  getPeripheralForMac(mac: string): Peripheral | undefined {
    // Without the first check, an empty mac would match the first device whose key is ''.
    return this.peripherals$.value.find(({ connectedMac }) => connectedMac && connectedMac === mac);
  }

  async tryStartBluetooth(): Promise<void> {
    try {
      await this.devices.plugin.activateBluetooth();
    } catch (error) {
      await this.kezErrorHandler.handleError(error);
    }
  }

  requestBluetoothPermissions(): Promise<void> {
    return this.devices.plugin.requestBluetoothPermission();
  }

  tryConnectPeripheral(peripheral: Peripheral): Promise<ConnectResult | undefined> {
    const { kezId } = peripheral.id;
    // A second tap gets the promise of the first. The entry is removed once the attempt settles,
    // with or without success, so that a later tap starts a new one. That cleanup runs
    // asynchronously and thus after the entry has been set below.
    const attempt =
      this.taps.get(kezId) ?? this.connectOrPair(peripheral).finally(() => this.taps.delete(kezId));
    this.taps.set(kezId, attempt);
    return attempt;
  }

  connectPeripheral(
    peripheral: Peripheral,
    device?: BluetoothDevice,
    inBackground = false,
  ): Promise<ConnectResult> {
    const { kezId } = peripheral.id;
    // The mutex is made at the first attempt and stays in the map, so a foreground attempt waits
    // for a background one to the same device. Different devices do not wait for each other.
    const attempts = this.attempts.get(kezId) ?? new Mutex();
    this.attempts.set(kezId, attempts);
    return attempts.runExclusive(() => this.connect(peripheral, device, inBackground));
  }

  async tryDisconnectPeripheral(peripheral: Peripheral, forgetDevice = false): Promise<void> {
    // Without a driver there is nothing to disconnect, yet a device can still be forgotten.
    await this.driverOf(peripheral)?.disconnect(this.current(peripheral));
    if (!forgetDevice) return;
    this.statuses.forget(peripheral);
    // Stores '' and not null: the device still counts as paired and is tried again in the
    // background.
    await this.dao.updateConnectionStatus(withKey(peripheral, ''));
    await this.reload();
  }

  async stopScanIfNecessary(peripheral: Peripheral): Promise<void> {
    await this.driverOf(peripheral)?.stopDiscovery?.();
  }

  async trySendScannerCommand(peripheral: Peripheral, command: ScannerCommand): Promise<boolean> {
    const scanner = this.current(peripheral);
    // False without any message; a failure further down gives false too, but is explained to the
    // user first.
    if (!isConnected(scanner)) return false;
    try {
      const driver = this.driverOf(scanner);
      // Thrown inside the try, so that a device without commands is explained in the same way as a
      // failure of the plugin.
      if (!driver?.sendCommand) throw new Error(PeripheralError.UNKNOWN_DEVICE_TYPE);
      return await driver.sendCommand(scanner, command);
    } catch (error) {
      await this.explain(error);
      return false;
    }
  }

  fetchPeripheralHardwareInfo(peripheral: Peripheral): void {
    const driver = this.driverOf(peripheral);
    // A driver with commands is asked for the battery by command, one without them by
    // requestBattery, and a type without a driver not at all.
    if (driver?.sendCommand) void this.trySendScannerCommand(peripheral, ScannerCommand.BATTERY);
    // A failure has no caller any more: the global error handler decides what is shown.
    else void driver?.requestBattery?.(peripheral);
  }

  async doBalance(
    peripheral = this.getAvailablePeripheralForType(PeripheralType.PT_PAYMENT_SIX),
  ): Promise<boolean> {
    if (!peripheral) {
      this.logger.warn(this.serviceName, 'No Terminal found to do balance');
      // Having no terminal counts as done, so false always means that a balance was tried and
      // failed.
      return true;
    }
    try {
      await this.driverOf(peripheral)?.balance?.(peripheral);
      return true;
    } catch (error) {
      await this.kezErrorHandler.handleError(error);
      return false;
    }
  }

  async doTransaction(
    peripheral: Peripheral,
    paymentRef: string,
    amount: number,
    job?: Servicejob,
  ): Promise<Transaction | null> {
    const charge = this.driverOf(peripheral)?.charge;
    // The charge is handed over as a function, which leaves it to the payments when the terminal
    // is called. A device that cannot charge, such as a scanner, gives null.
    return charge
      ? this.payments.take(() => charge(peripheral, amount, paymentRef), { amount, ref: paymentRef }, job)
      : null;
  }

  async presync(): Promise<void> {
    return;
  }

  /** A failed download leaves the list as it was. */
  async sync(apiLevel: APILevel): Promise<void> {
    // The level may be unknown for once: the pairings stay.
    if (apiLevel < APILevel.PERIHPERALS) return this.reload();
    if (!this.downloads.isSignedIn) return;
    try {
      await this.replace(await this.dao.fromServer(await this.downloads.fetch('syncperipherals')));
    } catch (error) {
      this.logger.error(this.serviceName, 'Error downloading Peripherals: ', error);
      // Passed on after logging, so that the caller learns that this sync has failed.
      throw error;
    }
  }

  async postsync(): Promise<void> {
    return;
  }

  override async reset(): Promise<void> {
    // Has to come first, while the list still holds the keys by which scanners are addressed.
    await this.disconnectAll();
    await super.reset();
    await this.reload();
  }

  override async clear(within?: DbTarget): Promise<void> {
    // Once the data is gone, there would be no entry left to disconnect a device by.
    await this.disconnectAll();
    await super.clear(within);
  }

  protected override publish(peripherals: Peripheral[]): void {
    // Objects from the database lack what events have told since, so the last status and battery
    // level are laid over them. Changed ones are copies; the objects handed in stay as they are.
    super.publish(peripherals.map((peripheral) => this.statuses.applyTo(peripheral)));
  }

  private listen(): void {
    const { plugin } = this.devices;
    // An event without a state counts as UNKNOWN, which isBluetoothReady treats like ON.
    void plugin.addListener('stateChanged', (event) =>
      this.bluetooth$.next(event?.bluetooth ?? BluetoothState.UNKNOWN),
    );
    // Each event replaces the whole list of found devices instead of adding to it.
    void plugin.addListener('btDeviceFound', (event) =>
      this.bluetoothDevices$.next(recordsFromJson(event?.devices)),
    );
    void plugin.addListener('deviceStatusChanged', (event) => event && this.changeStatus(event));
    void plugin.addListener('scan', (event) => event && this.forward(event));
  }

  private changeStatus(change: PeripheralEvents['deviceStatusChanged']): void {
    // What the event leaves out is kept: after CONNECTED, an event with only a battery level of 40
    // gives CONNECTED and 40.
    this.statuses.change(change);
    // Publishing the same list again is enough to merge the change. If no device has this key yet,
    // the status waits until one does.
    this.publish(this.peripherals$.value);
  }

  private forward({ device, code, message }: PeripheralEvents['scan']): void {
    // A code from a device that is not in the list is sent as well, with objId undefined.
    void this.events.sendEvent({
      message,
      source: {
        objId: this.getPeripheralForMac(device)?.id,
        type: KEZEventSourceType.SCANNER,
        contentType: { kind: KEZEventMessageType.CODE, codeId: code },
      },
    });
  }

  private async startDevices(): Promise<void> {
    const { plugin, isIOS } = this.devices;
    try {
      // There the question would ask a user for a permission who has no devices.
      if (!isIOS || this.peripherals$.value.length) {
        // Asked before connecting, because connect judges a failure by this state: if Bluetooth is
        // known not to be on, a failed attempt must not erase a key.
        const { state } = await plugin.getBluetoothState();
        this.bluetooth$.next(state ?? BluetoothState.UNKNOWN);
      }
      await this.connectAvailableDevices();
    } catch (error) {
      this.logger.error(this.serviceName, '- the state of Bluetooth is not known', error);
    }
  }

  private async connectAvailableDevices(): Promise<void> {
    for (const { id } of this.peripherals$.value) {
      // Each attempt may publish a new list while the loop still runs over the old one. The fresh
      // look-up sees the present status and skips devices that are gone.
      const peripheral = this.getPeripheralForId(id);
      // A locked mutex means that an attempt is under way; queueing another behind it would only
      // repeat it.
      if (!peripheral || peripheral.connectedMac === null || this.attempts.get(id.kezId)?.isLocked())
        continue;
      // The attempt would end the search whose devices the user sees.
      if (id.kezId === this.inPairing?.id.kezId) continue;
      if (isConnected(peripheral) || peripheral.connectionStatus === ConnectionStatus.CONNECTING) continue;
      // Caught for each device, so that the next ones still get their turn.
      await this.connectPeripheral(peripheral, undefined, true).catch((error: unknown) =>
        this.logger.warn(this.serviceName, '- could not connect', id.kezId, error),
      );
    }
  }

  private async connect(
    peripheral: Peripheral,
    device: BluetoothDevice | undefined,
    inBackground: boolean,
  ): Promise<ConnectResult> {
    try {
      const driver = this.driverOf(peripheral);
      if (!driver) throw new Error(PeripheralError.UNKNOWN_DEVICE_TYPE);
      // An attempt that held the lock before may have changed the key, so the listed object is
      // used rather than the caller's.
      const result = await driver.connect(this.current(peripheral), device);
      // Success with a key stores that key, and success without one leaves the old. A refusal
      // stores '', after which the scanner is looked for by its configured mac again.
      if (result.success && result.connectedMac) await this.setKey(peripheral, result.connectedMac);
      else if (!result.success && this.isBluetoothReady()) await this.setKey(peripheral, '');
      // A search begun in the foreground goes on, as its finds fill bluetoothDevices$, until
      // stopScanIfNecessary ends it.
      if (result.btScanStarted && inBackground) await driver.stopDiscovery?.();
      return result;
    } catch (error) {
      // A thrown failure does not clear the key, unlike a result without success.
      await this.explain(error);
      return UNSUCCESSFUL;
    }
  }

  /** Without it each attempt fails, which says nothing about the device: it stays paired. */
  private isBluetoothReady(): boolean {
    return [BluetoothState.ON, BluetoothState.UNKNOWN].includes(this.bluetooth$.value);
  }

  private async connectOrPair(peripheral: Peripheral): Promise<ConnectResult | undefined> {
    // Read before the attempt, which may clear it. A device with a key that fails now opens no
    // dialog, since this still holds the old key; at the next tap it is '' and a failure leads to
    // the pairing.
    const { connectedMac } = this.current(peripheral);
    if (connectedMac === null) {
      // Not awaited: undefined tells the caller at once that no attempt was made.
      void this.pair(peripheral);
      return undefined;
    }
    const { url } = this.router;
    // There is no list to pick another device from: the search for one would never end.
    const result = await this.connectPeripheral(peripheral, undefined, true);
    // One without a key may never have been paired. Of any other failure the user has been told.
    const isMissing = result !== UNSUCCESSFUL && (!result.success || result.btScanStarted);
    // The attempt takes long, and the user may have gone on to something else.
    if (!connectedMac && isMissing && url === this.router.url) void this.pair(peripheral);
    return result;
  }

  private async pair(peripheral: Peripheral): Promise<void> {
    // One pairing at a time for all devices; a further request is dropped. No await stands between
    // this check and the assignment, so two calls cannot both pass.
    if (this.inPairing) return;
    this.inPairing = peripheral;
    // The import is inside as well: if it failed and inPairing stayed set, no other pairing could
    // begin, and connectAvailableDevices would keep skipping this device.
    try {
      const { PeripheralConnectionEstablishModalComponent } =
        await import('../../_components/peripheral-connection-establish-modal/peripheral-connection-establish-modal.component');
      await this.modals.ask(PeripheralConnectionEstablishModalComponent, { peripheral });
    } finally {
      this.inPairing = undefined;
    }
    // However the user has left it, who can do nothing about a failure.
    await this.stopScanIfNecessary(peripheral).catch((error: unknown) =>
      this.logger.warn(this.serviceName, '- could not end the search for devices', error),
    );
  }

  private async replace(downloaded: Peripheral[]): Promise<void> {
    const stored = await this.dao.load();
    // With 1, 2 and 3 stored and 2, 3 and 4 downloaded, only 1 is removed.
    const removed = stored.filter(
      ({ id }) => !downloaded.some((peripheral) => peripheral.id.kezId === id.kezId),
    );
    // The database is brought up to date before any device is disconnected, so a slow or failing
    // one cannot keep the download from being stored.
    await this.dao.save(downloaded);
    await this.dao.delete(removed);
    // Devices that were not paired have no connection to end. The others still carry their keys,
    // as these objects were read before the rows were deleted.
    await this.disconnect(removed.filter(({ connectedMac }) => connectedMac !== null));
    for (const peripheral of removed) this.statuses.forget(peripheral);
    await this.reload();
  }

  private disconnectAll(): Promise<void> {
    return this.disconnect(this.peripherals$.value);
  }

  private async disconnect(peripherals: readonly Peripheral[]): Promise<void> {
    // One after the other; a failure is logged and the remaining devices are still disconnected.
    for (const peripheral of peripherals)
      await this.tryDisconnectPeripheral(peripheral).catch((error: unknown) =>
        this.logger.warn(this.serviceName, '- could not disconnect peripheral', peripheral.id.kezId, error),
      );
  }

  /** The list may have been loaded anew since the caller got its object. */
  private current(peripheral: Peripheral): Peripheral {
    return this.getPeripheralForId(peripheral.id) ?? peripheral;
  }

  private driverOf({ type }: Peripheral): DeviceDriver | undefined {
    const driver = this.drivers.get(type);
    // Callers decide what a missing driver means: connect and trySendScannerCommand turn it into
    // an explained failure, the others pass over it.
    if (!driver) this.logger.warn(this.serviceName, '- this app does not know the device type', type);
    return driver;
  }

  private async setKey(peripheral: Peripheral, connectedMac: string): Promise<void> {
    // Even if storing fails, the list takes the new key, by which events find the device. The
    // error still reaches connect, which explains it.
    try {
      await this.dao.updateConnectionStatus(withKey(peripheral, connectedMac));
    } finally {
      await this.publishChange((listed) =>
        listed.map((one) => (one.id.kezId === peripheral.id.kezId ? withKey(one, connectedMac) : one)),
      );
    }
  }

  /**
   * connect awaits this within its lock, so the next attempt for the same device starts only
   * afterwards.
   */
  private async explain(error: unknown): Promise<void> {
    await this.errorService.showErrorHandlerResult(await this.errorHandlers.handleError(error));
  }
}

function isConnected({ connectionStatus }: Peripheral): boolean {
  return connectionStatus === ConnectionStatus.CONNECTED;
}

/** Events name a device by its key: without one it would stay in a state that nothing ends. */
function withKey(peripheral: Peripheral, connectedMac: string): Peripheral {
  // CONNECTED with the key '' becomes NOT_CONNECTED, while NOT_AVAILABLE stays. With a key the
  // status is left as it is.
  const isReachable = connectedMac || peripheral.connectionStatus === ConnectionStatus.NOT_AVAILABLE;
  return Object.assign(peripheral.copy(), {
    connectedMac,
    connectionStatus: isReachable ? peripheral.connectionStatus : ConnectionStatus.NOT_CONNECTED,
  });
}
