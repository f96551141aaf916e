/*
 * Simulates the peripherals plugin in memory, so that a test can play scanner, terminal and
 * customer. Operations first pass through `begin`, which records the call and throws the failure
 * set for it, and only then change state. Much of the outcome travels as events: `emit` hands them
 * synchronously to the listeners that `addListener` has registered, often before the operation's
 * own promise resolves. Tests steer it by changing the public fields and the two devices.
 */
import {
  BluetoothState,
  CodeId,
  type ConnectResult,
  ConnectionStatus,
  type ListenerHandle,
  type NOXPeripheralsPlugin,
  type PeripheralEvents,
  ScannerCommand,
  type ScannerOptions,
  type TerminalOptions,
  type Transaction,
} from '../../plugins/nox-peripherals/src/definitions';

interface Device {
  name: string;
  /** Under which events name it. */
  key: string;
  battery: number;
  isOn: boolean;
  isPaired: boolean;
}

/** The phones' side of the plugin with a scanner and a payment terminal nearby, which the test switches and uses. */
export class TestPeripherals implements NOXPeripheralsPlugin {
  bluetooth = BluetoothState.ON;
  readonly scanner: Device = { name: 'NETUM 1', key: 'AA:01', battery: 60, isOn: true, isPaired: false };
  readonly terminal: Device = { name: 'SIX 1', key: 'BB:02', battery: 80, isOn: true, isPaired: true };
  /** What the plugin was asked to do. */
  readonly calls: string[] = [];
  /** By operation: with what it fails. */
  readonly failures = new Map<keyof NOXPeripheralsPlugin, unknown>();
  isSearching = false;
  /** The terminal answers a payment after it. */
  customerIsDone: Promise<void> = Promise.resolve();

  /**
   * One map holds the listeners of all events, whose payloads differ. `never` lets callbacks of
   * each type in, and is why `emit` has to cast the payload.
   */
  private readonly listeners = new Map<string, Set<(payload: never) => void>>();

  /** The user reads a code with the scanner. */
  scan(message: string, code = CodeId.CODE128, device = this.scanner.key): void {
    this.emit('scan', { device, code, message });
  }

  emit<E extends keyof PeripheralEvents>(event: E, payload?: PeripheralEvents[E]): void {
    // Listeners run before `emit` returns, and one that throws keeps the rest from hearing the
    // event. An event without listeners is dropped, not kept for later ones.
    for (const listener of this.listeners.get(event) ?? []) listener(payload as never);
  }

  async getBluetoothState(): Promise<{ state: BluetoothState }> {
    this.begin('getBluetoothState');
    return { state: this.bluetooth };
  }

  async activateBluetooth(): Promise<void> {
    this.begin('activateBluetooth');
    // Set before the event, so that a listener that asks for the state in reply already gets ON.
    this.bluetooth = BluetoothState.ON;
    this.emit('stateChanged', { bluetooth: this.bluetooth });
  }

  async requestBluetoothPermission(): Promise<void> {
    this.begin('requestBluetoothPermission');
  }

  async tryConnectScanner(options: ScannerOptions & { deviceMac?: string }): Promise<ConnectResult> {
    // `deviceMac` goes before `mac` and also decides what follows a miss: with it the attempt just
    // fails, without it a search starts.
    const wanted = options.deviceMac ?? options.mac;
    this.begin('tryConnectScanner', wanted);
    if (wanted === this.scanner.key && this.scanner.isOn) return this.connect(this.scanner);
    if (options.deviceMac) return { success: false, btScanStarted: false };
    this.isSearching = true;
    const { name, key, isPaired, isOn } = this.scanner;
    // A scanner that is switched off still leads to an event, with the empty list "[]". The list
    // travels as JSON text, not as an array.
    const devices = isOn ? [{ name, mac: key, paired: isPaired }] : [];
    this.emit('btDeviceFound', { devices: JSON.stringify(devices) });
    return { success: true, btScanStarted: true };
  }

  async trySendScannerCommand({
    mac,
    command,
  }: ScannerOptions & { command: ScannerCommand }): Promise<ConnectResult> {
    this.begin('trySendScannerCommand', command);
    // Both the right key and a scanner that is on are needed. The result tells of a miss by
    // `success`; only a failure set in `failures` rejects.
    const success = mac === this.scanner.key && this.scanner.isOn;
    if (success && command === ScannerCommand.BATTERY) this.tellBattery(this.scanner);
    return { success, btScanStarted: false };
  }

  async tryDisconnectScanner({ mac }: ScannerOptions): Promise<ConnectResult> {
    this.begin('tryDisconnectScanner', mac);
    if (mac === this.scanner.key) this.tellStatus(this.scanner, ConnectionStatus.NOT_CONNECTED);
    return { success: true, btScanStarted: false };
  }

  async stopScannerDiscoveryIfNecessary(): Promise<void> {
    this.begin('stopScannerDiscoveryIfNecessary');
    this.isSearching = false;
  }

  async tryConnectTerminal({ id }: TerminalOptions): Promise<ConnectResult> {
    this.begin('tryConnectTerminal', id);
    if (this.terminal.isOn) return this.connect(this.terminal);
    // The listeners learn that the terminal is not available before the caller gets the
    // unsuccessful result.
    this.tellStatus(this.terminal, ConnectionStatus.NOT_AVAILABLE);
    return { success: false, btScanStarted: false };
  }

  async tryDisconnectTerminal({ id }: TerminalOptions): Promise<void> {
    this.begin('tryDisconnectTerminal', id);
    this.tellStatus(this.terminal, ConnectionStatus.NOT_CONNECTED);
  }

  async getBatteryState({ id }: TerminalOptions): Promise<void> {
    this.begin('getBatteryState', id);
    // The promise carries no value: the level comes as a `deviceStatusChanged` event, already sent
    // when the promise resolves.
    this.tellBattery(this.terminal);
  }

  async doBalance({ id }: TerminalOptions): Promise<void> {
    this.begin('doBalance', id);
  }

  async doTransaction({
    id,
    amount,
    ref,
  }: TerminalOptions & { amount: number; ref: string }): Promise<Transaction> {
    this.begin('doTransaction', id, amount, ref);
    // The call is recorded by now, so a test can put a pending promise into `customerIsDone`, look
    // at the open payment and then let it finish. A promise that rejects makes the payment fail.
    await this.customerIsDone;
    return { amount, ref, merchantReceipt: 'M', customerReceipt: 'C', cardBrandName: 'Card' };
  }

  async addListener<E extends keyof PeripheralEvents>(
    event: E,
    callback: (payload: PeripheralEvents[E] | undefined) => void,
  ): Promise<ListenerHandle> {
    const listeners = this.listeners.get(event) ?? new Set();
    // `add` returns the same set, which `remove` below keeps hold of. A callback registered twice
    // for an event is held once, and one removal ends it.
    this.listeners.set(event, listeners.add(callback));
    return { remove: async () => void listeners.delete(callback) };
  }

  private begin(operation: keyof NOXPeripheralsPlugin, ...details: unknown[]): void {
    // Recorded before the failure is thrown, so failed calls show too. Operation and details are
    // joined by spaces, as in "tryConnectTerminal T1"; an undefined detail leaves only its space.
    this.calls.push([operation, ...details].join(' '));
    // `has` rather than the value decides, so even undefined can be thrown. The operations are
    // async, so their callers see a rejected promise.
    if (this.failures.has(operation)) throw this.failures.get(operation) as Error;
  }

  private connect(device: Device): ConnectResult {
    this.isSearching = false;
    device.isPaired = true;
    // Before the app has learned the key, as on the phones.
    this.tellStatus(device, ConnectionStatus.CONNECTING);
    this.tellStatus(device, ConnectionStatus.CONNECTED);
    return { success: true, btScanStarted: false, connectedMac: device.key };
  }

  private tellStatus({ key }: Device, status: ConnectionStatus): void {
    this.emit('deviceStatusChanged', { device: key, status });
  }

  private tellBattery({ key, battery }: Device): void {
    this.emit('deviceStatusChanged', { device: key, battery });
  }
}
