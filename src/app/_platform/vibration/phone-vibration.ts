/*
 * Vibrates through the haptics plugin, for the plugin's own default duration since none is passed.
 */
import { Haptics } from '@capacitor/haptics';
import type { Vibration } from './vibration';

export class PhoneVibration implements Vibration {
  vibrate(): Promise<void> {
    return Haptics.vibrate();
  }
}
