/*
 * Turns the push plugin's callbacks into streams and promises. Each subscription to `messages$` or
 * `taps$` adds its own listener to the plugin and takes it off again when it ends.
 */
import type { PluginListenerHandle } from '@capacitor/core';
import { PushNotifications } from '@capacitor/push-notifications';
import { Observable } from 'rxjs';
import type { PushMessaging, ReceivedMessage } from './push-messaging';

export class PhonePushMessaging implements PushMessaging {
  readonly isAvailable = true;

  readonly messages$ = new Observable<ReceivedMessage>((subscriber) =>
    removing(
      PushNotifications.addListener('pushNotificationReceived', (message) => subscriber.next(message)),
    ),
  );

  readonly taps$ = new Observable<{ actionId: string; inputValue?: string }>((subscriber) =>
    removing(
      PushNotifications.addListener('pushNotificationActionPerformed', ({ actionId, inputValue }) =>
        subscriber.next({ actionId, inputValue }),
      ),
    ),
  );

  async askForPermission(): Promise<boolean> {
    const { receive } = await PushNotifications.checkPermissions();
    // Only 'prompt' leads to the system's question: 'granted' gives true and 'denied' gives false
    // without one.
    if (receive !== 'prompt') return receive === 'granted';
    return (await PushNotifications.requestPermissions()).receive === 'granted';
  }

  /** The plugin answers with an event, which only those hear who listened before. */
  register(): Promise<string> {
    return new Promise((resolve, reject) => {
      const listening = Promise.all([
        PushNotifications.addListener('registration', ({ value }) => resolve(value)),
        PushNotifications.addListener('registrationError', ({ error }) => reject(new Error(error))),
      ]);
      // The order matters: both listeners are in place before the plugin is asked. A failure to
      // add them or to start registering rejects the same promise.
      listening.then(() => PushNotifications.register()).catch(reject);
    });
  }
}

function removing(listener: Promise<PluginListenerHandle>): () => void {
  // The handle arrives later than the subscription, so an early unsubscribe waits for it and then
  // removes the listener.
  return () => void listener.then((handle) => handle.remove());
}
