/*
 * Checks the steps that the factory gives for each device type against the texts of four
 * languages. The helper builds a fresh factory and a minimal peripheral, so that only the type,
 * the test flag and the platform vary.
 */
import { SilentLogger } from '../../../testing/silent-logger';
import { TestPeripherals } from '../../../testing/test-peripherals';
import { testTexts } from '../../../testing/texts';
import { Peripheral } from '../../_model/peripheral';
import { BluetoothDevices } from '../../_platform/bluetooth-devices/bluetooth-devices';
import { PhoneSystemSettings } from '../../_platform/system-settings/phone-system-settings';
import { PeripheralConfigFactoryService } from './peripheral-config-factory.service';

describe('the steps of a pairing', () => {
  const stepsOf = (type: string, isTestDevice = false, isIOS = false) =>
    new PeripheralConfigFactoryService(
      new SilentLogger(),
      new PhoneSystemSettings(),
      new BluetoothDevices(new TestPeripherals(), isIOS),
    ).configStepsForPeripheral(Peripheral.fromDto({ id: 1 }, { type, istestdevice: isTestDevice }));

  it.each(['de', 'en', 'fr', 'it'])('have all their texts in "%s"', (language) => {
    const translate = testTexts(language);
    const steps = [
      ...stepsOf('PT_SCANNER_NETUM'),
      ...stepsOf('PT_PAYMENT_SIX'),
      ...stepsOf('PT_PAYMENT_SIX', true),
    ];
    // Nine for the scanner, eight codes and a closing step, and twenty for each kind of terminal.
    // The count also keeps the loop below from passing on an empty list.
    expect(steps).toHaveLength(9 + 20 + 20);
    for (const { title, description, actionTitle = title } of steps)
      for (const key of [title, description, actionTitle]) expect(translate.instant(key), key).toMatch(/\w/);
  });

  it('differ with the device', () => {
    expect(stepsOf('PT_OTHER')).toEqual([]);
    // Index 5 is the sixth code, the one that depends on the platform.
    const sixth = (isIOS: boolean) => stepsOf('PT_SCANNER_NETUM', false, isIOS)[5]?.image;
    expect([sixth(true), sixth(false)]).toEqual([
      'assets/image/netum_bt_ble.png',
      'assets/image/netum_bt_spp.png',
    ]);
  });
});
