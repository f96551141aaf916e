import { convertStringBool } from '../_util/functions/convert-string-bool';
import { isDict, isString, toText } from '../_util/functions/values';
import { XmlElement } from '../_util/functions/xml-element';
import { isTrue, member, readOnly, withDatabagProperties } from './databag-properties';
import type { Databag } from './kez-object';
import { objectId } from './kez-record';

/** Texts of a definition and their translations, by language. */
export type FormTranslations = Record<string, Record<string, string>>;

/** A form as the server defines it. */
export class DynForm extends withDatabagProperties({
  /** The back end sends back a file of what was submitted. */
  isBackSyncing: readOnly(member('isbacksyncing', isTrue)),
  isBackSyncingPdf: readOnly(member('isbacksyncingpdf', isTrue)),
  isBackSyncingXls: readOnly(member('isbacksyncingxls', isTrue)),
}) {
  name?: string;
  /** Offered when the delivery at a stop is finished. */
  showatfinishdialog = false;
  /** How long what was entered stays in the form: "REQUEST", "DAY", "WEEK" or "JOB". */
  expiration?: string;
  /** By which other forms refer to it. */
  extid?: string;
  /** XML */
  formdata = '';
  formTranslations?: FormTranslations | undefined;
  private root?: XmlElement;

  static fromDto(dto: Databag, databag?: Databag): DynForm {
    const form = new DynForm(objectId(dto, 'kez/DynForm'), toText(dto['label']));
    form.name = toText(dto['name']);
    form.showatfinishdialog = convertStringBool(dto['showatfinishdialog']);
    form.expiration = toText(dto['expiration']);
    form.extid = toText(dto['extid']);
    form.formdata = toText(dto['formdata']);
    form.formTranslations = readTranslations(dto['formtranslations']);
    return form.withDatabag(databag ?? dto);
  }

  /**
   * The root element, read when the form is first needed.
   * @throws when the definition is not well-formed
   */
  get form(): XmlElement {
    return (this.root ??= XmlElement.parse(this.formdata));
  }

  /** For whoever fills the form in: the parser writes the resolved defaults into its elements. */
  override copy(): this {
    const copy = super.copy();
    copy.root = this.form.copy();
    return copy;
  }
}

/** A form without readable translations is shown as it is written. */
function readTranslations(json: unknown): FormTranslations | undefined {
  try {
    const translations: unknown = isString(json) && json ? JSON.parse(json) : undefined;
    if (!isDict(translations)) return undefined;
    return Object.fromEntries(
      Object.entries(translations).map(([language, texts]) => [language, textsOf(texts)]),
    );
  } catch {
    return undefined;
  }
}

function textsOf(texts: unknown): Record<string, string> {
  return Object.fromEntries(
    Object.entries(isDict(texts) ? texts : {}).map(([key, text]) => [key, toText(text)]),
  );
}
