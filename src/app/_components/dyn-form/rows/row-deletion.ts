import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AlertService } from '../../../_services/alert/alert.service';
import { loadedText } from '../../../_services/texts/texts';

interface RowDeletion {
  /** Keys of texts. The title is the button's text, too. */
  title: string;
  message: string;
  /** What tells the row from others, as it stands behind the message. */
  row?: string;
  remove: () => void;
}

export type AskToDelete = (deletion: RowDeletion) => Promise<void>;

/** Called in a constructor. Gives the question that comes before a row goes. */
export function injectRowDeletion(): AskToDelete {
  const translate = inject(TranslateService);
  const alerts = inject(AlertService);
  return async ({ title, message, row = '', remove }) => {
    const heading = await loadedText(translate, title);
    const question = (await loadedText(translate, message)) + row;
    await alerts.showAlert(heading, undefined, question, heading, remove);
  };
}
