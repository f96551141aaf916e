import type { KEZObjectId } from '../../../_model/kez-object-id';
import type { Pin } from '../../../_model/pin';
import type { RemoteAction } from '../../../_model/remote-action';
import { fromJson } from '../../../_util/functions/from-json';
import { isDict, toText } from '../../../_util/functions/values';
import type { ExtFilesService } from '../../ext-files/ext-files.service';
import type { RemoteActionBuilderContext } from '../remote-action-builder-context';
import { ServiceRemoteActionBuilder } from '../service-remote-action-builder';

const ENDPOINT = 'pincreate';

/** Tells the server of a pin that was set on this device. */
export class PinCreateRemoteActionBuilder extends ServiceRemoteActionBuilder {
  constructor(context: RemoteActionBuilderContext, pin: Pin, extFiles: ExtFilesService) {
    const plan = extFiles.getExtFileById({ kezId: pin.extFileId, objRef: 'kez/ExtFile' });
    // The record that the pin was made from comes last.
    const { databag, ...members } = pin;
    super(context, {
      endpoint: ENDPOINT,
      data: { pin: JSON.stringify({ ...members, databag }) },
      cachable: true,
      fifo: true,
      shortLabel: 'PAGE.DAYPROTOCOL.RA.SHORT',
      shortLabelTranslate: true,
      longLabel: `${pin.name} - ${plan?.label ?? 'unknown'}`,
      longLabelTranslate: false,
    });
  }
}

/** The pin of which the action tells; nothing for other actions. */
export function createdPinId({ endpoint, data }: RemoteAction): KEZObjectId | undefined {
  const pin = endpoint === ENDPOINT ? fromJson(toText(data?.['pin'])) : undefined;
  return isDict(pin) ? (pin['id'] as KEZObjectId) : undefined;
}
