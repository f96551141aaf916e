import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { PhoneSounds } from './phone-sounds';
import { WebSounds } from './web-sounds';

/** Short sounds of the app, each by the name of its file in `assets/sounds`. */
@Injectable({
  providedIn: 'root',
  useFactory: () => (Capacitor.isNativePlatform() ? new PhoneSounds() : new WebSounds()),
})
export abstract class Sounds {
  /**
   * Once for each sound, before it is played.
   * @param volume from 0 to 1, of the device's own
   */
  abstract load(name: string, volume: number): Promise<void>;
  /** From its start. */
  abstract play(name: string): Promise<void>;
}
