/*
 * Checks how app parameters become the settings of the photo page: which series buttons there are,
 * whether the gallery is shown, and which image sources go with a button.
 */
import { AppParameter } from '../../_model/app-parameter';
import { ImageSource, toImageSource } from '../../_services/image/image-source';
import { readPhotoDocuSettings } from './photo-docu-settings';

const { Camera: CAMERA, DocumentScanner: SCANNER } = ImageSource;
const COUNT = 'photodoc.numberofphotos.button';
/**
 * An undefined record is passed on as undefined, not as an empty AppParameter, because the two
 * give different settings.
 */
const read = (record: object | undefined) =>
  readPhotoDocuSettings(record && new AppParameter(record), (list) => list?.split(',').map(toImageSource));

// The last two columns are showGallery and the amounts of the series. The number 999 brings the
// gallery back and makes no series, while the text '999' is an ordinary count.
it.each<[string, object | undefined, boolean, number[]]>([
  ['no parameters', undefined, true, [1, 3, 5]],
  ['none about photos', {}, true, []],
  ['one count', { [`${COUNT}2`]: 3 }, true, [3]],
  ['counts as text, and none', { [`${COUNT}1`]: '2', [`${COUNT}2`]: 0, [`${COUNT}3`]: 'many' }, true, [2]],
  ['no gallery', { 'photodoc.gallery.show': 'false', [`${COUNT}1`]: 1 }, false, [1]],
  ['the gallery as a count', { 'photodoc.gallery.show': false, [`${COUNT}1`]: 999 }, true, []],
  ['a high count as text', { 'photodoc.gallery.show': false, [`${COUNT}1`]: '999' }, false, [999]],
])('with %s', (_, record, showGallery, amounts) => {
  const settings = read(record);
  expect([settings.showGallery, settings.series.map(({ amount }) => amount)]).toEqual([showGallery, amounts]);
});

// Button 1 has no count, so the first series belongs to button 2. This fails if sources are
// assigned by position in the result. A null source falls back to the camera.
it('gives each button the sources of its own number', () => {
  const settings = read({
    [`${COUNT}2`]: 3,
    [`${COUNT}3`]: 5,
    'photodoc.source.button2': 'CAMERA,DOCUMENTSCANNER',
    'photodoc.source.button3': null,
  });
  expect(settings.series.map(({ sources }) => sources)).toEqual([[CAMERA, SCANNER], [CAMERA]]);
  expect(settings.sourceFab).toEqual([CAMERA, SCANNER]);
});
