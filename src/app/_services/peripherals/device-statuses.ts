import type { PeripheralEvents } from '../../../../plugins/nox-peripherals/src/definitions';
import type { Peripheral } from '../../_model/peripheral';

type StatusChange = PeripheralEvents['deviceStatusChanged'];

/** What the devices tell of themselves, by their keys: also what came before the app had learned a key. */
export class DeviceStatuses {
  private readonly statuses = new Map<string, Omit<StatusChange, 'device'>>();

  /** A change tells the status, the battery level or both. */
  change({ device, status, battery }: StatusChange): void {
    const known = this.statuses.get(device);
    this.statuses.set(device, { status: status ?? known?.status, battery: battery ?? known?.battery });
  }

  forget({ connectedMac }: Peripheral): void {
    if (connectedMac) this.statuses.delete(connectedMac);
  }

  /** Gives the same object where nothing is new. */
  applyTo(peripheral: Peripheral): Peripheral {
    const known = peripheral.connectedMac && this.statuses.get(peripheral.connectedMac);
    if (!known) return peripheral;
    const { status = peripheral.connectionStatus, battery = peripheral.battery } = known;
    if (status === peripheral.connectionStatus && battery === peripheral.battery) return peripheral;
    return Object.assign(peripheral.copy(), { connectionStatus: status, battery });
  }
}
