/*
 * Puts one common shape over the calls of the native plugin, so that a caller picks a driver by
 * the device's type and need not tell scanners from terminals. Each driver turns a peripheral into
 * the identification that the plugin wants and hands the plugin's promise on. A member that a
 * driver leaves out tells what its device cannot do: the scanner has no charge, the terminal no
 * search to stop.
 */
import {
  type BluetoothDevice,
  type ConnectResult,
  type NOXPeripheralsPlugin,
  type ScannerCommand,
  ScannerType,
  TerminalType,
  type Transaction,
} from '../../../../plugins/nox-peripherals/src/definitions';
import { type Peripheral, PeripheralType } from '../../_model/peripheral';

/** What one kind of device can do. All fail as the plugin does. */
export interface DeviceDriver {
  connect(peripheral: Peripheral, device?: BluetoothDevice): Promise<ConnectResult>;
  disconnect(peripheral: Peripheral): Promise<unknown>;
  stopDiscovery?(): Promise<void>;
  /** Gives whether the device got it. */
  sendCommand?(peripheral: Peripheral, command: ScannerCommand): Promise<boolean>;
  requestBattery?(peripheral: Peripheral): Promise<void>;
  balance?(peripheral: Peripheral): Promise<void>;
  charge?: (peripheral: Peripheral, amount: number, ref: string) => Promise<Transaction>;
}

/** By the type of the device. */
export function deviceDrivers(plugin: NOXPeripheralsPlugin): ReadonlyMap<string, DeviceDriver> {
  return new Map([
    [PeripheralType.PT_SCANNER_NETUM, scannerDriver(plugin)],
    [PeripheralType.PT_PAYMENT_SIX, terminalDriver(plugin)],
  ]);
}

function scannerDriver(plugin: NOXPeripheralsPlugin): DeviceDriver {
  const type = ScannerType.NETUM;
  // The key from the last connection goes before the configured address; a connectedMac of null or
  // '' falls back to mac.
  const idOf = ({ connectedMac, mac }: Peripheral) => ({ type, mac: connectedMac || mac });
  return {
    // Without a picked device, deviceMac is absent from the options.
    connect: (peripheral, device) =>
      plugin.tryConnectScanner({
        ...idOf(peripheral),
        lookupName: peripheral.lookupName,
        ...(device && { deviceMac: device.mac }),
      }),
    disconnect: (peripheral) => plugin.tryDisconnectScanner(idOf(peripheral)),
    stopDiscovery: () => plugin.stopScannerDiscoveryIfNecessary({ type }),
    sendCommand: async (peripheral, command) =>
      (await plugin.trySendScannerCommand({ ...idOf(peripheral), command })).success,
  };
}

function terminalDriver(plugin: NOXPeripheralsPlugin): DeviceDriver {
  // Terminals are told apart by softwareId, not by a Bluetooth address.
  const idOf = ({ softwareId }: Peripheral) => ({ type: TerminalType.SIX, id: softwareId });
  return {
    // A picked device is ignored here: only the software id and the lookup name find a terminal.
    connect: (peripheral) =>
      plugin.tryConnectTerminal({ ...idOf(peripheral), lookupName: peripheral.lookupName }),
    disconnect: (peripheral) => plugin.tryDisconnectTerminal(idOf(peripheral)),
    requestBattery: (peripheral) => plugin.getBatteryState(idOf(peripheral)),
    balance: (peripheral) => plugin.doBalance(idOf(peripheral)),
    charge: (peripheral, amount, ref) => plugin.doTransaction({ ...idOf(peripheral), amount, ref }),
  };
}
