import { Injectable } from '@angular/core';
import { isDict } from '../../_util/functions/values';
import type { KEZAction } from '../../_model/kez-action';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { AudioFeedback, HapticsService } from '../haptics/haptics.service';
import { LoggingService } from '../logging/logging.service';
import { ToastService } from '../toast/toast.service';
import type { KEZEvent, KEZEventHandlerListener } from './kez-event';

const NAME = 'EventService';
/** A code with it is an action for the app itself. */
const ACTION_KEYWORD = '#kezapp';
const SHOW_WARNING = 'kezmc.service.eventservice.no-listener-processed-event.show-warning';

interface Registration {
  readonly id: string;
  readonly listener: KEZEventHandlerListener;
  priority: number;
}

/** Brings what the user scans to the screen or form field that wants it. */
@Injectable({ providedIn: 'root' })
export class EventService {
  private registrations: readonly Registration[] = [];
  private executeAction?: (action: KEZAction) => Promise<void>;

  constructor(
    private readonly logger: LoggingService,
    private readonly appParameterService: AppParameterService,
    private readonly haptics: HapticsService,
    private readonly toast: ToastService,
  ) {}

  /** Gives the id under which the listener is removed again. */
  registerListener(listener: KEZEventHandlerListener, priority = 0): string {
    const id = crypto.randomUUID();
    this.registrations = [...this.registrations, { id, listener, priority }];
    return id;
  }

  updateListenerPriority(id: string, priority: number): void {
    const registration = this.registrations.find((one) => one.id === id);
    if (registration) registration.priority = priority;
  }

  removeListener(id: string | undefined): void {
    this.registrations = this.registrations.filter((one) => one.id !== id);
  }

  /** The action engine installs it; it needs services that send events themselves. */
  setExecuteActionFunction(execute: (action: KEZAction) => Promise<void>): void {
    this.executeAction = execute;
  }

  /** Ends when the event has found its listener. Fails when a listener fails. */
  async sendEvent(event: KEZEvent): Promise<void> {
    this.logger.log(NAME, '- event', event, 'for', this.registrations.length, 'listeners');
    if (event.message.includes(ACTION_KEYWORD)) return this.runAction(event.message);
    if (!(await this.offer(event))) await this.reportUnused(event);
  }

  private async runAction(message: string): Promise<void> {
    this.logger.log(NAME, '- Kez.app Action found - forward to Action Interpreter');
    const action: unknown = JSON.parse(message);
    if (!isAction(action)) throw new Error('The scanned code holds no action');
    if (!this.executeAction) throw new Error('The app is not ready for actions yet');
    await this.executeAction(action);
  }

  private async offer(event: KEZEvent): Promise<boolean> {
    let isUsed = false;
    for (const { id, listener } of this.inOrder()) {
      // It may have closed while the ones before it were at work.
      if (!this.registrations.some((one) => one.id === id)) continue;
      if (isUsed) {
        await listener.notifyProcessedEventByOtherListener();
      } else if (await listener.processEvent(event)) {
        this.logger.log(
          NAME,
          '- listener',
          id,
          'successfully processed the event - abort event listener queue',
        );
        isUsed = true;
      }
    }
    return isUsed;
  }

  /** Of those with the same priority the one opened last is in front of the user. */
  private inOrder(): Registration[] {
    return [...this.registrations].reverse().sort((one, other) => other.priority - one.priority);
  }

  private async reportUnused({ message }: KEZEvent): Promise<void> {
    this.logger.log(NAME, '- no listener was interested in the event');
    const isShown = this.appParameterService.appParameters$.value?.getBooleanParameter(SHOW_WARNING, true);
    if (isShown === false) return;
    this.haptics
      .playAudioFeedback(AudioFeedback.FAILURE)
      .catch((error: unknown) => this.logger.error(NAME, '- Error while playing audio feedback', error));
    // In German for everybody: so support knows it from the users' reports.
    await this.toast.show(`Event konnte nicht verarbeitet werden: ${message}`, 'long');
  }
}

/** Whether it has a known type is for the action engine to say. */
function isAction(value: unknown): value is KEZAction {
  return isDict(value);
}
