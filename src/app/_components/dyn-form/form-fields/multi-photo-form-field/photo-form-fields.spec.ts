import type { ActionSheetButton, ActionSheetOptions } from '@ionic/angular';
import { TestForm } from '../../../../../testing/form-fields';
import { ShownAlerts } from '../../../../../testing/shown-alerts';
import type { KEZImage } from '../../../../_model/kez-image';
import { ActionSheetPresenter } from '../../../../_services/action-sheet/action-sheet-presenter';
import { AlertPresenter } from '../../../../_services/alert/alert-presenter';
import { FormFiles } from '../../../../_services/dyn-forms/form-files';
import { ImageService } from '../../../../_services/image/image.service';
import { PhotoFormField } from '../photo-form-field/photo-form-field';
import { MultiPhotoFormField } from './multi-photo-form-field';

const photo = (number: number): KEZImage => ({ filePath: `datafiles/dataFile_170000000000${number}_a.jpg` });
/**
 * The form value of the same photo: photo 2 gives
 * "#binaryFile:datafiles/dataFile_1700000000002_a.jpg". The field cuts the prefix off again before
 * it asks for the file to be deleted.
 */
const value = (number: number) => `#binaryFile:${photo(number).filePath}`;

let alerts: ShownAlerts;
let sheets: ActionSheetOptions[];
/** What the user taps in the sheet of sources. */
let choice: string;
let deleted: string[];
const images = {
  getPhotoWithPromt: vi.fn<ImageService['getPhotoWithPromt']>(),
  getPhotoFromCamera: vi.fn<ImageService['getPhotoFromCamera']>(),
  getPhotoByDocumentScanner: vi.fn<ImageService['getPhotoByDocumentScanner']>(),
  getPhotosFromGallery: vi.fn<ImageService['getPhotosFromGallery']>(),
  getDisplayableSrcFromFormValue: vi.fn<ImageService['getDisplayableSrcFromFormValue']>(),
  // An image without a path yields undefined, which the multiphoto field filters out instead of
  // storing.
  getFormValueFromKEZImage: (image: KEZImage | undefined) =>
    image?.filePath ? `#binaryFile:${image.filePath}` : undefined,
};

beforeEach(() => {
  alerts = new ShownAlerts();
  sheets = [];
  deleted = [];
  // The conversion to a form value is a plain function without mockReset, so it is skipped.
  // Resetting the others drops results queued with the "Once" calls that a test did not use up.
  for (const mock of Object.values(images)) if ('mockReset' in mock) mock.mockReset();
  // Has to follow the reset, which would otherwise remove this result again.
  images.getDisplayableSrcFromFormValue.mockResolvedValue('data:image/jpg;base64,AA==');
});

function open(field: string, stored?: Record<string, unknown>) {
  const present = async (options: ActionSheetOptions) => {
    sheets.push(options);
    const buttons = options.buttons as ActionSheetButton[];
    // Stands for the tap on a button. A choice that no button carries starts nothing, and the
    // handler is not awaited.
    void buttons.find(({ text }) => text === choice)?.handler?.();
    return undefined;
  };
  // push returns the new length, which is at least 1, so the deletion is recorded and also
  // reported as done.
  const deleteUnused = async (path: string) => deleted.push(path) > 0;
  return TestForm.open(`<field name="pics" required="true" ${field}/>`, {
    stored,
    providers: [
      { provide: ImageService, useValue: images },
      { provide: ActionSheetPresenter, useValue: { present } },
      { provide: AlertPresenter, useValue: alerts },
      { provide: FormFiles, useValue: { deleteUnused } },
    ],
  });
}

// Each row holds the attribute, then the sources expected of the photo field and of the multiphoto
// field. Without an attribute their defaults differ. An unknown name such as "fax", or one with a
// blank before it, is expected to turn into CAMERA, even if that repeats it.
it.each([
  ['', ['CAMERA', 'CAMERAROLL', 'DOCUMENTSCANNER'], ['CAMERA', 'DOCUMENTSCANNER']],
  ['CAMERAROLL,fax', ['CAMERAROLL', 'CAMERA'], ['CAMERAROLL', 'CAMERA']],
  ['CAMERA, CAMERAROLL', ['CAMERA', 'CAMERA'], ['CAMERA', 'CAMERA']],
])('offers for the sources "%s"', async (sources, single, several) => {
  const one = await open(`type="photo" imageSources="${sources}"`);
  expect(one.field('pics', PhotoFormField).sources).toEqual(single);
  const many = await open(`type="multiphoto" imageSources="${sources}"`);
  expect(many.field('pics', MultiPhotoFormField).sources).toEqual(several);
});

it('takes a photo, shows it and lets it be deleted', async () => {
  const form = await open('type="photo" imageSources="CAMERA" allowEdit="true"');
  const { element } = await form.show('pics');
  // The first click uses up this rejection, so the second click gets the photo that is queued
  // after it.
  images.getPhotoWithPromt.mockRejectedValueOnce(new Error('User cancelled photos app'));
  element.querySelector('button')?.click();
  await vi.waitFor(() => expect(alerts.last.subHeader).toBe('Das Bild konnte nicht erstellt werden.'));
  images.getPhotoWithPromt.mockResolvedValueOnce(photo(1));
  element.querySelector('button')?.click();
  await vi.waitFor(() => expect(element.querySelector('img')).not.toBeNull());
  expect(images.getPhotoWithPromt).toHaveBeenLastCalledWith(['CAMERA'], true);
  expect(form.values['pics']).toBe(value(1));
  element.querySelector('ion-button')?.dispatchEvent(new Event('click'));
  await vi.waitFor(() => alerts.tap('Ok'));
  await vi.waitFor(() => expect(element.querySelector('button')).not.toBeNull());
  expect(form.values['pics']).toBeUndefined();
});

it('offers the camera again when the file of a photo is gone, and tells nobody', async () => {
  images.getDisplayableSrcFromFormValue.mockRejectedValue(new Error('gone'));
  const form = await open('type="photo"', { pics: value(1) });
  const { element } = await form.show('pics');
  await vi.waitFor(() => expect(element.querySelector('button')).not.toBeNull());
  // The value stays in the form although its file cannot be shown.
  expect([alerts.alerts.length, form.values['pics']]).toEqual([0, value(1)]);
  const summary = await form.show('pics', { isPreview: true });
  await vi.waitFor(() => expect(summary.element.textContent.trim()).toBe(''));
});

it('collects photos up to the limit, in their order', async () => {
  const stored = { pics: [value(1), value(2)] };
  const form = await open('type="multiphoto" maxImages="5" imageSources="CAMERAROLL"', stored);
  const { element } = await form.show('pics');
  // The empty image has no path and is dropped, so four results add three photos to the two stored
  // ones.
  images.getPhotosFromGallery.mockResolvedValueOnce([photo(3), {}, photo(4), photo(5)]);
  element.querySelector('button')?.click();
  await vi.waitFor(() => expect(element.querySelectorAll('img')).toHaveLength(5));
  // The gallery is asked for no more than the room left: 5 allowed minus 2 stored is 3.
  expect(images.getPhotosFromGallery).toHaveBeenCalledWith(false, 3);
  expect(element.querySelector('button')).toBeNull();
  expect(form.values['pics']).toEqual([1, 2, 3, 4, 5].map(value));
});

it('deletes the file of a photo only when the form is stored without it', async () => {
  const form = await open('type="multiphoto"', { pics: [1, 2, 3].map(value) });
  const { element } = await form.show('pics');
  await vi.waitFor(() => expect(element.querySelectorAll('ion-button')).toHaveLength(3));
  element.querySelectorAll('ion-button')[1]?.dispatchEvent(new Event('click'));
  await vi.waitFor(() => alerts.tap('Ok'));
  // The value has left the form at once, but the file is still there, because the form as last
  // stored may name it.
  expect([form.values['pics'], deleted]).toEqual([[value(1), value(3)], []]);
  const field = form.field('pics', MultiPhotoFormField);
  await field.saved();
  // The first call has taken the path off the list of removed files, so the second must not delete
  // it again.
  await field.saved();
  expect(deleted).toEqual([photo(2).filePath]);
});

it('asks for the source, and says nothing when the user leaves the camera', async () => {
  const form = await open('type="multiphoto"');
  expect(form.group.valid()).toBe(false);
  const { element } = await form.show('pics');
  choice = 'Kamera';
  images.getPhotoFromCamera.mockRejectedValueOnce(new Error('User cancelled photos app'));
  images.getPhotoFromCamera.mockResolvedValueOnce(photo(1));
  element.querySelector('button')?.click();
  await vi.waitFor(() => expect(sheets).toHaveLength(1));
  const texts = sheets[0]?.buttons.map((button) => (typeof button === 'string' ? button : button.text));
  expect(texts).toEqual(['Kamera', 'Dokumentenscanner', 'Abbrechen']);
  // The photo arrives after the click has returned, so the check in the same try fails and a later
  // try passes.
  await vi.waitFor(() => {
    element.querySelector('button')?.click();
    expect(form.values['pics']).toEqual([value(1)]);
  });
  expect([alerts.alerts.length, form.group.valid()]).toEqual([0, true]);
});
