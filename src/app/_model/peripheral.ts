import { ConnectionStatus } from '../../../plugins/nox-peripherals/src/definitions';
import { convertStringBool } from '../_util/functions/convert-string-bool';
import { toText } from '../_util/functions/values';
import { member, readOnly, withDatabagProperties } from './databag-properties';
import type { Databag } from './kez-object';
import { objectId, RecordIdentity } from './kez-record';
import type { LabelFormatSettings } from './label-format-settings';

export enum PeripheralType {
  PT_SCANNER_NETUM = 'PT_SCANNER_NETUM',
  PT_PAYMENT_SIX = 'PT_PAYMENT_SIX',
}

interface PeripheralDto extends RecordIdentity {
  connectedmac?: string | null;
}

const LABELS: LabelFormatSettings = {
  primary: { value: '{0}', databagKeys: ['label'] },
  secondary: { value: '{0}', databagKeys: ['description'] },
};

const ICONS: Readonly<Record<string, string>> = {
  [PeripheralType.PT_SCANNER_NETUM]: 'barcode',
  [PeripheralType.PT_PAYMENT_SIX]: 'card',
};

const STATUS_COLORS: Readonly<Record<ConnectionStatus, string>> = {
  [ConnectionStatus.NOT_CONNECTED]: 'danger',
  [ConnectionStatus.NOT_AVAILABLE]: 'warning',
  [ConnectionStatus.CONNECTING]: 'warning',
  [ConnectionStatus.CONNECTED]: 'success',
};

const textOrNull = (stored: unknown) => toText(stored) || null;

/** A Bluetooth device that the back end has assigned to the user. */
export class Peripheral extends withDatabagProperties({
  name: readOnly(member('name', toText)),
  description: readOnly(member('description', toText)),
  /** Also one that this app does not know. */
  type: readOnly(member('type', (stored) => toText(stored) as PeripheralType)),
  mac: readOnly(member('mac', textOrNull)),
  /** The terminal id (TID) of a payment terminal. */
  softwareId: readOnly(member('softwareid', toText)),
  /** The name to look for when the device is connected. */
  lookupName: readOnly(member('lookupname', textOrNull)),
  /** A payment terminal that takes no real money. */
  isTestDevice: readOnly(member('istestdevice', (stored) => convertStringBool(stored))),
}) {
  /**
   * The key under which the device was last connected. Null: never paired. Empty: the last attempt failed; the app tries
   * again until it is started anew, when the device counts as never paired.
   */
  connectedMac: string | null;
  connectionStatus = ConnectionStatus.NOT_CONNECTED;
  /** In percent. */
  battery: number | undefined;

  private constructor(dto: PeripheralDto, labelFormatSettings: LabelFormatSettings | undefined) {
    super(objectId(dto, 'kez/Peripheral'), dto.label, labelFormatSettings ?? LABELS);
    this.connectedMac = dto.connectedmac || null;
  }

  static fromDto(
    dto: PeripheralDto,
    databag?: Databag,
    labelFormatSettings?: LabelFormatSettings,
  ): Peripheral {
    return new Peripheral(dto, labelFormatSettings).withDatabag(databag ?? { ...dto });
  }

  get icon(): string {
    return ICONS[this.type] ?? 'warning';
  }

  get iconLibrary(): string {
    return 'ionicons';
  }

  get connectionStatusColor(): string {
    return STATUS_COLORS[this.connectionStatus];
  }

  get batteryColor(): string {
    if (this.battery === undefined) return 'dark';
    if (this.battery < 10) return 'danger';
    return this.battery < 25 ? 'warning' : 'success';
  }
}
