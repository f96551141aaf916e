/*
 * Follows the mask definitions through a device's life against a test backend: first start, sync,
 * restart. The names of the visible fields tell which definition is in force.
 */
import { startBackend } from '../../../../tools/backend/backend.ts';
import { DataDevice } from '../../../testing/data-device';
import { DEFAULT_MASK_DEFINITIONS } from '../../_model/default-mask-definitions';
import { APILevel } from '../communication/api-level';
import { MaskDefinitionZivadOervice } from './mask-definition-zivad-oervice';
import { MaskDefinitionModule } from './mask-definition.module';

describe('MaskDefinitionZivadOervice', () => {
  it('shows the built-in fields until the server has sent its own, and keeps those', async () => {
    const backend = await startBackend();
    const device = new DataDevice(backend, [MaskDefinitionModule]);
    // Asks the device for the service at each call, so that after a restart the new instance is
    // read.
    const namesOfFields = async () => {
      const masks = (await device.get(MaskDefinitionZivadOervice)).maskDefinitions$.value;
      return Object.keys(masks?.getFieldMasks('branchdetail', 'kez/Branch') ?? {});
    };
    device.restart();
    expect(await namesOfFields()).toEqual(Object.keys(DEFAULT_MASK_DEFINITIONS['branchdetail'] ?? {}));

    // The reply says contactperson while the masks answer with defaultperson, so the server's name
    // is translated on the way.
    backend.switches.set('maskdefinition', { body: { branchdetail: { contactperson: { visible: true } } } });
    await (await device.get(MaskDefinitionZivadOervice)).sync(APILevel.UNKNOWN);
    expect(await namesOfFields()).toEqual(['defaultperson']);
    // This restart shows that the masks were stored and not just held in memory.
    device.restart();
    expect(await namesOfFields()).toEqual(['defaultperson']);
    await backend.close();
  });
});
