/*
 * Builds the instructions that lead a user through preparing a device, chosen by the type of the
 * peripheral. Both lists are made from numbered translation keys, so the position of a step and
 * the number in its keys must agree. The scanner's list adds a picture to all but its last step;
 * the terminal's begins as twenty plain steps, of which some are then changed. Each call builds
 * its list anew.
 */
import { Injectable } from '@angular/core';
import { type Peripheral, PeripheralType } from '../../_model/peripheral';
import { BluetoothDevices } from '../../_platform/bluetooth-devices/bluetooth-devices';
import { SystemSettings } from '../../_platform/system-settings/system-settings';
import { LoggingService } from '../logging/logging.service';

const TEXTS = 'SERVICE.PERIPHERALS-CONFIG-FACTORY';

/** One instruction of the pairing. Its texts are translation keys. */
export interface PeripheralConfigStep {
  title: string;
  description: string;
  /** A code that the scanner reads to set itself up. */
  image?: string;
  actionTitle?: string;
  action?: () => Promise<void>;
  /** The user may leave out what follows, up to the last step or to the one at this position. */
  skip?: boolean;
  skipTo?: number;
}

/** Tells how a device is prepared for its first connection. */
@Injectable({ providedIn: 'root' })
export class PeripheralConfigFactoryService {
  constructor(
    private readonly logger: LoggingService,
    private readonly settings: SystemSettings,
    private readonly devices: BluetoothDevices,
  ) {}

  configStepsForPeripheral(peripheral: Peripheral): PeripheralConfigStep[] {
    switch (peripheral.type) {
      case PeripheralType.PT_SCANNER_NETUM:
        return this.scannerSteps();
      case PeripheralType.PT_PAYMENT_SIX:
        return this.terminalSteps(peripheral.isTestDevice);
      default:
        // An unknown type is no error here: it is logged, and the caller has to cope with an empty
        // list.
        this.logger.log('PeripheralConfigFactoryService', 'Unknown Peripheral Type', peripheral.type);
        return [];
    }
  }

  private scannerSteps(): PeripheralConfigStep[] {
    // The order counts: the code at index 0 takes the texts of STEP1, so one put in between shifts
    // the texts of all that follow. The closing step, STEP9, has no code.
    const codes = [
      'netum_reset_1',
      'netum_reset_2',
      'netum_reset_3',
      'netum_reset_4',
      'netum_bt_mode',
      this.devices.isIOS ? 'netum_bt_ble' : 'netum_bt_spp',
      'netum_bt_unpair',
      'netum_provide_code_id',
    ];
    const steps = codes.map((code, index) => ({
      ...textsOf('NETUM', index + 1),
      image: `assets/image/${code}.png`,
    }));
    return [...steps, textsOf('NETUM', codes.length + 1)];
  }

  private terminalSteps(isTestDevice: boolean): PeripheralConfigStep[] {
    const steps: PeripheralConfigStep[] = Array.from({ length: 20 }, (_, index) => textsOf('SIX', index + 1));
    // Steps are counted from 1 as in the translation keys: step 13 is steps[12]. A number beyond
    // the list changes a throwaway object, so nothing happens.
    const change = (step: number, change: Partial<PeripheralConfigStep>) =>
      Object.assign(steps[step - 1] ?? {}, change);
    const openBluetooth = () => this.settings.openBluetooth();

    change(1, this.action(1, openBluetooth));
    change(
      2,
      this.action(2, () => this.settings.openTethering()),
    );
    change(3, { skip: true });
    // Over the reset, which a new terminal does not need.
    change(4, { skip: true, skipTo: 7 });
    change(13, this.action(13, openBluetooth));
    change(14, this.action(14, openBluetooth));
    const server = isTestDevice ? 'TEST-DEVICE' : 'PRODUCTIVE-DEVICE';
    // Only the description is replaced; the title of step 17 is the same for both kinds of device.
    change(17, { description: `${TEXTS}.SIX.CONFIG.STEP17.DESCRIPTION.${server}` });
    return steps;
  }

  private action(step: number, action: () => Promise<void>): Partial<PeripheralConfigStep> {
    // Where the settings are not available, the empty object leaves the step with its texts but
    // without an action.
    return this.settings.isAvailable ? { action, actionTitle: `${TEXTS}.SIX.CONFIG.STEP${step}.ACTION` } : {};
  }
}

function textsOf(device: 'NETUM' | 'SIX', step: number): PeripheralConfigStep {
  const texts = `${TEXTS}.${device}.CONFIG.STEP${step}`;
  return { title: `${texts}.TITLE`, description: `${texts}.DESCRIPTION` };
}
