/** The Bluetooth devices of the user, such as the payment terminal. */
export abstract class PeripheralsService {
  /**
   * Lets a connected payment terminal balance its day. Gives false when it failed, which the user has then been told;
   * true also without a terminal.
   */
  abstract doBalance(): Promise<boolean>;
  /** Rejects with the failure of the device. */
  abstract requestBluetoothPermissions(): Promise<void>;
}
