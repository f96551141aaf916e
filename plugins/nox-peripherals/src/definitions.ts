export enum BluetoothState {
  ON = 'ON',
  OFF = 'OFF',
  CHANGING = 'CHANGING',
  UNSUPPORTED = 'UNSUPPORTED',
  /** Spelled so by everybody who reads it. */
  UNAUTHORZIED = 'UNAUTHORIZED',
  UNKNOWN = 'UNKNOWN',
}

export enum TerminalType {
  SIX = 'SIX',
}

export enum ScannerType {
  NETUM = 'NETUM',
}

export enum ScannerCommand {
  VOLUME_OFF = 'VOLUME_OFF',
  VOLUME_LOW = 'VOLUME_LOW',
  VOLUME_HIGH = 'VOLUME_HIGH',
  /** The level comes as "deviceStatusChanged". */
  BATTERY = 'BATTERY',
}

export enum ConnectionStatus {
  NOT_CONNECTED = 'NOT_CONNECTED',
  NOT_AVAILABLE = 'NOT_AVAILABLE',
  CONNECTING = 'CONNECTING',
  CONNECTED = 'CONNECTED',
}

/** What kind of code the scanner read. */
export enum CodeId {
  /** Stands for EAN-13, too. */
  UPC_A = 'UPC_A',
  CODE39 = 'CODE39',
  CODABAR = 'CODABAR',
  CODE128 = 'CODE128',
  CODE93 = 'CODE93',
  INTERLEAVED = 'INTERLEAVED',
  DISCRETE = 'DISCRETE',
  CODE11 = 'CODE11',
  MSI = 'MSI',
  GS1 = 'GS1',
  ISBN = 'ISBN',
  TCODE39 = 'TCODE39',
  COUPON = 'COUPON',
  GS1_EXPANDED = 'GS1_EXPANDED',
  SETUP128 = 'SETUP128',
  PDF417 = 'PDF417',
  DATAMATRIX = 'DATAMATRIX',
  QR = 'QR',
  AZTEC = 'AZTEC',
  MAXI = 'MAXI',
  VERI = 'VERI',
  HANXIN = 'HANXIN',
  UNKNOWN = 'UNKNOWN',
}

export interface ScannerOptions {
  type: ScannerType;
  /** The key of the device, or the address that the server knows. */
  mac: string | null;
}

export interface TerminalOptions {
  type: TerminalType;
  /** Its terminal id (TID). */
  id: string;
}

export interface ConnectResult {
  /** Not that the device is connected: that comes as "deviceStatusChanged". */
  success: boolean;
  /** No known device answered. Those found nearby come as "btDeviceFound" until one of them is connected. */
  btScanStarted: boolean;
  /** The key under which all events name this device from now on. */
  connectedMac?: string;
}

export interface Transaction {
  amount: number;
  ref: string;
  merchantReceipt: string;
  customerReceipt: string;
  cardBrandName: string;
}

export interface BluetoothDevice {
  name: string;
  mac: string;
  paired: boolean;
}

/** With what a failure of a terminal is thrown, beside its `message`. */
export interface TerminalFailureData {
  tid?: string;
  paymentProtocol?: string;
  ppEp2AuthReslt?: string | number;
  ppEp2AuthRespC?: string | number;
  nativeErrorCode?: string | number;
  nativeErrorMessage?: string;
  nativeErrorSource?: string;
}

export interface PeripheralEvents {
  stateChanged: { bluetooth?: BluetoothState };
  /** Either or both of status and battery level, in percent. */
  deviceStatusChanged: { device: string; status?: ConnectionStatus; battery?: number };
  scan: { device: string; code: CodeId; message: string };
  /** JSON text of all devices found so far. */
  btDeviceFound: { devices?: string };
}

export interface ListenerHandle {
  remove(): Promise<void>;
}

/** Barcode scanners and payment terminals. Failures have a `PeripheralError` or `TerminalError` as their message. */
export interface NOXPeripheralsPlugin {
  getBluetoothState(): Promise<{ state?: BluetoothState }>;
  activateBluetooth(): Promise<void>;
  requestBluetoothPermission(): Promise<void>;

  /** @param options.deviceMac of a device that the user picked from those found */
  tryConnectScanner(
    options: ScannerOptions & { lookupName: string | null; deviceMac?: string },
  ): Promise<ConnectResult>;
  trySendScannerCommand(options: ScannerOptions & { command: ScannerCommand }): Promise<ConnectResult>;
  tryDisconnectScanner(options: ScannerOptions): Promise<ConnectResult>;
  stopScannerDiscoveryIfNecessary(options: { type: ScannerType }): Promise<void>;

  tryConnectTerminal(options: TerminalOptions & { lookupName: string | null }): Promise<ConnectResult>;
  tryDisconnectTerminal(options: TerminalOptions): Promise<void>;
  /** The level comes as "deviceStatusChanged". */
  getBatteryState(options: TerminalOptions): Promise<void>;
  /** Ends when the terminal has completed the balance of its day. */
  doBalance(options: TerminalOptions): Promise<void>;
  /** Ends when the payment is approved. */
  doTransaction(options: TerminalOptions & { amount: number; ref: string }): Promise<Transaction>;

  addListener<E extends keyof PeripheralEvents>(
    event: E,
    callback: (payload: PeripheralEvents[E] | undefined) => void,
  ): Promise<ListenerHandle>;
}
