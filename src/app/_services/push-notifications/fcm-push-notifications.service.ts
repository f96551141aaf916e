/*
 * Registers the device for push messages and passes on what arrives. Setup starts in the
 * constructor, and its outcome is the promise `regId`. Each message is first merged with the data
 * the server sent, then published on `notification`, and last turned into a local notice unless it
 * is marked as silent. Failures in setup and handling are logged and do not reach the caller.
 */
import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import { PushMessaging, ReceivedMessage } from '../../_platform/push-messaging/push-messaging';
import { errorSummary } from '../../_util/functions/error-details';
import { isDict, isString, isValueSet, textMember } from '../../_util/functions/values';
import { LoggingService } from '../logging/logging.service';
import { CodeNotifications } from './code-notifications';
import { PushMessage, PushNotificationsService, PushRegistration } from './push-notifications.service';

const NAME = 'FcmPushNotificationsService';
const TYPE = 'FCM';

@Injectable({ providedIn: 'root' })
export class FcmPushNotificationsService implements PushNotificationsService {
  /**
   * A plain subject keeps nothing: a subscriber misses the messages published before it
   * subscribed.
   */
  readonly notification = new Subject<PushMessage>();
  readonly regId: Promise<PushRegistration>;

  constructor(
    private readonly logger: LoggingService,
    private readonly messaging: PushMessaging,
    private readonly codeNotifications: CodeNotifications,
  ) {
    // Setup runs once per instance, and everyone who awaits `regId` shares its result. Where
    // messaging is not available, nothing is subscribed or asked.
    this.regId = messaging.isAvailable
      ? this.setupPushNotifications()
      : Promise.resolve({ id: '', type: '' });
  }

  /** Never fails: requests wait for it. */
  private async setupPushNotifications(): Promise<PushRegistration> {
    this.logger.log(NAME, '- Setup Push Notifications');
    // Subscribed before the first await, so that messages are not missed while the user is being
    // asked. `receive` catches its own errors, so its promise can be dropped.
    this.messaging.messages$.subscribe((message) => void this.receive(message));
    this.messaging.taps$.subscribe(({ actionId, inputValue }) =>
      this.logger.log(NAME, '- Push notification action performed', actionId, inputValue),
    );
    try {
      // Without it the server still reaches the app, though not the user.
      if (!(await this.messaging.askForPermission())) this.logger.log(NAME, '- User denied permissions!');
    } catch (error) {
      this.logger.error(NAME, '- could not ask for the permission', errorSummary(error));
    }
    // A separate try, so that a failed question about the permission does not prevent the
    // registration.
    try {
      const id = await this.messaging.register();
      this.logger.log(NAME, '- Registered Push Notifications');
      return { id, type: TYPE };
    } catch (error) {
      this.logger.error(NAME, '- Error registering push notifications', errorSummary(error));
      // The missing `id` tells a failed registration from a successful one; the type is given in
      // both cases.
      return { type: TYPE };
    }
  }

  private async receive(received: ReceivedMessage): Promise<void> {
    this.logger.log(NAME, '- Received push notification', received);
    try {
      const message = withItsData(received);
      // Published before the notice is attempted, so subscribers also get messages whose body is
      // not JSON.
      this.notification.next(message);
      await this.notify(message);
    } catch (error) {
      this.logger.error(NAME, '- Error executing background push action', errorSummary(error));
    }
  }

  private async notify({ body }: PushMessage): Promise<void> {
    // A missing body becomes an empty text, which `JSON.parse` rejects just like plain text;
    // `receive` logs the error and no notice is shown.
    const content: unknown = JSON.parse(body ?? '');
    const action = isDict(content) ? content['#kezapp'] : undefined;
    // Without an action both values are undefined, so the call below still happens and logs the
    // missing code.
    const { slnt, notificationparams } = isDict(action) ? action : {};
    if (slnt) return;
    await this.codeNotifications.sendLocalNotificationForCode(textMember(action, 'code'), notificationparams);
  }
}

/** What the server sent along holds over what the system made of it. */
function withItsData(received: ReceivedMessage): PushMessage {
  const data = isDict(received.data) ? received.data : {};
  // Copies the received message, so the fields set below do not alter the original. `data` is an
  // object here even if the message brought none.
  const message: PushMessage = { ...received, data };
  if (isString(data['message'])) message.body = data['message'];
  if (isString(data['title'])) message.title = data['title'];
  if (isValueSet(data['count'])) message.badge = Number(data['count']);
  const notification = readAdditionalData(data['additionalData']);
  if (notification) message.notification = notification;
  return message;
}

/**
 * Parses the JSON text in `message`, if there is one, into a copy. If it is not valid JSON, the
 * additional data is dropped as a whole and the message gets no `notification` from it.
 */
function readAdditionalData(additionalData: unknown): Record<string, unknown> | undefined {
  if (!isDict(additionalData)) return undefined;
  const text = textMember(additionalData, 'message');
  if (!text) return additionalData;
  try {
    return { ...additionalData, message: JSON.parse(text) as unknown };
  } catch {
    return undefined;
  }
}
