/*
 * Drives the signature pad through its rendered elements, with pointer events and clicks, and
 * checks what the modal around it is dismissed with. Orientation, files, alerts and reasons are
 * mocks that all tests share and that are reset before each one. A test awaits `open` first and
 * then acts through the helpers it returns.
 */
import { inputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { AlertOptions } from '@ionic/angular';
import { Subject } from 'rxjs';
import { SilentLogger } from '../../../testing/silent-logger';
import { provideTestTexts } from '../../../testing/texts';
import { Reason } from '../../_model/reason';
import { OrientationName, ScreenOrientation } from '../../_platform/screen-orientation/screen-orientation';
import { AlertPresenter } from '../../_services/alert/alert-presenter';
import { FileManagerService } from '../../_services/file-manager/file-manager.service';
import { LoggingService } from '../../_services/logging/logging.service';
import { ReasonsService } from '../../_services/reasons/reasons.service';
import { SignatureComponent } from './signature.component';

const HAPPY = { icon: 'happy', value: 'good' };
/**
 * The `reasontype` makes the pad ask for a reason; `HAPPY` has none and is taken as it is.
 */
const SAD = { icon: 'sad', value: 'bad', reasontype: 'dissatisfied' };
const REASONS = [7, 8].map((id) => Reason.fromDto({ id, description: `Reason ${id}` }));

const lock = vi.fn<ScreenOrientation['lock']>();
const unlock = vi.fn<ScreenOrientation['unlock']>();
const saveFile = vi.fn<FileManagerService['saveFile']>();
const ask = vi.fn<AlertPresenter['ask']>();
const present = vi.fn<AlertPresenter['present']>();
const dismiss = vi.fn<(answer: unknown) => void>();
/**
 * The orientation mock reads this when it is called, so a test has to set it before `open`.
 */
let current: OrientationName;

beforeEach(() => {
  // The reset also drops queued one-time answers, so none leaks into the next test. The path for
  // `saveFile` must be set after this loop, which would wipe it.
  for (const mock of [lock, unlock, saveFile, ask, present])
    mock.mockReset().mockResolvedValue(undefined as never);
  dismiss.mockReset();
  saveFile.mockResolvedValue('signatures/1.png');
  current = 'portrait-primary';
  // The test's page cannot draw.
  const pen = { canvas: {}, getImageData: () => ({ data: [0, 0, 0, 255], width: 1, height: 1 }) };
  // The drawing calls do nothing. Only `getImageData` answers, with a single opaque pixel, so the
  // image read back is never empty.
  for (const name of ['clearRect', 'beginPath', 'moveTo', 'lineTo', 'stroke', 'putImageData'])
    Reflect.set(pen, name, () => undefined);
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(pen as never);
  vi.spyOn(HTMLCanvasElement.prototype, 'toDataURL').mockReturnValue('data:image/png;base64,iVBOR');
});
// The canvas spies sit on the prototype and would otherwise outlive the test.
afterEach(() => vi.restoreAllMocks());

async function open(inputs: Record<string, unknown> = {}) {
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({
    providers: [
      provideTestTexts(),
      { provide: LoggingService, useValue: new SilentLogger() },
      { provide: FileManagerService, useValue: { saveFile } },
      { provide: AlertPresenter, useValue: { ask, present } },
      {
        provide: ReasonsService,
        useValue: { getReasonByType: (type: string) => (type === 'none' ? [] : REASONS) },
      },
      {
        provide: ScreenOrientation,
        useValue: { changes$: new Subject(), current: async () => current, lock, unlock },
      },
    ],
  });
  const fixture = TestBed.createComponent(SignatureComponent, {
    bindings: Object.entries(inputs).map(([name, value]) => inputBinding(name, () => value)),
  });
  // The element carries the `dismiss` mock. The pad is moved into it before `didPresent` is fired,
  // because that event is dispatched on the modal.
  const modal = Object.assign(document.createElement('ion-modal'), { dismiss });
  const element = fixture.nativeElement as HTMLElement;
  modal.append(element);
  await fixture.whenStable();
  modal.dispatchEvent(new Event('didPresent'));
  const canvas = element.querySelector('canvas');
  // A plain event with the pointer fields assigned by hand. All points lie at 1, 1, so a stroke is
  // told by the order of events, not by distance.
  const point = (type: string) =>
    canvas?.dispatchEvent(Object.assign(new Event(type), { isPrimary: true, clientX: 1, clientY: 1 }));
  return {
    fixture,
    draw: async () => {
      ['pointerdown', 'pointermove', 'pointerup'].forEach(point);
      await fixture.whenStable();
    },
    // The pointer is lifted before it moves, so the move belongs to no stroke and nothing counts
    // as drawn.
    touch: () => ['pointerdown', 'pointerup', 'pointermove'].forEach(point),
    // A button that is not there is skipped silently, so a wrong index shows up only in a later
    // expectation.
    feedback: (index: number) => element.querySelectorAll<HTMLElement>('.feedback button')[index]?.click(),
    /** Close, clear, save. */
    header: (index: number) =>
      element.querySelectorAll('ion-header ion-button')[index]?.dispatchEvent(new Event('click')),
  };
}

// Each row gives a name, the inputs, the orientation held and the one to be locked; undefined
// means no lock at all. The third row shows that a device already held sideways keeps its side:
// `landscape-secondary` is not turned to `landscape-primary`.
it.each<[string, Record<string, unknown>, OrientationName, OrientationName | undefined]>([
  ['a plain pad', {}, 'portrait-primary', undefined],
  ['a pad with a note', { note: 'x' }, 'portrait-primary', 'landscape-primary'],
  ['a pad held sideways', { feedbackMatrix: [HAPPY] }, 'landscape-secondary', 'landscape-secondary'],
  ['an upright pad', { orientation: 'PORTRAIT' }, 'landscape-primary', 'portrait-primary'],
])('locks the screen of %s', async (_, inputs, held, expected) => {
  current = held;
  const { fixture } = await open(inputs);
  // Comparing the whole list of calls also proves that the screen is locked no more than once.
  expect(lock.mock.calls).toEqual(expected ? [[expected]] : []);
  fixture.destroy();
  // Holds for the plain pad as well, which was never locked.
  expect(unlock).toHaveBeenCalledOnce();
});

it('hears a feedback only after something is drawn', async () => {
  const pad = await open({ feedbackMatrix: [HAPPY], closeOnFeedback: true });
  pad.touch();
  await pad.fixture.whenStable();
  // The touch drew nothing, so this click must not save, although `closeOnFeedback` is on. The
  // same click after `draw` saves and closes.
  pad.feedback(0);
  expect(saveFile).not.toHaveBeenCalled();
  await pad.draw();
  pad.feedback(0);
  await vi.waitFor(() => expect(dismiss).toHaveBeenCalled());
  expect(dismiss).toHaveBeenCalledExactlyOnceWith({
    filepath: 'signatures/1.png',
    feedback: HAPPY,
    reasonId: undefined,
  });
});

it('asks for a reason, and closes once however often save is tapped', async () => {
  const pad = await open({ feedbackMatrix: [HAPPY, SAD] });
  await pad.draw();
  // Queued before the click that asks. The answer is 8 although 7 is preselected, so the 8 in the
  // result can only come from the answer.
  ask.mockResolvedValueOnce(8);
  pad.feedback(1);
  const question = ask.mock.calls[0]?.[0] as AlertOptions;
  expect(question.inputs?.map(({ label, value, checked }): unknown[] => [label, value, checked])).toEqual([
    ['Reason 7', 7, true],
    ['Reason 8', 8, false],
  ]);
  // Lets the answer about the reason arrive before saving.
  await pad.fixture.whenStable();
  pad.header(2);
  // Comes while the first save is still pending, as does the tap on close that follows. Neither
  // may dismiss the modal a second time or replace the result.
  pad.header(2);
  pad.header(0);
  await vi.waitFor(() => expect(dismiss).toHaveBeenCalled());
  expect(dismiss).toHaveBeenCalledExactlyOnceWith({
    filepath: 'signatures/1.png',
    feedback: SAD,
    reasonId: 8,
  });
});

it('says that a signature could not be stored, and hands back the feedback', async () => {
  const pad = await open({ feedbackMatrix: [HAPPY] });
  await pad.draw();
  pad.feedback(0);
  // Rejects one call only and takes precedence over the path set in `beforeEach`. The modal still
  // closes, with the feedback but no file path.
  saveFile.mockRejectedValueOnce(new Error('full'));
  pad.header(2);
  await vi.waitFor(() =>
    expect(dismiss).toHaveBeenCalledWith({ filepath: undefined, feedback: HAPPY, reasonId: undefined }),
  );
  expect(present.mock.calls[0]?.[0].subHeader).toBe('Die Unterschrift konnte nicht gespeichert werden.');
});

it('forgets the feedback with the drawing', async () => {
  const pad = await open({ feedbackMatrix: [HAPPY] });
  await pad.draw();
  pad.feedback(0);
  // Clears the pad after the feedback was chosen, so the save that follows must hand back none.
  // The file path is left unchecked.
  pad.header(1);
  pad.header(2);
  await vi.waitFor(() => expect(dismiss).toHaveBeenCalled());
  expect(dismiss.mock.calls[0]?.[0]).toMatchObject({ feedback: undefined });
});
