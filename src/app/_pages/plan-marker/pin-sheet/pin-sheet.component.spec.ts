import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { IonModal } from '@ionic/angular/ion-modal';
import { NavController } from '@ionic/angular/nav-controller';
import { BehaviorSubject } from 'rxjs';
import { provideTestTexts } from '../../../../testing/texts';
import { AppParameter } from '../../../_model/app-parameter';
import { DeficiencyTicket } from '../../../_model/deficiency-ticket';
import type { DynForm } from '../../../_model/dyn-form';
import { ExtFile, ExtFileDownloadStatus as STATUS } from '../../../_model/ext-file';
import { Pin } from '../../../_model/pin';
import { ActionInterpreterService } from '../../../_services/action-interpreter/action-interpreter.service';
import { AppParameterService } from '../../../_services/app-parameter/app-parameter.service';
import { BlockingModalService } from '../../../_services/blocking-modal/blocking-modal.service';
import { ClientStateService } from '../../../_services/client-state/client-state.service';
import { DeficiencyTicketsService } from '../../../_services/deficiency-ticket/deficiency-tickets.service';
import { DynFormsService } from '../../../_services/dyn-forms/dyn-forms.service';
import { ExtFilesService } from '../../../_services/ext-files/ext-files.service';
import { LoggingService } from '../../../_services/logging/logging.service';
import { SilentLogger } from '../../../../testing/silent-logger';
import { MenuService } from '../../../_services/menu/menu.service';
import { PinSheetComponent } from './pin-sheet.component';

/**
 * Switches on all that the server can allow. The values are texts, as the form's id 8 shows, which
 * the component has to turn into a number.
 */
const ALL: object = {
  'photodoc.planmarker.enabled': 'true',
  'note.planmarker.enabled': 'true',
  'kezmc.planmarker.create-deficiency-ticket-form-id': '8',
};
const SERVER_PIN = Pin.fromDto({ id: 42, name: 'Leak', description: 'Behind the door' });
/**
 * Has no id of the server, only one of this device, so links and parameters have to use the other
 * name.
 */
const DEVICE_PIN = Pin.fromDto({ secondaryid: 7, name: 'New' });
/**
 * Its owner 5 is what the photos are looked up by.
 */
const PLAN = ExtFile.fromDto({ id: 1, objref: 'kez/ServiceJob', ownerid: 5 });
const photo = (id: number, pin: number | undefined, downloadStatus?: STATUS) =>
  ExtFile.fromDto(
    { id, dispname: `Photo ${id}`, ...(downloadStatus && { downloadStatus }) },
    pin ? { pin: { id: pin } } : {},
  );
/**
 * Three of the five belong to pin 42. The status decides what a tap does: photo 1 has none and is
 * downloaded, photo 4 does nothing, photo 5 is shown.
 */
const PHOTOS = [
  photo(1, 42),
  photo(2, 43),
  photo(3, undefined),
  photo(4, 42, STATUS.NOT_AVAILABLE),
  photo(5, 42, STATUS.DOWNLOADING),
];
const TICKET = DeficiencyTicket.fromDto({ id: 3, title: 'Dripping', status: 10 });

/**
 * A fresh list for each call keeps the cases apart. The pin and the plan are set before the first
 * rendering, as they would be by a page.
 */
async function open(pin: Pin, { parameters = ALL, isModal = false } = {}) {
  const happened: string[] = [];
  const note = (what: string) => async () => void happened.push(what);
  // Lets a case give only the members that the sheet uses, still checked against the type of the
  // service.
  const provide = <T>(token: abstract new (...values: never[]) => T, value: Partial<T>) => ({
    provide: token,
    useValue: value,
  });
  TestBed.configureTestingModule({
    providers: [
      provideTestTexts(),
      { provide: LoggingService, useClass: SilentLogger },
      provide(AppParameterService, {
        appParameters$: new BehaviorSubject<AppParameter | undefined>(new AppParameter(parameters)),
      }),
      provide(ActionInterpreterService, {
        executeAction: async ({ target, params }) =>
          void happened.push(`${target} ${JSON.stringify(params)}`),
      }),
      provide(ClientStateService, {
        setDeficiencyTicketId: async (id) => void happened.push(`ticket ${id?.kezId}`),
      }),
      provide(DeficiencyTicketsService, {
        deficiencyTickets$: new BehaviorSubject<DeficiencyTicket[]>([]),
        // Gives the ticket for any pin, so the cases do not test the lookup itself.
        getDeficiencyTicketByPinId: () => [TICKET],
      }),
      provide(DynFormsService, { getDynFormById: (id) => ({ id }) as DynForm }),
      provide(ExtFilesService, {
        extFiles$: new BehaviorSubject<ExtFile[]>([]),
        getExtFileById: () => undefined,
        // Any other owner gets an empty list, so the photos appear only if the sheet asks with the
        // owner of the plan.
        getPhotoDocuExtFilesForId: (id) => (id?.kezId === 5 ? PHOTOS : []),
        downloadExtFileManual: async ({ id }) => void happened.push(`download ${id.kezId}`),
      }),
      provide(MenuService, { findDeficiencyObjectMenu: () => undefined }),
      {
        provide: BlockingModalService,
        useValue: {
          // Notes the photo at the index rather than the index, which proves that list and index
          // belong together.
          ask: async (_: unknown, { images, index }: { images: ExtFile[]; index: number }) => {
            happened.push(`show ${images[index]?.id.kezId}`);
            return {};
          },
        },
      },
      provide(NavController, {
        navigateForward: async (url, options) => {
          // Stringifying drops undefined values. That is why the expected text for the form has no
          // secondarypinid when the pin comes from the server.
          happened.push(`${String(url)} ${JSON.stringify(options?.queryParams ?? {})}`);
          return true;
        },
      }),
    ],
  });
  const fixture = TestBed.createComponent(PinSheetComponent);
  fixture.componentRef.setInput('pin', pin);
  fixture.componentRef.setInput('plan', PLAN);
  fixture.componentRef.setInput('isModal', isModal);
  fixture.componentInstance.closed.subscribe(note('closed'));
  fixture.componentInstance.selected.subscribe(note('selected'));
  await fixture.whenStable();
  // It has moved to the end of the page.
  const sheet = fixture.debugElement.query(By.directive(IonModal)).nativeElement as HTMLElement;
  // What the toolkit's element does in a browser.
  Object.assign(sheet, { dismiss: async () => sheet.dispatchEvent(new CustomEvent('didDismiss')) });
  // Ionic renders the content of a modal only once its element says that it is being presented.
  // Without this event there would be nothing to tap or read.
  sheet.dispatchEvent(new CustomEvent('willPresent'));
  await fixture.whenStable();
  /** @param what the icon of a button, or a text */
  const tap = async (what: string) => {
    // The icon comes first, as buttons that show only an icon have no text. Otherwise the first
    // header button or list item that contains the text is taken.
    const target =
      sheet.querySelector(`ion-icon[name="${what}"]`)?.closest('ion-button') ??
      [...sheet.querySelectorAll<HTMLElement>('ion-header ion-button, ion-item')].find((element) =>
        element.textContent.includes(what),
      );
    // Fails with the name of what is absent, instead of letting a case that expects no effect pass
    // without a tap.
    if (!target) throw new Error(`no ${what}`);
    target.click();
    await fixture.whenStable();
  };
  // Runs of white space become one space, but texts of neighbouring elements stay joined, as in
  // "LeakBemerkung".
  const text = () => sheet.textContent.replace(/\s+/g, ' ').trim();
  return { happened, tap, text };
}

it('tells nothing but the pin itself where the server allows no more', async () => {
  const { text } = await open(SERVER_PIN, { parameters: {} });
  expect(text()).toBe('LeakBemerkungBehind the doorErstellt');
});

it('counts the photos of the pin, of which one of this device has none', async () => {
  // Photos 1, 4 and 5 count. Photo 2 belongs to pin 43 and photo 3 to none.
  expect((await open(SERVER_PIN)).text()).toContain('Fotos (3)');
  // The test bed cannot be configured a second time once it has created a component, so it is
  // reset in between.
  TestBed.resetTestingModule();
  expect((await open(DEVICE_PIN)).text()).toContain('Fotos (0)');
});

it.each([
  ['Photo 1', SERVER_PIN, ['download 1']],
  ['Photo 4', SERVER_PIN, []],
  ['Photo 5', SERVER_PIN, ['show 5']],
  ['camera', SERVER_PIN, ['closed', 'photodocu {"pinId":"42"}']],
  ['camera', DEVICE_PIN, ['closed', 'photodocu {"pinLid":"7"}']],
  ['attach', SERVER_PIN, ['closed', '/feature/note/kezid/42 {}']],
  ['attach', DEVICE_PIN, ['closed', '/feature/note/localid/7 {}']],
  [
    'hammer',
    SERVER_PIN,
    ['closed', '/feature/dyn-form {"dynFormId":8,"targetRef":"kez/ServiceJob","pinid":42}'],
  ],
  [
    'Dripping',
    SERVER_PIN,
    [
      ...['closed', 'ticket 3'],
      '/feature/objectmenumodal {"name":"Dripping","type":"homescreen","menuItems":"[]","objecttype":"kez/DeficiencyTicket","level":"modal"}',
    ],
  ],
])('a tap on "%s"', async (target, pin, expected) => {
  const { happened, tap } = await open(pin);
  await tap(target);
  // The steps behind a tap are asynchronous, so the list may fill up after the tap returns. The
  // comparison covers the order too: the sheet has to close before a page opens.
  await vi.waitFor(() => expect(happened).toEqual(expected));
});

it('gives the pin to who asked for one, and opens no page behind the plan', async () => {
  const { happened, tap, text } = await open(SERVER_PIN, { isModal: true });
  expect(text()).not.toContain('Notizen');
  // In a modal the tap on a ticket returns before it closes anything, hence the empty list.
  await tap('Dripping');
  expect(happened).toEqual([]);
  await tap('Auswählen');
  // The sheet is dismissed here as well, yet "closed" must not appear: a choice and a plain
  // closing exclude each other.
  expect(happened).toEqual(['selected']);
});
