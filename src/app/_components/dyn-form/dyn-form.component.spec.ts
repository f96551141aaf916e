/*
 * Runs the form component against a real field and group, with a fake session and fake services
 * around it. `open` builds all of this, waits until the form's button is drawn, and returns the
 * mocks with helpers to tap, press Back and let pending work finish. The tests then compare what
 * was saved, submitted, alerted and emitted. Much of the component's work is started without being
 * awaited, which is why they wait with `settle` or `vi.waitFor` before they look.
 */
import { inputBinding, outputBinding, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Platform } from '@ionic/angular/platform';
import { BehaviorSubject, Subject } from 'rxjs';
import { TestForm } from '../../../testing/form-fields';
import { ShownAlerts } from '../../../testing/shown-alerts';
import { DynForm } from '../../_model/dyn-form';
import { AppState } from '../../_platform/app-state/app-state';
import { OnScreenKeyboard } from '../../_platform/keyboard/on-screen-keyboard';
import { AlertPresenter } from '../../_services/alert/alert-presenter';
import type { FormSession } from '../../_services/dyn-forms/form-session';
import { FormSessions } from '../../_services/dyn-forms/form-sessions';
import { MissingObjectError } from '../../_services/client-state/missing-object-error';
import { NOXErrorHandlerService } from '../../_services/error-handler/nox-error-handler.service';
import { LoadingPresenter } from '../../_services/loading/loading-presenter';
import { LocationService } from '../../_services/location/location.service';
import { RemoteActionService } from '../../_services/remote-action/remote-action.service';
import { DynFormComponent, FormSubmitted } from './dyn-form.component';
import { FormPreviewService } from './form-preview.service';
import { FormScreenshot } from './form-screenshot';

const FIELD = '<field type="text" name="remark" required="true"/>';
const BACK = 'Zurück';

/**
 * `attributes` go into the form's XML and act as its flags. `waiting` is the number of pending
 * remote actions, and `remark` the stored answer to the required field: an empty one makes the
 * form invalid.
 */
async function open(attributes = '', { waiting = 0, remark = 'x' } = {}) {
  const isActive$ = new Subject<boolean>();
  const alerts = new ShownAlerts();
  const indicator = { present: async () => undefined, dismiss: async () => undefined };
  const createIndicator = vi.fn().mockResolvedValue(indicator);
  const submitted: FormSubmitted[] = [];
  const preview = { show: vi.fn().mockResolvedValue({ signatures: { sign: 'x' } }) };
  // Replaced by the component's own handler once it subscribes to the back button, so that a test
  // can press Back without a device.
  let pressBack: (next: () => void) => void = () => undefined;
  const backButton = {
    subscribeWithPriority: (_priority: number, handler: typeof pressBack) => {
      pressBack = handler;
      return new Subject().subscribe();
    },
  };
  // The provider for `FormSessions` names `session`, which is declared further down. That works
  // because its `open` runs only after the component is created.
  const form = await TestForm.open(FIELD, {
    stored: { remark },
    providers: [
      { provide: AppState, useValue: { changes$: isActive$ } },
      { provide: OnScreenKeyboard, useValue: { resizeByToolkit: async () => undefined } },
      { provide: AlertPresenter, useValue: alerts },
      { provide: LocationService, useValue: { lookAhead: () => () => undefined } },
      { provide: LoadingPresenter, useValue: { create: createIndicator } },
      { provide: NOXErrorHandlerService, useValue: { handleError: async () => undefined } },
      { provide: RemoteActionService, useValue: { remoteActions$: new BehaviorSubject(Array(waiting)) } },
      { provide: FormPreviewService, useValue: preview },
      { provide: FormScreenshot, useValue: { take: async () => 'path' } },
      { provide: Platform, useValue: { backButton } },
      { provide: FormSessions, useValue: { open: async () => session } },
    ],
  });
  // Becomes true through the fake `submit`, as the component refuses further submits by this
  // signal.
  const isFinished = signal(false);
  const session = {
    ...{ fields: form.fields, group: form.group, state: form.state, isFinished },
    ...{ period: signal(undefined), dataTaskFailure: signal<{ error: unknown } | undefined>(undefined) },
    startEditing: () => undefined,
    save: vi.fn().mockResolvedValue(undefined),
    submit: vi.fn().mockImplementation(async () => isFinished.set(true)),
  };
  const definition = DynForm.fromDto({ id: 1, formdata: `<form ${attributes}>${FIELD}</form>` });
  const fixture = TestBed.createComponent(DynFormComponent, {
    bindings: [
      inputBinding('form', () => definition),
      outputBinding<FormSubmitted>('submitted', (event) => void submitted.push(event)),
    ],
  });
  // Five turns of the timer queue let chains of awaited promises run on, which a single turn may
  // not; only then is the rendering awaited.
  const settle = async () => {
    for (let turn = 0; turn < 5; turn++) await new Promise((resolve) => setTimeout(resolve));
    await fixture.whenStable();
  };
  const button = () =>
    (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>('ion-button:last-of-type');
  // The button is there only after the asynchronous opening, so no test starts with a half-loaded
  // form.
  await vi.waitFor(() => expect(button()).not.toBeNull());
  const tap = async () => {
    button()?.click();
    await settle();
  };
  return {
    fixture,
    session,
    submitted,
    alerts,
    preview,
    isActive$,
    createIndicator,
    tap,
    settle,
    pressBack: (next: () => void = () => undefined) => pressBack(next),
  };
}

it('submits once, however often the user taps', async () => {
  const { session, submitted, tap } = await open('showPreview="true" doubleBack="true"');
  // The second tap comes while the first is still at work; the third, below, comes after the
  // session has finished. The two are turned away by different guards.
  await Promise.all([tap(), tap()]);
  await vi.waitFor(() => expect(submitted).toHaveLength(1));
  await tap();
  expect(session.submit).toHaveBeenCalledTimes(1);
  expect(session.submit).toHaveBeenCalledWith(
    expect.objectContaining({ screenshotPath: 'path', signatures: { sign: 'x' } }),
  );
  expect(submitted).toEqual([{ success: true, reopen: false, doubleBack: true }]);
});

it('does not send a form that lacks an answer, and leads to it', async () => {
  const shown: string[] = [];
  // Missing here. Safari finds the message only when its field is in sight.
  Element.prototype.scrollIntoView = function () {
    // Records the tag in order: the field has to be scrolled to first, then the message inside it.
    shown.push(this.tagName);
  };
  const { fixture, session, submitted, tap } = await open('', { remark: '' });
  await tap();
  const element = fixture.nativeElement as HTMLElement;
  await vi.waitFor(() => expect(element.querySelector('[role=alert]')).not.toBeNull());
  await vi.waitFor(() => expect(shown).toEqual(['APP-ABSTRACT-FORM-FIELD', 'P']));
  // An invalid form is saved all the same, so the answers given so far are kept.
  expect(session.save).toHaveBeenCalledTimes(1);
  expect([session.submit.mock.calls, submitted]).toEqual([[], []]);
});

it('does not send a form that the user wants to change after its summary', async () => {
  const { session, submitted, preview, tap, settle } = await open('showPreview="true"');
  // Undefined stands for a summary that was not confirmed; an object, even an empty one, would let
  // the form be sent.
  preview.show.mockResolvedValue(undefined);
  await tap();
  await vi.waitFor(() => expect(preview.show).toHaveBeenCalled());
  await settle();
  expect([session.submit.mock.calls, submitted]).toEqual([[], []]);
});

it('only saves a form that is sent later, and counts that as done by the user', async () => {
  const { session, submitted, tap } = await open('showSaveAndCloseButton="true"');
  await tap();
  await vi.waitFor(() => expect(submitted).toEqual([{ success: true, reopen: false }]));
  // The argument `true` marks a save that the user asked for. It is passed only when the form is
  // valid and has the save-and-close flag.
  expect(session.save.mock.calls).toEqual([[true]]);
  expect(session.submit).not.toHaveBeenCalled();
});

it('stays usable when the form could not be sent', async () => {
  const { session, submitted, alerts, tap } = await open();
  // Fails once only, so the next attempt reaches the normal `submit`, which finishes the session.
  session.submit.mockRejectedValueOnce(new Error('The disk is full'));
  await tap();
  await vi.waitFor(() => expect(alerts.last).toMatchObject({ message: 'The disk is full' }));
  // Taps again on each try, since a tap is ignored while the failed attempt is still winding up.
  // Extra taps after success do nothing, because the session is finished then.
  await vi.waitFor(async () => {
    await tap();
    expect(submitted).toMatchObject([{ success: true }]);
  });
});

it('says that a form is not sent when it is left before its picture is taken', async () => {
  const { fixture, session, alerts, preview, tap } = await open('showPreview="true"');
  // Destroys the form while the summary is open, so the picture is asked for after the component
  // is gone. The wait for the next rendering must then fail instead of hanging.
  preview.show.mockImplementation(async () => {
    fixture.destroy();
    return {};
  });
  await tap();
  await vi.waitFor(() => expect(alerts.last.message).toContain('left before its picture'));
  expect(session.submit).not.toHaveBeenCalled();
});

it('shows a form that takes its time only when the indicator is gone, which would take the focus from it', async () => {
  const { fixture, session, createIndicator, settle } = await open();
  const isShown = () =>
    (fixture.nativeElement as HTMLElement).querySelector('app-abstract-form-field') !== null;
  const shown: boolean[] = [];
  const look = async () => {
    await settle();
    shown.push(isShown());
  };
  // Opening the session waits for the indicator to be created, which happens only once the
  // patience has run out. The slow path is thus certain, without guessing at times.
  const opened = new Promise<void>((resolve) =>
    createIndicator.mockImplementationOnce(async () => {
      resolve();
      return { present: look, dismiss: look };
    }),
  );
  vi.spyOn(TestBed.inject(FormSessions), 'open').mockImplementationOnce(async () => {
    await opened;
    return session as unknown as FormSession;
  });
  await fixture.componentInstance.restart();
  await look();
  // The three looks fall while the indicator comes, while it goes, and after the restart: the
  // field may be there only in the last.
  expect(shown).toEqual([false, false, true]);
});

it('closes a form that needs a job or the like while the user is at none', async () => {
  const { fixture, session, submitted, alerts } = await open();
  // The session itself opens without an error here. The failure lies in its signal, which
  // `restart` reads after the form is set.
  session.dataTaskFailure.set({ error: new MissingObjectError('No job') });
  await fixture.componentInstance.restart();
  expect(JSON.stringify(alerts.last)).toContain('gehört zu einem Auftrag');
  await alerts.tap(BACK);
  expect(submitted).toEqual([{ success: false, reopen: false }]);
});

it('saves when the app is left, and exactly once when the form is', async () => {
  const { fixture, session, submitted, isActive$, createIndicator, pressBack, settle } = await open();
  isActive$.next(false);
  await settle();
  // One save for leaving the app; Back adds the second. Destroying the form afterwards must not
  // add a third, so the count ends at two.
  expect(session.save).toHaveBeenCalledTimes(1);
  pressBack();
  await vi.waitFor(() => expect(submitted).toEqual([{ success: false, reopen: false }]));
  expect(createIndicator).toHaveBeenLastCalledWith(
    expect.stringContaining('Formulardaten werden gespeichert'),
  );
  fixture.destroy();
  expect(session.save).toHaveBeenCalledTimes(2);
});

it('leaves the back button to the page that lies above it, and goes on saving', async () => {
  const { fixture, session, submitted, isActive$, pressBack, settle } = await open();
  const page = fixture.nativeElement as HTMLElement;
  // Set on the host itself, which the component's search through its ancestors includes.
  page.classList.add('ion-page-hidden');
  const next = vi.fn();
  pressBack(next);
  await settle();
  expect([next.mock.calls.length, submitted]).toEqual([1, []]);
  isActive$.next(false);
  // No `settle` is needed: the call to `session.save` is made in the same turn as the event.
  expect(session.save).toHaveBeenCalledTimes(1);
  page.classList.remove('ion-page-hidden');
  pressBack(next);
  await vi.waitFor(() => expect(submitted).toHaveLength(1));
});

it('tells the user once that what they entered cannot be saved', async () => {
  const { session, submitted, alerts, pressBack, settle } = await open();
  // Every save fails from here on. The first Back shows the alert and keeps the form open; the
  // second closes it though nothing could be stored.
  session.save.mockRejectedValue(new Error('The disk is full'));
  pressBack();
  await vi.waitFor(() => expect(alerts.alerts).toHaveLength(1));
  await settle();
  expect(submitted).toEqual([]);
  pressBack();
  await vi.waitFor(() => expect(submitted).toHaveLength(1));
});

it('refuses to work with old data', async () => {
  // One waiting action is enough for the refusal. The second form below has none and must open
  // without an alert.
  const { submitted, alerts } = await open('needsCurrentData="true"', { waiting: 1 });
  await vi.waitFor(() => expect(alerts.last).toMatchObject({ backdropDismiss: false }));
  await alerts.tap(BACK);
  expect(submitted).toEqual([{ success: false, reopen: false }]);
  expect((await open('needsCurrentData="true"')).alerts.alerts).toEqual([]);
});
