import type { BehaviorSubject } from 'rxjs';
import type {
  BluetoothDevice,
  BluetoothState,
  ConnectResult,
  ScannerCommand,
  Transaction,
} from '../../../../plugins/nox-peripherals/src/definitions';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { Peripheral, PeripheralType } from '../../_model/peripheral';
import type { Servicejob } from '../../_model/servicejob';

/** The barcode scanners and payment terminals that the back end has assigned to the user. */
export abstract class PeripheralsService {
  abstract readonly bluetooth$: BehaviorSubject<BluetoothState>;
  /** Each change of a status or battery level gives the device a new object: look it up again by its id. */
  abstract readonly peripherals$: BehaviorSubject<Peripheral[]>;
  /** What the latest search has found nearby. */
  abstract readonly bluetoothDevices$: BehaviorSubject<BluetoothDevice[]>;

  /** The first that is connected. */
  abstract getAvailablePeripheralForType(type: PeripheralType): Peripheral | undefined;
  abstract getAllPeripheralForType(type: PeripheralType): Peripheral[];
  abstract getPeripheralForId(id: KEZObjectId | undefined): Peripheral | undefined;
  /** @param mac the key under which the device was connected */
  abstract getPeripheralForMac(mac: string): Peripheral | undefined;

  /** Tells the user of a failure. */
  abstract tryStartBluetooth(): Promise<void>;
  /** Rejects with the failure of the device. */
  abstract requestBluetoothPermissions(): Promise<void>;

  /**
   * Leads the user through the pairing of a device that was never connected; also of one without a key that does not answer,
   * if the page is still open by then. Does not wait for its end.
   */
  abstract tryConnectPeripheral(peripheral: Peripheral): Promise<ConnectResult | undefined>;
  /**
   * Tells the user of a failure and does not reject.
   * @param device that the user picked from those found nearby
   * @param inBackground nobody is there to pick one
   */
  abstract connectPeripheral(
    peripheral: Peripheral,
    device?: BluetoothDevice,
    inBackground?: boolean,
  ): Promise<ConnectResult>;
  /** @param forgetDevice the next connection begins with the pairing */
  abstract tryDisconnectPeripheral(peripheral: Peripheral, forgetDevice?: boolean): Promise<void>;
  abstract stopScanIfNecessary(peripheral: Peripheral): Promise<void>;

  /** Gives whether the scanner got it. Tells the user of a failure. */
  abstract trySendScannerCommand(peripheral: Peripheral, command: ScannerCommand): Promise<boolean>;
  /** Asks for the battery level, which comes with the list. */
  abstract fetchPeripheralHardwareInfo(peripheral: Peripheral): void;

  /**
   * Lets a payment terminal balance its day, without `peripheral` the connected one. Gives false when it failed, which
   * the user has then been told; true also without a terminal.
   */
  abstract doBalance(peripheral?: Peripheral): Promise<boolean>;
  /**
   * Takes a payment by card. Gives null when nothing was paid, which the user has then been told. Whatever goes wrong after
   * the terminal has approved it, a payment is never given as null: it would be taken twice. Its amount is what was paid,
   * which may be less than `amount`.
   * @param job gets the payment and its receipts
   */
  abstract doTransaction(
    peripheral: Peripheral,
    paymentRef: string,
    amount: number,
    job?: Servicejob,
  ): Promise<Transaction | null>;
}
