import type { Pin } from '../../../_model/pin';
import type { ExtFilesService } from '../../ext-files/ext-files.service';
import type { RemoteActionBuilderContext } from '../remote-action-builder-context';
import { ServiceRemoteActionBuilder } from '../service-remote-action-builder';

/** Tells the server of a pin that was set on this device. */
export class PinCreateRemoteActionBuilder extends ServiceRemoteActionBuilder {
  constructor(context: RemoteActionBuilderContext, pin: Pin, extFiles: ExtFilesService) {
    const plan = extFiles.getExtFileById({ kezId: pin.extFileId, objRef: 'kez/ExtFile' });
    // The record that the pin was made from comes last.
    const { databag, ...members } = pin;
    super(context, {
      endpoint: 'pincreate',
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
