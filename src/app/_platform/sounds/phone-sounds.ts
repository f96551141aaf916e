import { NativeAudio } from '@capacitor-community/native-audio';
import { sharedAttempt } from '../../_util/functions/shared-attempt';
import type { Sounds } from './sounds';

export class PhoneSounds implements Sounds {
  /** The driver's music goes on beside them. */
  private readonly configure = sharedAttempt(() => NativeAudio.configure({ fade: false, focus: false }));

  async load(name: string, volume: number): Promise<void> {
    await this.configure();
    await NativeAudio.preload({
      assetId: name,
      // The native projects keep the app's files there.
      assetPath: `public/assets/sounds/${name}.mp3`,
      audioChannelNum: 1,
      volume,
      isUrl: false,
    });
  }

  play(name: string): Promise<void> {
    return NativeAudio.play({ assetId: name, time: 0 });
  }
}
