/*
 * Follows a photo through a cell: taken, shown, and removed after a question, as well as the two
 * ways in which none arrives. The image service is a stub that hands out whatever promise the test
 * has put into a shared variable, so that has to be set before the cell is tapped. Alerts and
 * error messages are collected so that the tests can answer or count them.
 */
import { TestBed } from '@angular/core/testing';
import { ShownAlerts } from '../../../../testing/shown-alerts';
import { SilentLogger } from '../../../../testing/silent-logger';
import { provideTestTexts } from '../../../../testing/texts';
import { AlertPresenter } from '../../../_services/alert/alert-presenter';
import { ErrorService } from '../../../_services/error-handler/error.service';
import { Control } from '../../../_services/form-engine/controls/control';
import { ImageService } from '../../../_services/image/image.service';
import { LoggingService } from '../../../_services/logging/logging.service';
import { PhotoCells } from './photo-cells';

const options = { imageSources: undefined, allowEdit: false };
const alerts = new ShownAlerts();
const failures: string[] = [];
let photo: Promise<{ filePath: string } | undefined>;
let cells: PhotoCells;

beforeEach(() => {
  // The list outlives a single test, so it is emptied here; otherwise messages of an earlier one
  // would be counted.
  failures.length = 0;
  TestBed.configureTestingModule({
    providers: [
      provideTestTexts(),
      { provide: LoggingService, useClass: SilentLogger },
      { provide: AlertPresenter, useValue: alerts },
      { provide: ErrorService, useValue: { showErrorAlert: async (text: string) => failures.push(text) } },
      {
        provide: ImageService,
        useValue: {
          getPhotoWithPromt: () => photo,
          getFormValueFromKEZImage: (image?: { filePath: string }) => image?.filePath,
          getDisplayableSrcFromFormValue: async (value: string) => `blob:${value}`,
        },
      },
    ],
  });
  // The class injects its services in field initialisers, which works only within an injection
  // context. A new instance for each test also starts without remembered addresses.
  cells = TestBed.runInInjectionContext(() => new PhotoCells());
});

it('puts a photo into an empty cell, and takes it out after a question', async () => {
  const cell = new Control<unknown>(null);
  expect(cells.view(cell.value).picture).toBeUndefined();
  photo = Promise.resolve({ filePath: 'a.jpg' });
  await cells.tapped(cell, options);
  // The first view of a photo starts loading its address and has no picture yet. Later views find
  // the same signal, so the polling below does not load it again.
  cells.view(cell.value);
  await vi.waitFor(() => expect(cells.view(cell.value).picture).toBe('blob:a.jpg'));

  // The cell is filled now, so the same tap asks for removal and takes no photo. The value has to
  // survive until the question is confirmed.
  await cells.tapped(cell, options);
  expect(cell.value).toBe('a.jpg');
  await alerts.tap('Ok');
  expect(cell.value).toBeNull();
});

it('keeps the cell when no photo comes, and tells why', async () => {
  const cell = new Control<unknown>(null);
  photo = Promise.resolve(undefined);
  await cells.tapped(cell, options);
  photo = Promise.reject(new Error('no camera'));
  await cells.tapped(cell, options);
  // Two taps but one message: coming back without a photo is no failure, while the rejected
  // promise is reported and does not reach the caller.
  expect([cell.value, failures]).toEqual([null, [expect.stringContaining('nicht erstellt')]]);
});
