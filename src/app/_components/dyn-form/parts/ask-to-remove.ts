/*
 * Loads the title, the message and the confirm label one after another, then shows an alert that
 * gets `remove` as its confirm handler. When a text fails to load, the promise rejects before the
 * alert appears.
 */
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
  await alerts.show({
    title: await text(`${question}.TITLE`),
    message: await text(`${question}.MESSAGE`),
    confirm: await text('COMMON.OK'),
    onConfirm: remove,
  });
}
