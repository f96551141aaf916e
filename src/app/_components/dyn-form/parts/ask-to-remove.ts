import type { TranslateService } from '@ngx-translate/core';
import type { AlertService } from '../../../_services/alert/alert.service';
import { loadedText } from '../../../_services/texts/texts';

/** @param question where the texts "TITLE" and "MESSAGE" stand */
export async function askToRemove(
  alerts: AlertService,
  translate: TranslateService,
  question: string,
  remove: () => void,
): Promise<void> {
  const text = (key: string) => loadedText(translate, key);
  await alerts.showAlert(
    await text(`${question}.TITLE`),
    undefined,
    await text(`${question}.MESSAGE`),
    await text('COMMON.OK'),
    remove,
  );
}
