/*
 * Checks the photo modal through what it renders. A shared helper configures the providers, opens
 * the second of two photos with a given number of buttons, and gives back the element, a reader of
 * texts and a record of the actions that ran. One table covers the title, the text bars and the
 * tags; the other covers how the buttons are divided between footer and menu.
 */
import { TestBed } from '@angular/core/testing';
import { ModalController } from '@ionic/angular/modal-controller';
import { BehaviorSubject } from 'rxjs';
import { SilentLogger } from '../../../testing/silent-logger';
import { provideTestTexts } from '../../../testing/texts';
import { ExtFile } from '../../_model/ext-file';
import { ExtFilesService } from '../../_services/ext-files/ext-files.service';
import { LoggingService } from '../../_services/logging/logging.service';
import { PhotoViewModalComponent } from './photo-view-modal.component';

/**
 * Months count from 0, so 2 is March, as in the expected title 05.03.2026.
 */
const TIME = new Date(2026, 2, 5, 7, 30).getTime();
const FULL = { eventtstamp: TIME, originemplabel: 'Petra', comment: 'Drips', tagslist: 'Pipe, Valve' };

async function show(photo: object, buttons: number) {
  const extFiles: Partial<ExtFilesService> = {
    extFiles$: new BehaviorSubject<ExtFile[]>([]),
    getExtFileById: () => undefined,
  };
  TestBed.configureTestingModule({
    providers: [
      provideTestTexts(),
      { provide: LoggingService, useClass: SilentLogger },
      { provide: ExtFilesService, useValue: extFiles },
      { provide: ModalController, useValue: {} },
    ],
  });
  const fixture = TestBed.createComponent(PhotoViewModalComponent);
  const ran: number[] = [];
  fixture.componentRef.setInput('images', [ExtFile.fromDto({ id: 1 }), ExtFile.fromDto({ id: 2, ...photo })]);
  // The photo under test is the second, so a component that ignored its index would show the wrong
  // one.
  fixture.componentRef.setInput('index', 1);
  fixture.componentRef.setInput(
    'actionButtons',
    Array.from({ length: buttons }, (_, index) => ({
      icon: 'share',
      title: `Button ${index}`,
      // Records two numbers per click: the place of the button and the id of the photo that the
      // action was given.
      action: async ({ id }: ExtFile) => void ran.push(index, Number(id.kezId)),
    })),
  );
  await fixture.whenStable();
  const element = fixture.nativeElement as HTMLElement;
  const texts = (selector: string) =>
    [...element.querySelectorAll(selector)].map(({ textContent }) => textContent.trim());
  return { element, texts, ran };
}

it.each([
  [FULL, ['05.03.2026 07:30'], ['Erstellt von: Petra', 'Bemerkung: Drips'], ['Pipe', 'Valve']],
  [{ comment: '', tagslist: '' }, [''], ['Erstellt von:'], []],
])('tells of the photo on screen what is known: %o', async (photo, title, lines, tags) => {
  const { texts } = await show(photo, 1);
  expect([texts('h1'), texts('app-text-bar'), texts('ion-chip')]).toEqual([title, lines, tags]);
});

it.each([
  [0, 0, false],
  [1, 1, false],
  [2, 2, false],
  [3, 2, true],
])('of %i buttons shows %i, and a menu for more: %s', async (buttons, shown, hasMenu) => {
  const { element, ran } = await show(FULL, buttons);
  // The trigger of the menu has an id, so it is not counted among the buttons shown.
  const visible = element.querySelectorAll<HTMLElement>('ion-footer ion-button:not([id])');
  expect(visible).toHaveLength(shown);
  expect(!!element.querySelector('#popover-trigger-button')).toBe(hasMenu);
  expect(!!element.querySelector('ion-footer')).toBe(buttons > 0);
  visible.forEach((button) => button.click());
  // Two numbers per button, and the photo on screen has id 2: one button leaves [0, 2], two leave
  // [0, 2, 1, 2], none leaves an empty list.
  expect(ran).toEqual([0, 2, 1, 2].slice(0, shown * 2));
});
