import type { Observable } from 'rxjs';
import type { ReceivedMessage } from '../../_platform/push-messaging/push-messaging';

export interface PushRegistration {
  /** Absent when the registration failed; a secret: never log it. */
  id?: string;
  /** "FCM" on phones, empty in a browser. */
  type?: string;
}

export interface PushMessage extends ReceivedMessage {
  data: Record<string, unknown>;
  /** The data's "additionalData". */
  notification?: Record<string, unknown>;
}

/** Messages that the server sends, also to an app in the background. */
export abstract class PushNotificationsService {
  /** Settles once the registration has succeeded or failed; that may take until the user has answered. */
  abstract readonly regId: Promise<PushRegistration>;
  /** Each message from now on. */
  abstract readonly notification: Observable<PushMessage>;
}
