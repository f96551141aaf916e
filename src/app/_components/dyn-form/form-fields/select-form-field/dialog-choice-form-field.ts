/*
 * Reads from the definition how a choice in a dialog looks: the kind of dialog, whether several
 * options may be taken, and the texts with their translation flags. All of it is set once in the
 * constructor; a subclass brings the options and the suffix for the label.
 */
import { ChoiceFormField } from '../../../../_services/form-engine/choice-form-field';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import type { XmlElement } from '../../../../_util/functions/xml-element';

type SelectInterface = 'alert' | 'action-sheet' | 'popover' | 'modal';

/**
 * Leaves out 'alert', which is the fallback anyway. Typed as plain strings so that includes takes
 * whatever the definition says, while satisfies still checks the names against SelectInterface.
 */
const INTERFACES: readonly string[] = ['action-sheet', 'popover', 'modal'] satisfies SelectInterface[];

/** A choice that opens in a dialog, whose looks and texts the definition sets. */
export abstract class DialogChoiceFormField extends ChoiceFormField {
  readonly interface: SelectInterface;
  readonly multiple: boolean;
  /** A first option that empties the field. */
  readonly emptySelection: boolean;
  readonly emptySelectionLabel: string | undefined;
  readonly emptySelectionLabelTranslate: boolean;
  readonly placeholderText: string | undefined;
  readonly placeholderTextTranslate: boolean;
  readonly okText: string | undefined;
  readonly okTextTranslate: boolean;
  readonly cancelText: string | undefined;
  readonly cancelTextTranslate: boolean;

  constructor(element: XmlElement, context: FieldContext, labelSuffix: string) {
    super(element, context, labelSuffix);
    const offered = element.attribute('interface') ?? '';
    // Names are compared exactly: 'modal' stays 'modal', but 'Modal', an unknown name or none at
    // all gives 'alert'. The cast holds because includes has just found the name.
    this.interface = INTERFACES.includes(offered) ? (offered as SelectInterface) : 'alert';
    this.multiple = element.flag('multiple');
    this.emptySelection = element.flag('emptySelection');
    this.emptySelectionLabel = element.attribute('emptySelectionLabel');
    this.emptySelectionLabelTranslate = element.flag('emptySelectionLabelTranslate');
    this.placeholderText = element.attribute('placeholderText');
    this.placeholderTextTranslate = element.flag('placeholderTextTranslate');
    this.okText = element.attribute('okText');
    this.okTextTranslate = element.flag('okTextTranslate');
    this.cancelText = element.attribute('cancelText');
    this.cancelTextTranslate = element.flag('cancelTextTranslate');
  }

  /** What the summary shows. */
  get shownValue(): unknown {
    return this.control?.value;
  }
}
