/*
 * Holds a signature as a file reference with its time and feedback, each in a control of its own
 * under a name derived from the field's. rememberSignature puts the last signature under the key
 * into the element before the field is built; generateFormControl() then takes it from there, and
 * stored values replace it. Later sign() and deleteImage() change image and time together through
 * take(), and sign() also passes the signature on to the preferences for the next form.
 */
import { FILE_PREFIX } from '../../../../_model/file-reference';
import type {
  PreferencesService,
  StoredSignature,
} from '../../../../_services/preferences/preferences.service';
import type { FeedbackOption, SignatureResult } from '../../../../_services/signature/signature.service';
import { isString } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import { AbstractFormField, NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { Control } from '../../../../_services/form-engine/controls/control';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';

const KEY = 'saveSignatureWithKey';
/** Where the element holds the last signature under its key. */
const REMEMBERED = 'rememberedSignature';
/**
 * Suffixes to the field's name: a field called sign has its image under sign_invertedimage.
 */
const IMAGE = '_invertedimage';
const TIME = '_tstamp';

/** Reads the last signature under the field's key, with which a new form starts. */
export async function rememberSignature(element: XmlElement, preferences: PreferencesService): Promise<void> {
  // Without a key nothing is read, and the element gets no remembered signature.
  const key = element.attribute(KEY);
  if (key) element.set(REMEMBERED, await preferences.getStoredSignatureWithKey(key));
}

/** Somebody's signature, as a reference to its file, and how satisfied they are. */
export class SignatureFormField extends AbstractFormField {
  readonly note: string | undefined;
  /** Goes before `note`. */
  readonly noteTranslationKey: string | undefined;
  readonly orientation: string | undefined;
  readonly feedbackMatrix: readonly FeedbackOption[];
  readonly closeOnFeedback: boolean;
  readonly feedbackDescriptionText: string | undefined;
  readonly saveSignatureWithKey: string | undefined;

  private readonly timeControl = new Control<unknown>(undefined);
  private readonly feedbackIconControl = new Control<unknown>(undefined);
  private readonly feedbackValueControl = new Control<unknown>(undefined);
  private readonly reasonControl = new Control<unknown>(undefined);
  /**
   * Tells that the field asks for feedback, not that any was given; it is set once in the
   * constructor.
   */
  private readonly hasFeedbackControl: Control;

  constructor(
    element: XmlElement,
    context: FieldContext,
    private readonly preferences: PreferencesService,
  ) {
    super(element, context, [IMAGE, TIME]);
    this.note = element.attribute('note');
    this.noteTranslationKey = element.attribute('noteTranslationKey');
    this.orientation = element.attribute('orientation');
    this.closeOnFeedback = element.flag('closeOnFeedback');
    this.feedbackDescriptionText = element.attribute('feedbackDescriptionText');
    this.saveSignatureWithKey = element.attribute(KEY);
    // The three lists belong together by index; the options decide the length, so surplus values
    // or types are ignored.
    const values = element.list('feedbackValues');
    const reasonTypes = element.list('feedbackReasonType');
    this.feedbackMatrix = element.list('feedbackOptions').map((icon, index) => ({
      icon,
      value: values[index] ?? '',
      reasontype: reasonTypes[index],
    }));
    this.hasFeedbackControl = new Control<unknown>(this.feedbackMatrix.length > 0);
  }

  /** Of the file that holds the signature. */
  get path(): string | undefined {
    const image = this.control?.value;
    // '#file:signatures/1.png' gives 'signatures/1.png'; a value that is no file reference, or
    // none at all, gives undefined.
    return isString(image) && image.startsWith(FILE_PREFIX) ? image.slice(FILE_PREFIX.length) : undefined;
  }

  override generateFormControl(): NamedControl[] {
    this.control = new Control<unknown>(undefined, this.generateValidators());
    // Needs the control from the line before, as take() writes into it.
    this.loadStoredSignature();
    return this.getFormControls();
  }

  override getFormControls(): NamedControl[] {
    return [
      ...(this.control ? [[this.name + IMAGE, this.control] as const] : []),
      [this.name + TIME, this.timeControl],
      [`${this.name}_feedbackicon`, this.feedbackIconControl],
      [`${this.name}_feedbackvalue`, this.feedbackValueControl],
      [`${this.name}_reasonid`, this.reasonControl],
      [this.name, this.hasFeedbackControl],
    ];
  }

  /** Also without a signature: a form that was left unsigned is not signed by itself later. */
  override isStored(values: Values): boolean {
    return Object.hasOwn(values, this.name) || super.isStored(values);
  }

  /**
   * Clears what the stored values lack, so a remembered signature that generateFormControl()
   * filled in does not survive in a form that was left unsigned. The field's own name is skipped,
   * because its control follows from the options in the element.
   */
  override updateValue(values: Values, _restored: boolean): void {
    for (const [name, control] of this.getFormControls())
      if (name !== this.name) control.patch(valueIn(values, name) ?? undefined);
  }

  override startEditing(): void {
    // A remembered signature carries no feedback, so it is not filled in where feedback is asked
    // for.
    if (!this.control?.value && !this.feedbackMatrix.length) this.loadStoredSignature();
  }

  /** Nothing changes when the signature could not be stored. */
  sign({ filepath, feedback, reasonId }: SignatureResult): void {
    if (!filepath) return;
    const signature: StoredSignature = { image: FILE_PREFIX + filepath, timestamp: Date.now() };
    this.take(signature);
    this.feedbackIconControl.set(feedback?.icon);
    this.feedbackValueControl.set(feedback?.value);
    this.reasonControl.set(reasonId);
    void this.storeSignature(signature);
  }

  async deleteImage(): Promise<void> {
    // Read before take(), since path is derived from the control that take() empties.
    const { path } = this;
    this.take(undefined);
    if (path) await this.preferences.addFilesToDelete([path]);
  }

  private loadStoredSignature(): void {
    const remembered = this.element.value(REMEMBERED) as StoredSignature | undefined;
    if (remembered) this.take(remembered);
  }

  /**
   * Sets image and time in one place so that they stay a pair; undefined empties both.
   */
  private take(signature: StoredSignature | undefined): void {
    this.control?.set(signature?.image);
    this.timeControl.set(signature?.timestamp);
  }

  /** The form has the signature, whether the device remembers it or not. */
  private async storeSignature(signature: StoredSignature): Promise<void> {
    if (!this.saveSignatureWithKey) return;
    // Set before the waiting, so that a later startEditing() with this element finds the newest
    // signature at once.
    this.element.set(REMEMBERED, signature);
    try {
      await this.preferences.storeSignatureWithKey(this.saveSignatureWithKey, signature);
    } catch (error) {
      this.context.logger.warn('SignatureFormField', '- could not remember the signature', error);
    }
  }
}
