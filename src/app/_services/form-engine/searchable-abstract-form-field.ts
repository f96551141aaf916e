import type { KEZObject } from '../../_model/kez-object';
import { formatLabelString, objectResolver } from '../../_util/functions/label-format';
import type { XmlElement } from '../../_util/functions/xml-element';
import { AddedRowsFormField } from './added-rows-form-field';
import type { FieldContext } from './field-context';

interface LabelFormat {
  /** Such as "{0} {1}". */
  format: string;
  keys: string[];
}

/** A field whose rows the user picks by typing: the definition may say what is shown and what is searched. */
export abstract class SearchableAbstractFormField extends AddedRowsFormField {
  /** How many letters start a search. */
  readonly minQueryLength = this.element.number('minQueryLength', 3);
  /** In milliseconds, after the last one. */
  readonly debounceTime = this.element.number('debounceTime', 500);
  private readonly searchLabel: LabelFormat | undefined;
  private readonly searchKeywords: LabelFormat | undefined;

  constructor(element: XmlElement, context: FieldContext, namePostfixes?: readonly string[]) {
    super(element, context, namePostfixes);
    this.searchLabel = readFormat(element, 'searchLabel');
    this.searchKeywords = this.searchLabel && (readFormat(element, 'searchKeywords') ?? this.searchLabel);
  }

  get hasCustomSearchLabel(): boolean {
    return this.searchLabel !== undefined;
  }

  getSearchLabel(object: KEZObject, defaultText: string): string {
    return render(object, this.searchLabel) ?? defaultText;
  }

  getSearchKeywords(object: KEZObject, defaultText: string): string {
    return render(object, this.searchKeywords) ?? defaultText;
  }
}

/** Counts only when both of its attributes are there. */
function readFormat(element: XmlElement, name: string): LabelFormat | undefined {
  const format = element.attribute(`${name}Format`);
  const keys = element.list(`${name}Keys`);
  return format && keys.length ? { format, keys } : undefined;
}

function render(object: KEZObject, label: LabelFormat | undefined): string | undefined {
  return label && formatLabelString(label.format, label.keys, object, objectResolver);
}
