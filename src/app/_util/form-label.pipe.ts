import { Pipe, PipeTransform } from '@angular/core';
import { FormTexts } from '../_services/texts/form-texts';
import { isUndefinedOrNull, toText } from './functions/values';

const REQUIRED_MARK = ' *';

/** Shows a text of a form definition in the user's language, or as it is while there is no translation. */
@Pipe({ name: 'formLabel', pure: false })
export class FormLabelPipe implements PipeTransform {
  constructor(private readonly texts: FormTexts) {}

  /** A list is shown with its entries joined. */
  transform(label: unknown, parameters?: Record<string, unknown>): string | undefined {
    if (isUndefinedOrNull(label)) return undefined;
    const text = toText(label);
    const mark = text.endsWith(REQUIRED_MARK) ? REQUIRED_MARK : '';
    const translation = this.texts.find(text.slice(0, text.length - mark.length), parameters);
    return translation ? translation + mark : text;
  }
}
