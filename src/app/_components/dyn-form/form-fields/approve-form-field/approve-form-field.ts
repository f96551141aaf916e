/*
 * Stores a decision as a list of entries: the state, one entry for accepting and, if there is a
 * receiver, one for rejecting. `generateFormControl` builds that list around the field's own
 * controls, so a choice made through `valueSelected` shows up in the stored values at once, and
 * the same call adds or withdraws the mail delivery. The comment's check depends on the state.
 * `updateValue` reads a stored list back by position, and `startEditing` takes the decision away
 * again.
 */
import type { PlaceholderParserService } from '../../../../_services/placeholder-parser/placeholder-parser.service';
import { isArray, isDict, isString, toText } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import { AbstractFormField, NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { notEmpty } from '../../../../_services/form-engine/controls/checks';
import { Control } from '../../../../_services/form-engine/controls/control';
import { ControlGroup, ControlList } from '../../../../_services/form-engine/controls/control-group';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';

/** Where the back end sends the form besides its usual receivers. All fields of a form share the list. */
const DELIVERIES = 'deliveryOptions';

/** The user accepts or rejects something. A rejection may ask for a reason and go to somebody by mail. */
export class ApproveFormField extends AbstractFormField {
  readonly defOkText = 'Ok';
  /** The addresses, joined by ";". */
  readonly notokmail: string;
  /** Without it the user can only accept. */
  readonly notokmailtext: string | undefined;
  readonly notOkShowComment: boolean;
  readonly notOkCommentRequired: boolean;
  readonly shouldAbortDistributionIfOk: boolean;
  /** True or false; null without a choice. */
  readonly stateControl = new Control<unknown>(null, this.generateValidators());
  /**
   * Reads the state whenever it runs, so an empty reason is an error only while the answer is
   * false; null and true pass. It matters to the form only if `generateNotOkEntry` has added the
   * control.
   */
  readonly commentControl = new Control<unknown>('', [
    (comment) =>
      this.notOkCommentRequired && this.stateControl.value === false ? notEmpty(comment) : undefined,
  ]);

  private readonly list = new ControlList();
  private readonly deliveryControl = new Control<unknown[]>([]);
  private readonly delivery: Values;

  constructor(element: XmlElement, context: FieldContext, placeholderParser: PlaceholderParserService) {
    super(element, context);
    // Entries that begin with `#` are resolved against the context's object, and empty ones are
    // dropped before joining. Two placeholders without a value thus leave no stray ";", and the
    // field counts as having no receiver.
    this.notokmail = toText(element.value('notokmail'))
      .split(';')
      .map((entry) =>
        entry.startsWith('#') ? toText(placeholderParser.parseValue(entry, context.object)) : entry,
      )
      .filter(Boolean)
      .join(';');
    this.notokmailtext = element.attribute('notokmailtext');
    this.notOkShowComment = element.flag('notokshowcomment');
    this.notOkCommentRequired = element.flag('notokcommentrequired', true);
    this.shouldAbortDistributionIfOk = element.flag('shouldAbortDistributionIfOk');
    // Made once and kept, because `valueSelected` recognises the field's own delivery by identity.
    this.delivery = { type: 'mail', address: this.notokmail };
  }

  /** A rejection may be explained. */
  get hasComment(): boolean {
    // The comment is part of the entry for rejecting, which exists only with a receiver.
    return this.notOkShowComment && this.notokmail !== '';
  }

  get listName(): string {
    return `sysar${this.name}`;
  }

  override generateFormControl(): NamedControl[] {
    const label = this.label ?? '';
    this.control = this.stateControl;
    // The order is part of the stored format: `updateValue` expects the state first and the
    // rejection third.
    const entries = [
      new ControlGroup([['approveState', this.stateControl]]),
      entry({ value: true, name: 'okcbx', label }),
    ];
    if (this.notokmail) entries.push(this.generateNotOkEntry());
    // Replacing rather than adding keeps a second call from doubling the entries.
    this.list.replace(entries);
    return this.getFormControls();
  }

  override getFormControls(): NamedControl[] {
    return [
      [this.listName, this.list],
      [DELIVERIES, this.deliveryControl],
    ];
  }

  override isStored(values: Values): boolean {
    return isArray(valueIn(values, this.listName));
  }

  /** What is sent or summed up later is what the user chose. */
  override updateValue(values: Values, restored: boolean): void {
    const entries = valueIn(values, this.listName);
    if (!restored || !isArray(entries)) return;
    // The second entry is skipped since it holds nothing the user can change. An entry that is no
    // dictionary is read as an empty one, which leaves the state at null.
    const [state, , notOk] = entries.map((stored) => (isDict(stored) ? stored : {}));
    const isOk = state && valueIn(state, 'approveState');
    // Set directly and not through `valueSelected`, which would change the deliveries; those are
    // taken over as stored.
    this.stateControl.set(typeof isOk === 'boolean' ? isOk : null);
    const deliveries = valueIn(values, DELIVERIES);
    if (isArray(deliveries)) this.deliveryControl.set(deliveries);
    // A list of two entries has no rejection, and the comment then stays as it is.
    const comment = notOk && valueIn(notOk, 'comment');
    if (isString(comment)) this.commentControl.set(comment);
  }

  /** Whoever goes on with a form has to decide anew. */
  override startEditing(): void {
    this.stateControl.set(null);
    // Deliveries read back from storage are other objects than `delivery`. If they stayed,
    // `valueSelected` would not find them, and a new rejection would add a second one. The comment
    // is kept.
    this.deliveryControl.set([]);
  }

  valueSelected(isOk: boolean): void {
    this.stateControl.set(isOk);
    // The own delivery is taken out before it is added again, so rejecting twice leaves one. An
    // equal entry that is another object stays.
    const others = this.deliveryControl.value.filter((delivery) => delivery !== this.delivery);
    this.deliveryControl.set(isOk || !this.notokmail ? others : [...others, this.delivery]);
  }

  override shouldAbortDistribution(): boolean {
    // Null, meaning no choice yet, does not count as accepted.
    return this.shouldAbortDistributionIfOk && this.stateControl.value === true;
  }

  private generateNotOkEntry(): ControlGroup {
    const group = entry({ value: false, name: 'notokmail', label: this.notokmailtext ?? '' });
    // Adds the field's own control and not a copy, so what is typed there is part of the stored
    // list.
    if (this.hasComment) group.add([['comment', this.commentControl]]);
    return group;
  }
}

function entry(values: Values): ControlGroup {
  return new ControlGroup(Object.entries(values).map(([name, value]) => [name, new Control(value)]));
}
