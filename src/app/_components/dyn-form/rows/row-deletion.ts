import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AlertService } from '../../../_services/alert/alert.service';
import type { ControlGroup } from '../../../_services/form-engine/controls/control-group';
import { loadedText } from '../../../_services/texts/texts';
import type { RowAction } from './table-rules';

interface RowDeletion {
  /** Keys of texts. The title is the button's text, too. */
  title: string;
  message: string;
  /** What tells the row from others, as it stands behind the message. */
  describe?: (row: ControlGroup) => string;
  /** The same for a message that has a place for it. */
  description?: (row: ControlGroup) => string;
  remove: (row: ControlGroup) => void;
}

/** Called in a constructor. Gives the bin of a table, which asks before a row goes. */
export function injectRowDeletion(): (deletion: RowDeletion) => RowAction {
  const translate = inject(TranslateService);
  const alerts = inject(AlertService);
  const ask = async ({ title, message, describe, description, remove }: RowDeletion, row: ControlGroup) => {
    const heading = await loadedText(translate, title);
    const name = description?.(row);
    // The texts, also those that a company has in their place, call it one or the other.
    const question = await loadedText(translate, message, { name, description: name });
    await alerts.show({
      title: heading,
      message: question + (describe?.(row) ?? ''),
      confirm: heading,
      onConfirm: () => remove(row),
    });
  };
  return (deletion) => ({
    icon: 'trash-outline',
    color: 'danger',
    name: deletion.title,
    run: (row) => void ask(deletion, row),
  });
}
