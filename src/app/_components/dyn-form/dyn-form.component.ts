/*
 * Opens a session for a form, draws its fields and brings the work to one of its ends: submitted,
 * only saved, or left. `restart` loads the session, and the session signal drives both the drawing
 * and the saving after typing. Submitting goes through a check that also saves, an optional
 * summary, a picture and then the sending; a failure at any step leaves the form open. Leaving
 * saves first. `isLeft` is shared by these ways out, so that a closed form is not saved again when
 * the component is destroyed.
 */
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  Injector,
  input,
  OnDestroy,
  OnInit,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { Platform } from '@ionic/angular/platform';
import { TranslatePipe } from '@ngx-translate/core';
import { filter } from 'rxjs';
import type { DynForm } from '../../_model/dyn-form';
import type { DynFormData } from '../../_model/dyn-form-data';
import type { KEZObject } from '../../_model/kez-object';
import { AppState } from '../../_platform/app-state/app-state';
import { OnScreenKeyboard } from '../../_platform/keyboard/on-screen-keyboard';
import { AlertService } from '../../_services/alert/alert.service';
import { MissingObjectError } from '../../_services/client-state/missing-object-error';
import { PagingParams } from '../../_services/dyn-forms/form-period';
import type { FollowUp, FormSession } from '../../_services/dyn-forms/form-session';
import { FormSessions } from '../../_services/dyn-forms/form-sessions';
import { ErrorService } from '../../_services/error-handler/error.service';
import { NOXErrorHandlerService } from '../../_services/error-handler/nox-error-handler.service';
import { LoadingService } from '../../_services/loading/loading.service';
import { underIndicator } from '../../_services/loading/under-indicator';
import { LocationService } from '../../_services/location/location.service';
import { RemoteActionService } from '../../_services/remote-action/remote-action.service';
import { loadedText } from '../../_services/texts/texts';
import { FormLabelPipe } from '../../_util/form-label.pipe';
import { oneAtATime } from '../../_util/functions/one-at-a-time';
import { KEZComponent } from '../../_util/kez-component';
import { NOXUtils } from '../../_util/nox-utils';
import type { FieldEvent } from '../../_services/form-engine/abstract-form-field';
import { PickedEntries } from '../kezauto-complete/picked-entries';
import { AbstractFormFieldComponent } from './abstract-form-field.component';
import type { Values } from '../../_services/form-engine/controls/control-node';
import { drawStepwise } from './draw-stepwise';
import type { ScrollArea } from './form-field-view';
import { FormPreviewService } from './form-preview.service';
import { FormScreenshot } from './form-screenshot';
import { FormTables } from './rows/form-tables';
import { saveAfterTyping } from './save-after-typing';
import { showFirstFault } from './show-first-fault';

const NAME = 'DynFormComponent';
/** Below the handlers of modals. */
const BACK_PRIORITY = 5;
/** Milliseconds before the user is told that a form takes its time. */
const PATIENCE = 300;

/** How the work on a form has ended. */
export interface FormSubmitted {
  /**
   * True also for a form that was only saved by its save-and-close button; false when the user
   * leaves or the form is refused.
   */
  success: boolean;
  /** The user goes on with a new one. */
  reopen: boolean;
  /** Also the screen behind the form has done its work. */
  doubleBack?: boolean;
}

/** Lets the user fill in a form and submit it. What is entered is stored whenever the user or the app leaves. */
@Component({
  selector: 'app-dyn-form',
  templateUrl: './dyn-form.component.html',
  styleUrl: './dyn-form.component.css',
  imports: [AbstractFormFieldComponent, FormLabelPipe, IonButton, TranslatePipe],
  providers: [FormTables, PickedEntries],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DynFormComponent extends KEZComponent implements OnInit, OnDestroy {
  readonly form = input.required<DynForm>();
  /** Absent: the one that the form's expiration chooses. */
  readonly formData = input<DynFormData>();
  readonly targetRef = input<string>();
  /** Absent: the current object of this type. */
  readonly object = input<KEZObject>();
  readonly pin = input<KEZObject>();
  /** A submitted form is to be changed, which the server knows by the two keys. */
  readonly reopen = input(false);
  /**
   * Used together with `acukey`, and only while `reopen` is true; otherwise both are ignored.
   */
  readonly acId = input<number>();
  readonly acukey = input<string>();
  readonly content = input<ScrollArea>();
  readonly followUp = input<FollowUp>();
  readonly submitted = output<FormSubmitted>();

  /**
   * Undefined while a form is loading, which takes the fields off the screen and stops saving
   * after typing.
   */
  protected readonly session = signal<FormSession | undefined>(undefined);
  protected readonly showValidationErrors = signal(false);
  /**
   * With 25 fields, 10 are drawn at once, 20 after the next step and all 25 after the one that
   * follows.
   */
  protected readonly fields = drawStepwise(computed(() => this.session()?.fields ?? []));
  /**
   * False without a session, as 0 is compared with undefined; true at once for a form without
   * fields.
   */
  protected readonly isDrawn = computed(() => this.fields().length === this.session()?.fields.length);
  protected readonly definition = computed(() => this.form().form);
  /** Also an empty one replaces the usual buttons. */
  protected readonly finishText = computed(
    () => this.definition().value('finishbtntext') as string | undefined,
  );

  protected readonly tables = inject(FormTables);
  private readonly picks = inject(PickedEntries);
  private readonly sessions = inject(FormSessions);
  private readonly preview = inject(FormPreviewService);
  private readonly screenshot = inject(FormScreenshot);
  private readonly remoteActions = inject(RemoteActionService);
  private readonly loadingService = inject(LoadingService);
  private readonly alertService = inject(AlertService);
  private readonly errorService = inject(ErrorService);
  private readonly errorHandlers = inject(NOXErrorHandlerService);
  private readonly keyboard = inject(OnScreenKeyboard);
  private readonly container = viewChild.required<ElementRef<HTMLElement>>('container');
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly appState = inject(AppState);
  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);
  private readonly platform = inject(Platform);
  /**
   * The look-ahead starts with the component; the function it returns is kept to end it in
   * `ngOnDestroy`.
   */
  private readonly stopLocating = inject(LocationService).lookAhead();
  /**
   * Set once the last save is settled or under way, and never taken back. It holds off saves in
   * passing and the one on destruction.
   */
  private isLeft = false;
  /**
   * Remembers the first failed save on leaving, so that a full disk, say, cannot hold the user in
   * the form for ever.
   */
  private hasFailedToSave = false;
  /**
   * Covers the whole submit, including the summary, during which no indicator of this component is
   * up.
   */
  private isBusy = false;

  /**
   * The data task is looked at after the page has turned, as its failure is kept in the session
   * and not thrown.
   */
  private readonly turnPage = underIndicator(this.loadingService, async (params: PagingParams) => {
    await this.session()?.turnPage(params);
    await this.warnOfDataTask();
  });
  private readonly check = underIndicator(this.loadingService, (session: FormSession) =>
    this.isReady(session),
  );
  /**
   * Kept apart from `check` because the summary comes between the two and needs the user, who
   * could not work under an indicator.
   */
  private readonly deliver = underIndicator(
    this.loadingService,
    (session: FormSession, signatures: Values | undefined) => this.send(session, signatures),
  );

  constructor() {
    super();
    // Runs again when the session is replaced or finishes. The cleanup then ends the watch on the
    // old one, so a submitted form is not saved by later typing.
    effect((onCleanup) => {
      const session = this.session();
      if (!session || session.isFinished() || this.definition().flag('doNotPersistData')) return;
      onCleanup(
        saveAfterTyping(
          () => session.group.raw(),
          () => void this.saveInPassing(session),
        ),
      );
    });
  }

  ngOnInit(): void {
    void this.resizeByToolkit(true);
    const inactive = this.appState.changes$.pipe(filter((isActive) => !isActive));
    void this.manageSubscription(inactive.subscribe(() => void this.save()));
    void this.manageSubscription(
      this.platform.backButton.subscribeWithPriority(BACK_PRIORITY, (next) => {
        // Handing on to `next` lets the page above react to Back; without it the hidden form would
        // close instead.
        if (this.isCovered()) next();
        else void this.leave();
      }),
    );
    void this.restart();
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.stopLocating();
    void this.resizeByToolkit(false);
    // Covers ways out that did not pass through `cancelDynForm` or `conclude`, such as the
    // browser's Back.
    if (!this.isLeft) void this.save();
  }

  /** Also for a new form after the last one was submitted. */
  async restart(): Promise<void> {
    this.session.set(undefined);
    this.showValidationErrors.set(false);
    try {
      await this.start();
    } catch (error) {
      // Only a missing object is explained here, with an alert that closes the form. Other errors
      // go on to the caller.
      if (error instanceof MissingObjectError) return this.refuse('NO-OBJECT');
      throw error;
    }
    if (this.definition().flag('needsCurrentData') && this.remoteActions.remoteActions$.value?.length)
      await this.refuse('NEEDCURRENTDATA');
    await this.warnOfDataTask();
  }

  /**
   * Stores what is entered, before the screen closes the form. Gives whether it may: the user is told first when that
   * fails, and leaves with the next attempt.
   */
  async cancelDynForm(): Promise<boolean> {
    if (!this.definition().flag('doNotPersistData')) {
      const saveAtEnd = underIndicator(
        this.loadingService,
        () => this.save(),
        () => this.text('COMPONENT.DYNFORM.LOADING.SAVING-FORM-DATA'),
      );
      // The first failure returns false and the form stays. On the next attempt `hasFailedToSave`
      // is already true, so the method goes on and returns true even if saving fails again.
      if ((await saveAtEnd()) === false && !this.hasFailedToSave) {
        this.hasFailedToSave = true;
        return false;
      }
    }
    // From here leaving the app no longer triggers a save, and Back is no longer handled by this
    // form.
    this.unsubscribeSubscriptions();
    this.isLeft = true;
    return true;
  }

  /** The form is submitted, or goes on elsewhere: ends when nothing is saved from here any more. */
  async conclude(): Promise<void> {
    if (this.isLeft) return;
    // Set before the save, so that neither a save in passing nor the destruction of the component
    // starts another one meanwhile. A second call returns at once.
    this.isLeft = true;
    await this.save();
  }

  protected async onSubmit(shouldReopen = false): Promise<void> {
    const session = this.session();
    // Ignores a tap while nothing is loaded, while another submit runs, and after the form was
    // sent.
    if (!session || this.isBusy || session.isFinished()) return;
    this.isBusy = true;
    try {
      if (!(await this.check(session))) return this.showFirstFault();
      if (this.definition().flag('showSaveAndCloseButton')) {
        this.submitted.emit({ success: true, reopen: false });
        return;
      }
      // A form without a summary goes on with an empty object and so without signatures. Undefined
      // means that the user did not confirm, and ends the submit.
      const preview = this.definition().flag('showPreview') ? await this.preview.show(session) : {};
      if (!preview || !(await this.deliver(session, preview.signatures))) return;
      const doubleBack = this.definition().flag('doubleBack');
      // The new form is loaded before the event goes out, and `isBusy` still holds until then, so
      // it cannot be submitted half loaded.
      if (shouldReopen) await this.restart();
      this.submitted.emit({ success: true, reopen: shouldReopen, doubleBack });
    } finally {
      this.isBusy = false;
    }
  }

  /**
   * Most forms are there before an indicator would be. No form shows while one comes or goes: it takes the focus, and what
   * is typed then is lost.
   */
  private async start(): Promise<void> {
    const opened = this.openSession();
    // If opening takes 100 ms, the race gives true and no indicator appears. If it takes 800 ms,
    // the race gives false at 300 and the indicator stays for the rest. An error in opening within
    // that time ends the race and is thrown.
    const isThere = await Promise.race([opened.then(() => true), NOXUtils.wait(PATIENCE).then(() => false)]);
    if (!isThere) await underIndicator(this.loadingService, () => opened)();
    // Set only after the indicator has gone. The same promise is awaited again, so the session is
    // not opened twice.
    this.session.set(await opened);
  }

  private async openSession(): Promise<FormSession> {
    const session = await this.sessions.open({
      // The original stays as it is for the next one.
      form: this.form().copy(),
      targetRef: this.targetRef(),
      object: this.object(),
      data: this.formData(),
      reopened: this.reopen() ? { acid: this.acId(), acukey: this.acukey() } : undefined,
    });
    // The fields are listened to before editing starts, so an event raised by `startEditing` is
    // not lost.
    for (const field of session.fields)
      void this.manageSubscription(field.eventEmitter.subscribe((event) => void this.formFieldEvent(event)));
    session.startEditing();
    return session;
  }

  protected referenceTimeChanged(time: number): void {
    this.session()?.setReferenceTime(time);
  }

  private async formFieldEvent({ type, params }: FieldEvent): Promise<void> {
    if (type === 'paging') await this.turnPage(params as PagingParams);
    else this.logger.warn(NAME, '- a field reports what nobody knows', type);
  }

  /** The user hears of a failure when leaving or submitting, not in the middle of a word. */
  private async saveInPassing(session: FormSession): Promise<void> {
    // A save planned while typing may come due after the form was closed, and would store it once
    // more.
    if (this.isLeft) return;
    try {
      await session.save();
    } catch (error) {
      this.logger.error(NAME, '- could not save the form in passing', error);
    }
  }

  /** Gives whether what is entered is stored. */
  private async save(isManual = false): Promise<boolean> {
    // Without a session there is nothing to store and the result is true, so a form can be left
    // while it is still loading.
    try {
      await this.session()?.save(isManual);
      return true;
    } catch (error) {
      await this.explain(error);
      return false;
    }
  }

  private async isReady(session: FormSession): Promise<boolean> {
    // Called on its own line because behind `&&` an invalid group would skip it. A true result
    // counts as a fault, even if each control is valid.
    const isPicked = this.picks.check();
    const isValid = session.group.valid() && !isPicked;
    // Saves in either case, but marks the save as the user's own only for a valid form that ends
    // with saving. A failed save makes the form not ready.
    const isSaved = await this.save(isValid && this.definition().flag('showSaveAndCloseButton'));
    this.showValidationErrors.set(!isValid);
    return isValid && isSaved;
  }

  private showFirstFault(): void {
    const show = () => void showFirstFault(this.container().nativeElement, this.tables);
    // The messages are drawn only after `showValidationErrors` has changed, so the search has to
    // wait for that rendering. The injector is passed as this runs outside the construction of the
    // component.
    afterNextRender(show, { injector: this.injector });
  }

  private async send(session: FormSession, signatures: Values | undefined): Promise<boolean> {
    let screenshotPath: string;
    try {
      // The picture comes first and has its own error text; if it fails, nothing is submitted and
      // the form stays open.
      screenshotPath = await this.takeScreenshot();
    } catch (error) {
      await this.errorService.showErrorAlert(await this.text('COMPONENT.DYNFORM.ERRORS.SCREENSHOT'), error);
      return false;
    }
    try {
      await session.submit({ screenshotPath, signatures, pin: this.pin(), followUp: this.followUp() });
      return true;
    } catch (error) {
      await this.explain(error);
      return false;
    }
  }

  private async takeScreenshot(): Promise<string> {
    if (this.definition().flag('skipformscreenshot')) return this.screenshot.take(undefined);
    // What is out of sight is not drawn otherwise.
    this.tables.areWhole.set(true);
    try {
      await new Promise<void>((resolve, reject) => {
        // The browser's Back works also under the indicator, which would stay for ever.
        const giveUp = () => reject(new Error('The form was left before its picture was taken'));
        // The form may be gone already, for instance when it was left during the summary.
        // Otherwise, rendering and destruction race, and whichever comes first settles the
        // promise; the other then has no effect.
        if (this.destroyRef.destroyed) return giveUp();
        this.destroyRef.onDestroy(giveUp);
        afterNextRender(() => resolve(), { injector: this.injector });
      });
      return await this.screenshot.take(this.container().nativeElement);
    } finally {
      // Also after a failure, so that the tables do not stay fully drawn while the user goes on.
      this.tables.areWhole.set(false);
    }
  }

  private async explain(error: unknown): Promise<void> {
    // A handler that knows the error gives a result to show; without one, the general text is
    // shown with the error.
    const result = await this.errorHandlers.handleError(error);
    if (result) await this.errorService.showErrorHandlerResult(result);
    else await this.errorService.showErrorAlert(await this.text('COMPONENT.DYNFORM.ERRORS.FORM'), error);
  }

  /** Another page lies above the form's. The toolkit keeps both. */
  private isCovered(): boolean {
    return this.element.closest('.ion-page-hidden') !== null;
  }

  private readonly leave = oneAtATime(async () => {
    // Emits nothing after a first failed save, so the screen keeps the form open until the next
    // attempt.
    if (await this.cancelDynForm()) this.submitted.emit({ success: false, reopen: false });
  });

  /**
   * Does not set `isLeft`: if a session is loaded, it is still saved when the component is
   * destroyed.
   */
  private readonly giveUp = (): void => this.submitted.emit({ success: false, reopen: false });

  private async warnOfDataTask(): Promise<void> {
    const failure = this.session()?.dataTaskFailure();
    if (!failure) return;
    // Cleared before the alert, so that the same failure is not reported again after the next page
    // turn.
    this.session()?.dataTaskFailure.set(undefined);
    if (failure.error instanceof MissingObjectError) return this.refuse('NO-OBJECT');
    const message = await this.text('COMPONENT.DYNFORM.ERRORS.DATATASK');
    await this.errorService.showWarningAlert(message, failure.error, {
      cancelText: await this.text('COMPONENT.DYNFORM.ERRORS.ALERT.BACKBUTTON.TITLE'),
      cancelFunc: this.giveUp,
    });
  }

  /** Nothing but the button closes this alert, and the form with it: it would lack what it needs. */
  private async refuse(reason: 'NEEDCURRENTDATA' | 'NO-OBJECT'): Promise<void> {
    // The reason becomes part of the text's key: `NO-OBJECT` is looked up as
    // `COMPONENT.DYNFORM.ERRORS.NO-OBJECT`.
    await this.alertService.show({
      title: await this.text('COMMON.ERROR.WARNING'),
      subtitle: await this.text(`COMPONENT.DYNFORM.ERRORS.${reason}`),
      onCancel: this.giveUp,
      backdropDismiss: false,
      cancel: await this.text('COMPONENT.DYNFORM.ERRORS.ALERT.BACKBUTTON.TITLE'),
    });
  }

  private async resizeByToolkit(isActive: boolean): Promise<void> {
    try {
      await this.keyboard.resizeByToolkit(isActive);
    } catch (error) {
      // Only logged, as the callers do not wait for the result and the form can be filled in
      // regardless.
      this.logger.warn(NAME, '- could not change how the keyboard makes room', error);
    }
  }

  private text(key: string): Promise<string> {
    return loadedText(this.translate, key);
  }
}
