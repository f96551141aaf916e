/*
 * Turns the options element of an advice definition into plain read-only data. Absent texts become
 * empty strings, so the model can use them without checks; only the subject can be undefined.
 */
import type { XmlElement } from '../../../../_util/functions/xml-element';

export interface TemplateParam {
  readonly label: string;
  /** The text in the message that the value replaces. */
  readonly placeholder: string;
  /**
   * Used until the user types something; empty if the definition gives none.
   */
  readonly defValue: string;
  /** "input", "select" or "placeholder", which the app fills in by itself. */
  readonly type: string;
  /** Of the keyboard. */
  readonly mode: string;
  /**
   * Empty unless the definition lists selectoptions.
   */
  readonly selectOptions: readonly string[];
  /**
   * What the placeholder parser is asked for; it matters only for the type "placeholder".
   */
  readonly placeholderkey: string;
}

export interface AvisoOption {
  readonly name: string;
  readonly reasonCode: string;
  readonly message: { readonly subject: string | undefined; readonly body: string };
  readonly templateParams: readonly TemplateParam[];
}

export function readAvisoOption(element: XmlElement): AvisoOption {
  // The body is trimmed because definitions may indent it; line breaks inside it remain.
  const message = element.child('message');
  return {
    name: textOf(element, 'name'),
    reasonCode: textOf(element, 'reasoncode'),
    message: { subject: message?.attribute('subject'), body: message?.text.trim() ?? '' },
    templateParams: element.children('templateparams').map((param) => ({
      label: textOf(param, 'label'),
      placeholder: textOf(param, 'placeholder'),
      defValue: textOf(param, 'defvalue'),
      type: textOf(param, 'type'),
      mode: textOf(param, 'mode') || 'text',
      selectOptions: param.children('selectoptions').map(({ text }) => text),
      placeholderkey: textOf(param, 'placeholderkey'),
    })),
  };
}

/**
 * A missing child and an empty one give the same result.
 */
function textOf(element: XmlElement, name: string): string {
  return element.child(name)?.text ?? '';
}
