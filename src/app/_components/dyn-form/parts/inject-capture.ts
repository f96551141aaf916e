import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { ErrorService } from '../../../_services/error-handler/error.service';
import { LoggingService } from '../../../_services/logging/logging.service';
import { loadedText } from '../../../_services/texts/texts';
import { messageOf } from '../../../_util/functions/error-details';
import { oneAtATime } from '../../../_util/functions/one-at-a-time';

/**
 * For the buttons of a field's view that take a photo or a signature: gives what runs such work, one at a time, and tells
 * the user of a failure.
 */
export function injectCapture(kind: 'PHOTO' | 'SIGNATURE'): (work: () => Promise<void>) => Promise<void> {
  const translate = inject(TranslateService);
  const logger = inject(LoggingService);
  const errorService = inject(ErrorService);
  return oneAtATime(async (work) => {
    try {
      await work();
    } catch (error) {
      const text = await loadedText(translate, `COMPONENT.${kind}.ERRORS.CREATE`);
      logger.error('Capture', text, messageOf(error));
      await errorService.showErrorAlert(text, error);
    }
  });
}
