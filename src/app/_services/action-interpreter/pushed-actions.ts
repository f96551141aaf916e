/*
 * Turns messages from the server into actions: readAction takes the action out of a message, and
 * run hands it to the interpreter once the app is initialized. All of it starts from the
 * subscription in the constructor, so an instance has to be created for messages to be handled.
 */
import { Injectable } from '@angular/core';
import { filter, firstValueFrom } from 'rxjs';
import { errorSummary } from '../../_util/functions/error-details';
import { fromJson } from '../../_util/functions/from-json';
import { isDict, isString, textMember } from '../../_util/functions/values';
import { InitializeStatus } from '../initialize/initialize-aware';
import { InitializeService } from '../initialize/initialize.service';
import { LoggingService } from '../logging/logging.service';
import { PushMessage, PushNotificationsService } from '../push-notifications/push-notifications.service';
import { ActionInterpreterService } from './action-interpreter.service';
import type { KEZAction } from '../../_model/kez-action';

/** Runs what the server's messages ask the app to do, once the app has loaded its data. */
@Injectable({ providedIn: 'root' })
export class PushedActions {
  constructor(
    private readonly logger: LoggingService,
    private readonly actionInterpreter: ActionInterpreterService,
    private readonly initializeService: InitializeService,
    pushNotifications: PushNotificationsService,
  ) {
    // Messages are not queued: several that arrive early wait side by side. Failures end in the
    // catch of run.
    pushNotifications.notification.subscribe((message) => void this.run(message));
  }

  private async run({ data }: PushMessage): Promise<void> {
    try {
      const action = readAction(data['kezmessage']);
      if (!action) return;
      const isInitialized = filter((status) => status === InitializeStatus.INITIALIZED);
      // Takes the first matching status and unsubscribes. If the stream completes without one,
      // this throws, and the error is logged below.
      await firstValueFrom(this.initializeService.appStatus$.pipe(isInitialized));
      await this.actionInterpreter.executeAction(action);
    } catch (error) {
      this.logger.error('PushedActions', '- Error executing the action of a message', errorSummary(error));
    }
  }
}

/**
 * Accepts the content as JSON text or as an object. {"#kezapp": {"code": "sow"}} gives { type:
 * 'action', target: 'sow' }; without a code there is no action. Params that are not a dictionary
 * are left off, as spreading false adds nothing.
 */
function readAction(kezmessage: unknown): KEZAction | undefined {
  const content = isString(kezmessage) ? fromJson(kezmessage) : kezmessage;
  const pushed = isDict(content) ? content['#kezapp'] : undefined;
  const target = textMember(pushed, 'code');
  if (!isDict(pushed) || !target) return undefined;
  const { params } = pushed;
  return { type: 'action', target, ...(isDict(params) && { params }) };
}
