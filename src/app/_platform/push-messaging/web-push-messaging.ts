/*
 * Answers for a platform without push messages: permission is refused without asking, the streams
 * neither emit nor complete, and registering fails.
 */
import { NEVER } from 'rxjs';
import type { PushMessaging } from './push-messaging';

/** The server knows no way to a browser. */
export class WebPushMessaging implements PushMessaging {
  readonly isAvailable = false;
  readonly messages$ = NEVER;
  readonly taps$ = NEVER;

  async askForPermission(): Promise<boolean> {
    return false;
  }

  async register(): Promise<string> {
    throw new Error('There are no push messages in the browser');
  }
}
