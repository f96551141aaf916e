import { importProvidersFrom } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Directory, Filesystem } from '@capacitor/filesystem';
import type { ActionSheetButton, ActionSheetOptions } from '@ionic/angular';
import 'fake-indexeddb/auto';
import { BehaviorSubject } from 'rxjs';
import { MemoryPreferencesStore } from '../../../testing/memory-preferences-store';
import { DatabaseFiles, MemorySQLiteService } from '../../../testing/memory-sqlite';
import { ShownAlerts } from '../../../testing/shown-alerts';
import { SilentLogger } from '../../../testing/silent-logger';
import { provideTestTexts } from '../../../testing/texts';
import { AppParameter } from '../../_model/app-parameter';
import { fileReference } from '../../_model/file-reference';
import type { KEZImage } from '../../_model/kez-image';
import { Camera, type PickOptions } from '../../_platform/camera/camera';
import { type DocumentScan, DocumentScanner } from '../../_platform/document-scanner/document-scanner';
import { PhotoEditor } from '../../_platform/photo-editor/photo-editor';
import { PreferencesStore } from '../../_platform/preferences-store/preferences-store';
import { SQLiteService } from '../../_platform/sqlite/sqlite.service';
import { ActionSheetPresenter } from '../action-sheet/action-sheet-presenter';
import { AlertPresenter } from '../alert/alert-presenter';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { FileManagerService } from '../file-manager/file-manager.service';
import { LoadingPresenter } from '../loading/loading-presenter';
import { LoggingService } from '../logging/logging.service';
import { PersistenceModule } from '../persistence/persistence.module';
import { ImageErrorHandler } from './image-error-handler';
import { ImageServiceError } from './image-service-error';
import { ImageSource } from './image-source';
import { ImageService } from './image.service';

const CANCELLED = 'User cancelled photos app';
const { Camera: CAMERA, CameraRoll: GALLERY, DocumentScanner: SCANNER } = ImageSource;

class TestCamera extends Camera {
  isTapNeeded = false;
  /** What the next photo ends with, in place of a picture. */
  failure?: string;
  exif: Record<string, unknown> = { Make: 'Test' };
  restored: KEZImage | undefined;
  pickedCount = 1;
  lastOptions?: PickOptions;

  takePhoto = () => this.photo('camera');
  pickPhoto = () => this.photo('gallery');
  pickPhotos = async (options: PickOptions) => {
    this.lastOptions = options;
    return Promise.all(Array.from({ length: this.pickedCount }, (_, index) => this.photo(`picked${index}`)));
  };
  takeRestoredPhoto = async () => this.restored;

  async photo(content: string): Promise<KEZImage> {
    if (this.failure) throw new Error(this.failure);
    const path = `${content}.jpg`;
    await Filesystem.writeFile({ path, directory: Directory.Cache, data: btoa(content) });
    return { filePath: `/CACHE/${path}`, exif: this.exif };
  }
}

/** Taps the button with this text, or none. */
class TestSheets extends ActionSheetPresenter {
  tapped?: string;
  shown: string[] = [];

  override async present({ buttons }: ActionSheetOptions): Promise<string | undefined> {
    const all = buttons as ActionSheetButton[];
    this.shown = all.map(({ text }) => text ?? '');
    const button = all.find(({ text }) => text === this.tapped);
    await button?.handler?.();
    return button?.role;
  }
}

/** A phone, or the one that remains after the app was killed. */
function start(storage = { preferences: new MemoryPreferencesStore(), files: new DatabaseFiles() }) {
  vi.spyOn(console, 'log').mockReturnValue();
  TestBed.resetTestingModule();
  const camera = new TestCamera();
  const sheets = new TestSheets();
  const alerts = new ShownAlerts();
  const scanner = { isAvailable: true, scanPage: async (): Promise<DocumentScan> => ({ isCancelled: true }) };
  const editor = { startPhotoEdit: vi.fn(async (): Promise<{ editImagePath?: string }> => ({})) };
  const appParameters$ = new BehaviorSubject<AppParameter | undefined>(undefined);
  const indicator = { shown: 0, present: async () => {}, dismiss: async () => void indicator.shown-- };
  TestBed.configureTestingModule({
    providers: [
      provideTestTexts(),
      { provide: LoggingService, useValue: new SilentLogger() },
      importProvidersFrom(PersistenceModule),
      { provide: SQLiteService, useValue: new MemorySQLiteService(storage.files) },
      { provide: PreferencesStore, useValue: storage.preferences },
      { provide: Camera, useValue: camera },
      { provide: DocumentScanner, useValue: scanner },
      { provide: PhotoEditor, useValue: new PhotoEditor(editor) },
      { provide: ActionSheetPresenter, useValue: sheets },
      { provide: AlertPresenter, useValue: alerts },
      { provide: AppParameterService, useValue: { appParameters$ } },
      {
        provide: LoadingPresenter,
        useValue: {
          create: async () => {
            indicator.shown++;
            return indicator;
          },
        },
      },
    ],
  });
  const images = TestBed.inject(ImageService);
  const set = (parameters: object) => appParameters$.next(new AppParameter(parameters));
  return { images, camera, sheets, alerts, scanner, editor, indicator, set, storage };
}

async function contentOf(image: KEZImage | undefined): Promise<string> {
  return atob(
    await TestBed.inject(FileManagerService).readFileFromPersistentDataDirectory(image?.filePath ?? ''),
  );
}

describe('the question for the source', () => {
  it.each([
    { name: 'is left out for a single one', sources: [CAMERA], buttons: [] },
    { name: 'has a button for each', sources: [CAMERA, CAMERA], buttons: ['Kamera', 'Kamera', 'Abbrechen'] },
    {
      name: 'offers all by default',
      sources: undefined,
      buttons: ['Kamera', 'Galerie', 'Scanner', 'Abbrechen'],
    },
    {
      name: 'offers the camera for a scanner that a browser does not have',
      sources: [SCANNER],
      isBrowser: true,
      buttons: ['Kamera', 'Abbrechen'],
    },
    {
      name: 'gives a browser the tap that it needs',
      sources: [CAMERA],
      isTapNeeded: true,
      buttons: ['Kamera', 'Abbrechen'],
    },
  ])('$name', async ({ sources, isBrowser = false, isTapNeeded = false, buttons }) => {
    const { images, camera, sheets, scanner } = start();
    scanner.isAvailable = !isBrowser;
    camera.isTapNeeded = isTapNeeded;
    sheets.tapped = 'Kamera';
    expect(await contentOf(await images.getPhotoWithPromt(sources))).toBe('camera');
    expect(sheets.shown).toEqual(buttons);
  });

  it('gives nothing when it is cancelled, and passes on the failure of the chosen source', async () => {
    const { images, camera, sheets } = start();
    sheets.tapped = 'Abbrechen';
    expect(await images.getPhotoWithPromt([CAMERA, GALLERY])).toBeUndefined();
    camera.failure = CANCELLED;
    sheets.tapped = 'Galerie';
    await expect(images.getPhotoWithPromt([CAMERA, GALLERY])).rejects.toThrow(CANCELLED);
  });
});

it.each([
  [{ isCancelled: true }, undefined],
  [{ isCancelled: false }, undefined],
  [{ isCancelled: false, filePath: '/CACHE/page.jpg' }, 'page'],
])('takes the page of the scan %o', async (scan, content) => {
  const { images, camera, scanner } = start();
  await camera.photo('page');
  scanner.scanPage = async () => scan;
  const image = await images.getPhotoByDocumentScanner();
  expect(image && (await contentOf(image))).toBe(content);
});

describe('photos of the gallery', () => {
  it.each([
    [undefined, {}, 15],
    [undefined, { 'photodoc.gallery.selectlimit': '3' }, 3],
    [undefined, { 'photodoc.gallery.selectlimit': 0 }, 0],
    [undefined, { 'photodoc.gallery.selectlimit': null }, 15],
    [0, { 'photodoc.gallery.selectlimit': 3 }, 0],
    [2, { 'photodoc.gallery.selectlimit': 3 }, 2],
  ])('with the limit %o and %o are at most %i', async (limit, parameters, expected) => {
    const { images, camera, alerts, indicator, set } = start();
    set(parameters);
    camera.pickedCount = 17;
    const picked = await images.getPhotosFromGallery(true, limit);
    expect(camera.lastOptions?.limit).toBe(expected);
    expect(picked).toHaveLength(expected || 17);
    expect(await contentOf(picked[1])).toBe('picked1');
    expect(alerts.alerts).toHaveLength(expected ? 1 : 0);
    expect(indicator.shown).toBe(0);
  });

  it.each([
    ['2024:03:01 08:15:00', new Date(2024, 2, 1, 8, 15).getTime()],
    ['yesterday', undefined],
    [undefined, undefined],
  ])('taken at %s have the time %s', async (DateTimeOriginal, expected) => {
    const { images, camera } = start();
    camera.exif = { DateTimeOriginal };
    const [image] = await images.getPhotosFromGallery();
    expect(image).toMatchObject({ timeStampTaken: expected, exif: camera.exif });
  });

  it.each([
    ['Error loading image', 2, 'Konnte Fotos nicht aus der Galerie laden.'],
    ['Unable to convert image to jpeg', 3, 'Bilddateien können nicht konvertiert werden.'],
    ['Out of memory', 999, 'Unbekannter Fehler beim Bearbeiten der Fotos.'],
    [CANCELLED, 1, undefined],
    ['No images picked', 4, undefined],
  ])('that fail with "%s" have the code %i', async (message, code, text) => {
    const { images, camera, indicator } = start();
    camera.failure = message;
    const error: unknown = await images.getPhotosFromGallery().catch((failure: unknown) => failure);
    expect(error).toBeInstanceOf(ImageServiceError);
    expect(error).toMatchObject({ message, errorMessage: message, code });
    expect(indicator.shown).toBe(0);

    const result = await new ImageErrorHandler().handleError(error);
    const { TranslateService } = await import('@ngx-translate/core');
    const shown =
      result?.alert && (TestBed.inject(TranslateService).instant(result.alert.subtitle) as string);
    expect(shown?.slice(0, text?.length)).toBe(text);
  });
});

describe('editing', () => {
  it.each([
    {
      name: 'gives the edited photo, as a file that requests send',
      answer: async () => {
        const path = 'datafiles/edited.jpg';
        await Filesystem.writeFile({ path, directory: Directory.Data, data: btoa('edited') });
        return { editImagePath: path };
      },
      isEdited: true,
    },
    { name: 'keeps the photo that was not edited', answer: async () => ({}) },
    { name: 'is no reason to fail', answer: () => Promise.reject(new Error('crashed')) },
    {
      name: 'says which app is missing',
      answer: () => Promise.reject(new Error('Photos app not installed')),
      alert: 'Google Fotos nicht installiert!',
    },
  ])('$name', async ({ answer, isEdited = false, alert }) => {
    const { images, alerts, editor, indicator } = start();
    const countFiles = async () =>
      (await Filesystem.readdir({ path: 'datafiles', directory: Directory.Data })).files.length;
    await images.getPhotoFromCamera();
    const before = await countFiles();
    editor.startPhotoEdit.mockImplementation(() => {
      expect(indicator.shown).toBe(0);
      return answer();
    });
    for (const image of [
      await images.getPhotoFromCamera(true),
      ...(await images.getPhotosFromGallery(true)),
    ]) {
      expect(await contentOf(image)).toMatch(isEdited ? /edited/ : /camera|picked0/);
      expect(fileReference(images.getFormValueFromKEZImage(image) ?? '')).toBeDefined();
    }
    expect(await countFiles()).toBe(before + 2);
    expect(editor.startPhotoEdit).toHaveBeenCalledTimes(2);
    expect(alerts.alerts.map(({ header }) => header)).toEqual(alert ? [alert, alert] : []);
  });

  it('needs the leave of the caller and of the server, and a single photo', async () => {
    const { images, camera, editor, set } = start();
    await images.getPhotoFromCamera();
    camera.pickedCount = 3;
    await images.getPhotosFromGallery(true);
    set({ 'kezmc.service.imageservice.allow-editing': false });
    await images.getPhotoFromCameraRoll(true);
    expect(editor.startPhotoEdit).not.toHaveBeenCalled();
  });
});

describe('a photo during which the phone closed the app', () => {
  async function interruptBehind(place: 'camera' | 'editor'): Promise<ReturnType<typeof start>> {
    const before = start();
    if (place === 'camera') {
      const after = start(before.storage);
      after.camera.restored = await after.camera.photo('interrupted');
      return after;
    }
    before.camera.takePhoto = () => before.camera.photo('interrupted');
    await new Promise<void>((resolve) => {
      before.editor.startPhotoEdit.mockImplementation(() => {
        resolve();
        return new Promise<never>(() => {});
      });
      void before.images.getPhotoFromCamera(true);
    });
    return start(before.storage);
  }

  it.each([
    ['camera', 'Verwenden', 'interrupted'],
    ['editor', 'Verwenden', 'interrupted'],
    ['editor', 'Neues Foto', 'camera'],
  ] as const)('behind the %s is offered with the next one: %s', async (place, choice, content) => {
    const { images, camera, alerts } = await interruptBehind(place);
    const image = images.getPhotoFromCamera();
    await vi.waitFor(() => expect(alerts.last.header).toBe('Foto vorhanden'));
    await alerts.tap(choice);
    expect(await contentOf(await image)).toBe(content);

    camera.restored = undefined;
    expect(await contentOf(await images.getPhotoFromCamera())).toBe('camera');
    expect(alerts.alerts).toHaveLength(1);
  });

  it('is not lost to a scan', async () => {
    const { images, scanner, alerts } = await interruptBehind('editor');
    scanner.scanPage = () => Promise.reject(new Error('must not scan'));
    const image = images.getPhotoByDocumentScanner();
    await vi.waitFor(() => expect(alerts.alerts).toHaveLength(1));
    await alerts.tap('Verwenden');
    expect(await contentOf(await image)).toBe('interrupted');
  });

  it('is forgotten when a reset has deleted it', async () => {
    const { images, alerts } = await interruptBehind('editor');
    await TestBed.inject(FileManagerService).reset();
    expect(await contentOf(await images.getPhotoFromCamera())).toBe('camera');
    expect(alerts.alerts).toEqual([]);
  });
});

describe('the value of an image', () => {
  it.each([
    [{ filePath: 'datafiles/a.jpg', base64String: 'YQ==' }, '#binaryFile:datafiles/a.jpg'],
    [{ base64String: 'YQ==' }, '#base64:YQ=='],
    [{}, undefined],
    [undefined, undefined],
  ])('%o in a form is %s', (image, expected) => {
    expect(start().images.getFormValueFromKEZImage(image)).toBe(expected);
  });

  it('can be shown', async () => {
    const { images } = start();
    const photo = images.getFormValueFromKEZImage(await images.getPhotoFromCamera());
    expect(JSON.stringify(await images.getDisplayableSrcFromFormValue(photo))).toContain(btoa('camera'));
    expect(await images.getDisplayableSrcFromFormValue('#base64:YQ==')).toBe('data:image/jpg;base64,YQ==');
    expect(await images.getDisplayableSrcFromFormValue('YQ==')).toBeUndefined();
  });
});

it.each([
  [undefined, undefined],
  ['', [CAMERA]],
  ['CAMERA,DOCUMENTSCANNER', [CAMERA, SCANNER]],
  ['CAMERAROLL, DOCUMENTSCANNER', [GALLERY, CAMERA]],
])('reads the sources "%s"', (list, expected) => {
  expect(start().images.getImageSources(list)).toEqual(expected);
});
