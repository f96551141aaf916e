import { Injectable } from '@angular/core';
import { Sounds } from '../../_platform/sounds/sounds';
import { Vibration } from '../../_platform/vibration/vibration';
import { sharedAttempt } from '../../_util/functions/shared-attempt';

/** The names are part of form definitions, with the old misspelling. */
export enum AudioFeedback {
  SUCCESS = 'success',
  FAILURE = 'failure',
  TOOGLE = 'toggle',
}

const VOLUME = 0.8;

/** What users feel and hear while their eyes are on the goods. */
@Injectable({ providedIn: 'root' })
export class HapticsService {
  private readonly load: Record<AudioFeedback, () => Promise<void>>;

  constructor(
    private readonly vibration: Vibration,
    private readonly sounds: Sounds,
  ) {
    const loadOnce = (sound: AudioFeedback) => sharedAttempt(() => this.sounds.load(sound, VOLUME));
    this.load = {
      [AudioFeedback.SUCCESS]: loadOnce(AudioFeedback.SUCCESS),
      [AudioFeedback.FAILURE]: loadOnce(AudioFeedback.FAILURE),
      [AudioFeedback.TOOGLE]: loadOnce(AudioFeedback.TOOGLE),
    };
  }

  vibrate(): Promise<void> {
    return this.vibration.vibrate();
  }

  /** Fails when the sound cannot be loaded or played, as in a browser that no one has touched yet. */
  async playAudioFeedback(sound: AudioFeedback): Promise<void> {
    await this.load[sound]();
    await this.sounds.play(sound);
  }
}
