/*
 * Tests the time correction screen through its rendered fields and its `getDataValues`. `open`
 * builds the screen with given settings, parameters and client state and returns helpers that
 * find, pick and read. The clock is set to 00:05:33 on 5 March 2026 and the picker is a mock, so
 * the expected times are fixed; both are reset after each test.
 */
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject } from 'rxjs';
import { SilentLogger } from '../../../../testing/silent-logger';
import { provideTestTexts } from '../../../../testing/texts';
import { AppParameter } from '../../../_model/app-parameter';
import { ClientState } from '../../../_model/client-state';
import { AppParameterService } from '../../../_services/app-parameter/app-parameter.service';
import { ClientStateService } from '../../../_services/client-state/client-state.service';
import { LoggingService } from '../../../_services/logging/logging.service';
import { DateTimePickerService } from '../../date-time-picker/date-time-picker.service';
import type { RemoteActionStepNavigation } from '../remote-action-step.component';
import { TimeCorrectionComponent } from './time-correction.component';

/**
 * Shared by the tests, so its calls and queued answers are cleared in `afterEach`.
 */
const picker = vi.fn<DateTimePickerService['pick']>();
const TIME = 'app-field-button button';
/**
 * Without this parameter the screen does not let the time be changed.
 */
const EDITABLE = { 'kezmc.use.time.correction': true };

async function open(
  setUp: Partial<TimeCorrectionComponent> = {},
  parameters: object = EDITABLE,
  state: object = {},
) {
  // The constructor reads parameters and state through `.value`, so both are provided as a
  // `BehaviorSubject` before the component is created.
  TestBed.configureTestingModule({
    providers: [
      provideTestTexts(),
      { provide: LoggingService, useValue: new SilentLogger() },
      {
        provide: AppParameterService,
        useValue: { appParameters$: new BehaviorSubject(new AppParameter(parameters)) },
      },
      { provide: DateTimePickerService, useValue: { pick: picker } },
      {
        provide: ClientStateService,
        useValue: { theState: new BehaviorSubject(new ClientState(state)) },
      },
    ],
  });
  const fixture = TestBed.createComponent(TimeCorrectionComponent);
  // The constructor has already run, so this reaches the plain fields that a builder sets, in time
  // for the rendering awaited next.
  const screen = Object.assign(fixture.componentInstance, setUp);
  await fixture.whenStable();
  const element = fixture.nativeElement as HTMLElement;
  const find = (selector: string) => {
    const found = element.querySelector<HTMLElement>(selector);
    if (!found) throw new Error(`no ${selector}`);
    return found;
  };
  /** Taps the time, and confirms this one in what opens. */
  const pick = async (time: Date) => {
    // The answer is queued before the tap, since the click calls the picker at once.
    picker.mockResolvedValueOnce(time);
    find(TIME).click();
    await fixture.whenStable();
  };
  // An object keyed by name lets the tests compare without regard to order.
  const values = async () =>
    Object.fromEntries((await screen.getDataValues()).map(({ key, value }) => [key, value]));
  return { screen, element, find, pick, values };
}

// Timers stay real and only `Date` is faked, so that awaiting `whenStable` does not hang on a
// stopped clock. Month 2 is March.
beforeEach(() => void vi.useFakeTimers({ now: new Date(2026, 2, 5, 0, 5, 33), toFake: ['Date'] }));
afterEach(() => {
  vi.useRealTimers();
  picker.mockReset();
});

it('reports no time unless the user confirms one, which then is of the same day', async () => {
  const { find, pick, values } = await open();
  expect(find(TIME).textContent).toContain('00:05');
  // The time 00:05 is on the screen, yet 0 is sent because nobody confirmed it.
  expect(await values()).toEqual({ edtTs: 0, comment: undefined });
  // Picking the time already shown counts as confirming, so a real timestamp replaces the 0.
  await pick(new Date(2026, 2, 5, 0, 5));
  expect(await values()).toMatchObject({ edtTs: new Date(2026, 2, 5, 0, 5).getTime() });
  // The 12 seconds are cut off before sending, hence 23:50:00 is expected.
  await pick(new Date(2026, 2, 5, 23, 50, 12));
  expect(find(TIME).textContent).toContain('23:50');
  expect(await values()).toMatchObject({ edtTs: new Date(2026, 2, 5, 23, 50).getTime() });
});

it('keeps the time where the server lets nobody correct it', async () => {
  const { find } = await open({}, {});
  find(TIME).click();
  expect(picker).not.toHaveBeenCalled();
});

it('cuts long comments, and leaves out what was not asked', async () => {
  const { find, values } = await open({ showHomeOfficeCheckbox: true });
  const typed = new CustomEvent('ionInput', { detail: { value: 'x'.repeat(150) } });
  find('ion-textarea').dispatchEvent(typed);
  // 150 characters become 100. Of the optional questions just the home office one was shown, so
  // the others add no key; it is false as the client state is empty.
  expect(await values()).toEqual({ edtTs: 0, comment: 'x'.repeat(100), ishomeofficeday: false });
});

// The rows hold what is shown, which defaults are active and the flag expected. With both defaults
// active, as in the third row, 'dpp_eot' wins.
it.each([
  [{ showDPEnd: true }, {}, undefined],
  [{ showDPEnd: true }, { end: true }, 'dpp_end'],
  [{ showDPEot: true }, { end: true, eot: true }, 'dpp_eot'],
])('ends a passenger’s trip with %o and %o', async (shown, active, dpflag) => {
  // Builds the full parameter names: `end` becomes
  // 'kezmc.remoteaction-step.passenger-trip-end.end-default-active'.
  const parameters = Object.fromEntries(
    Object.entries(active).map(([name, value]) => [
      `kezmc.remoteaction-step.passenger-trip-end.${name}-default-active`,
      value,
    ]),
  );
  const { values } = await open(shown, parameters, { lastUsedCarId: { kezId: 7, objRef: 'kez/Car' } });
  expect(await values()).toMatchObject({ dpflag, curcarid: 7 });
});

it.each([
  [false, 'NEXT', 'Weiter'],
  [true, 'SEND', 'Senden'],
])('leads on at the tap of its button (last: %s)', async (isLast, navType, text) => {
  const { screen, find } = await open({ isLast });
  const events: RemoteActionStepNavigation[] = [];
  // Subscribed before the tap, because a `Subject` does not repeat past events.
  screen.navigation.subscribe((event) => events.push(event));
  expect(find('app-step-form ion-button').textContent.trim()).toBe(text);
  find('app-step-form ion-button').click();
  // The click emits synchronously, so nothing is awaited before this.
  expect(events).toEqual([{ navType }]);
});
