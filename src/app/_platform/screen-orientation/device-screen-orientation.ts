/*
 * Passes calls on to Capacitor's orientation plugin and turns its change event into a stream
 * without values: whoever needs the new orientation asks `current()`.
 */
import { ScreenOrientation as Plugin } from '@capacitor/screen-orientation';
import { Observable } from 'rxjs';
import type { OrientationName, ScreenOrientation } from './screen-orientation';

/** Serves phones and browsers alike. */
export class DeviceScreenOrientation implements ScreenOrientation {
  readonly changes$ = new Observable<void>((subscriber) => {
    const listener = Plugin.addListener('screenOrientationChange', () => subscriber.next());
    // Adding the listener is asynchronous, so removal waits for its handle.
    return () => void listener.then(({ remove }) => remove());
  });

  async current(): Promise<OrientationName> {
    return (await Plugin.orientation()).type;
  }

  lock(orientation: OrientationName): Promise<void> {
    return Plugin.lock({ orientation });
  }

  unlock(): Promise<void> {
    return Plugin.unlock();
  }
}
