import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { NOXPeripherals, type NOXPeripheralsPlugin } from '../../../../plugins/nox-peripherals/src';

/** How the device reaches barcode scanners and payment terminals. */
@Injectable({
  providedIn: 'root',
  useFactory: () => new BluetoothDevices(NOXPeripherals, Capacitor.getPlatform() === 'ios'),
})
export class BluetoothDevices {
  constructor(
    readonly plugin: NOXPeripheralsPlugin,
    /** Then scanners use Bluetooth LE, and the first question for the state asks the user for the permission. */
    readonly isIOS: boolean,
  ) {}
}
