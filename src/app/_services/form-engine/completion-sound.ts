import type { XmlElement } from '../../_util/functions/xml-element';
import { AudioFeedback, HapticsService } from '../haptics/haptics.service';
import type { LoggingService } from '../logging/logging.service';

const NAME = 'CompletionSound';
const SOUNDS = new Map<string | undefined, AudioFeedback>(Object.entries(AudioFeedback));

/** Tells users whose eyes are on the goods that scans have completed a row. */
export class CompletionSound {
  private readonly checkAudioFeedback: AudioFeedback;

  constructor(
    element: XmlElement,
    private readonly haptics: HapticsService,
    private readonly logger: LoggingService,
  ) {
    this.checkAudioFeedback = SOUNDS.get(element.attribute('checkAudioFeedback')) ?? AudioFeedback.TOOGLE;
  }

  /** Never fails: the row is complete without a sound, too. */
  async play(): Promise<void> {
    try {
      await this.haptics.playAudioFeedback(this.checkAudioFeedback);
    } catch (error) {
      this.logger.warn(NAME, 'Error while playing audio feedback', error);
    }
  }
}
