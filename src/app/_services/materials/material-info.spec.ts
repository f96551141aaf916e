import { BehaviorSubject } from 'rxjs';
import { SilentLogger } from '../../../testing/silent-logger';
import { AppParameter } from '../../_model/app-parameter';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { Material } from '../../_model/material';
import type { KEZAction } from '../../_model/kez-action';
import type { AppParameterService } from '../app-parameter/app-parameter.service';
import { MaterialInfoService } from './material-info.service';
import type { MaterialsService } from './materials.service';

const PLAIN = Material.fromDto({ id: 1, label: 'Pump' });
const TOLD = Material.fromDto({
  id: 2,
  label: 'Valve',
  additionalinfotexthtml: '<b>x</b>',
  articleimages: '7,8',
} as object);
/**
 * Ignores the name it is asked for, as the service reads nothing but "matid".
 */
const row = (matid: unknown) => ({ valueAt: () => matid });

function create(photos: boolean) {
  const actions: KEZAction[] = [];
  const prefix = 'kezmc.formcontrols.matinfo.photodoc';
  const parameters = new AppParameter({ [`${prefix}.show`]: photos, [`${prefix}.allowcreate`]: photos });
  const info = new MaterialInfoService(
    new SilentLogger(),
    {
      // Compares strictly, so the row with '2' finds its article only if the service has made a
      // number of it.
      getMaterialById: (id?: KEZObjectId) => [PLAIN, TOLD].find(({ id: { kezId } }) => kezId === id?.kezId),
    } as MaterialsService,
    { appParameters$: new BehaviorSubject<AppParameter | undefined>(parameters) } as AppParameterService,
    { executeAction: async (action) => void actions.push(action) },
  );
  return { info, actions };
}

// The pair in the second column is the answer of `matHasInfoHTML` with photos on, then off.
// Article 9 is unknown and still gives true with photos on.
it.each([
  [undefined, [false, false], '', []],
  [9, [true, false], '', []],
  [1, [true, false], 'none', []],
  ['2', [true, true], '<b>x</b>', ['7', '8']],
])('tells of the article %s', (matid, offered, text, images) => {
  const [withPhotos, without] = [create(true), create(false)];
  expect([withPhotos, without].map(({ info }) => info.matHasInfoHTML(row(matid)))).toEqual(offered);
  expect(without.info.getMatInfoHTML(row(matid), 'none')).toBe(text);
  expect(without.info.getArticleImageLinks(row(matid))).toEqual(images);
});

it('starts the photos of an article that is on the device', async () => {
  const { info, actions } = create(true);
  await info.startMatInfoPhotoDocu(row(9));
  await info.startMatInfoPhotoDocu(row(1));
  // The list has to match in length, too, so the single action shows that the unknown article 9
  // started nothing.
  expect(actions).toMatchObject([{ target: 'photodocu', params: { targetRef: 'kez/Material' } }]);
});
