/*
 * Holds the address a form is mailed to, together with a switch and the id and type of the object
 * the address belongs to. The address starts from the job of the form or, when the element names
 * another field, follows the branch chosen there. Stored values are put in by updateValue;
 * formSetupFinished then clears id and type and ties all three controls to the other field. Before
 * sending, a changed address is written back to the job or branch, so the id control must still
 * say which one it is.
 */
import { computed } from '@angular/core';
import type { Branch } from '../../../../_model/branch';
import { Servicejob } from '../../../../_model/servicejob';
import type { BranchesService } from '../../../../_services/branches/branches.service';
import { AbstractFormField, NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { Control } from '../../../../_services/form-engine/controls/control';
import type { ControlNode } from '../../../../_services/form-engine/controls/control-node';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import type { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import { convertStringBool } from '../../../../_util/functions/convert-string-bool';
import { toAmount } from '../../../../_util/functions/to-amount';
import { isValueSet, toText } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';

const NAME = 'MailDistributeFormField';
/**
 * The three postfixes are appended to the name of the field, so a field 'mail' also sends
 * 'mail_enabled', 'mail_objid' and 'mail_objref'.
 */
const CHECKBOX_POSTFIX = '_enabled';
const OBJECTID_POSTFIX = '_objid';
const OBJECTREF_POSTFIX = '_objref';
/**
 * The only type of object whose address can be looked up and remembered.
 */
const BRANCH = 'kez/Branch';

/** Whose address it is, when another field of the form says so. */
interface Reference {
  readonly email?: string | undefined;
  readonly id?: unknown;
  readonly objRef?: string;
}

/** Where the back end sends the form, and whether it does. The address is remembered for its job or branch. */
export class MailDistributeFormField extends AbstractFormField {
  readonly allowDisable = this.element.flag('allowDisable');
  readonly disableText = this.element.attribute('disableText');
  /**
   * The default value of the element sets the checkbox and not the address: defValue="false" opens
   * the form with mailing switched off.
   */
  readonly checkControl = new Control<unknown>(this.initialValue);
  /**
   * Id and type stay undefined as long as the address belongs to the job or to nobody.
   */
  readonly objIdControl = new Control<unknown>(undefined);
  readonly objRefControl = new Control<unknown>(undefined);
  private readonly objRef = this.element.attribute('objRef');
  private readonly objIdFieldName = this.element.attribute('objIdFieldName');
  private readonly activeIfField = this.element.attribute('activeIfField');

  constructor(
    element: XmlElement,
    context: FieldContext,
    private readonly servicejobs: ServicejobsService,
    private readonly branches: BranchesService,
  ) {
    super(element, context, [CHECKBOX_POSTFIX, OBJECTID_POSTFIX, OBJECTREF_POSTFIX]);
  }

  get isEnabled(): boolean {
    const { value } = this.checkControl;
    // Only a value that is set and converts to false disables the mailing.
    return !isValueSet(value) || convertStringBool(value);
  }

  override generateFormControl(): NamedControl[] {
    // Undefined when there is no job or when the element refers to another object.
    this.control = new Control<unknown>(this.job?.validmail, this.generateValidators());
    return this.getFormControls();
  }

  override getFormControls(): NamedControl[] {
    // Before generateFormControl there is no address control, and then the other three are not
    // handed out either.
    if (!this.control) return [];
    return [
      [this.name, this.control],
      [this.name + CHECKBOX_POSTFIX, this.checkControl],
      [this.name + OBJECTID_POSTFIX, this.objIdControl],
      [this.name + OBJECTREF_POSTFIX, this.objRefControl],
    ];
  }

  /** An unticked box is an answer, too. */
  override isStored(values: Values): boolean {
    // Tests for a boolean and not for true, otherwise a form with just the box unticked would not
    // count as stored.
    return typeof valueIn(values, this.name + CHECKBOX_POSTFIX) === 'boolean' || super.isStored(values);
  }

  override updateValue(values: Values, restored: boolean): void {
    const address = valueIn(values, this.name);
    // An empty stored address does not wipe out the one from the job.
    if (address) this.control?.set(address);
    const isEnabled = valueIn(values, this.name + CHECKBOX_POSTFIX);
    if (typeof isEnabled === 'boolean') this.checkControl.set(isEnabled);
    // Id and type are only taken from a restored form, where they say whose address was entered.
    if (!restored) return;
    this.objIdControl.set(valueIn(values, this.name + OBJECTID_POSTFIX));
    this.objRefControl.set(valueIn(values, this.name + OBJECTREF_POSTFIX));
  }

  /** While the form is filled in, whose address it is comes from the other field alone. */
  override formSetupFinished(group: ControlNode | undefined = this.control?.parent): void {
    const { objRef, objIdFieldName, activeIfField } = this;
    this.objIdControl.set(undefined);
    this.objRefControl.set(undefined);
    // Without a reference to a field that exists in this form, id and type stay cleared and the
    // address is left alone.
    if (!group || !objRef || !objIdFieldName || !group.get(objIdFieldName)) return;
    const isActive = () => activeIfField !== undefined && convertStringBool(group.valueAt(activeIfField));
    // A switch that is named but not part of the form is treated as no switch.
    const hasSwitch = activeIfField !== undefined && group.get(activeIfField) !== undefined;
    // Starts from the address in the control, so that an unset id keeps it instead of clearing it.
    let former: { id: unknown; reference: Reference } = {
      id: group.valueAt(objIdFieldName),
      reference: { email: toText(this.control?.value) || undefined },
    };
    // All three controls read this one computed value, so former moves on once for each change.
    // Worked out separately for each control, the second run after a change from 70 to 71 would
    // already find 71 in former and, with the switch off, clear the id.
    const reference = computed(() => {
      const id = group.valueAt(objIdFieldName);
      // A newly chosen object counts whatever the switch says.
      const isCleared = hasSwitch && !isActive() && id === former.id;
      // If the other field is emptied, the last reference remains.
      const next = isCleared ? {} : isValueSet(id) ? this.resolve(objRef, id) : former.reference;
      former = { id, reference: next };
      return next;
    });
    // Only a switch that is on applies the branch at once. Otherwise the present address, perhaps
    // one typed earlier, stays until the branch or the switch changes.
    const isApplied = hasSwitch && isActive();
    this.control?.follow(() => reference().email, !isApplied);
    this.objIdControl.follow(() => reference().id, !isApplied);
    this.objRefControl.follow(() => reference().objRef, !isApplied);
  }

  /**
   * Unticking the box holds the distribution back, whatever the address is.
   */
  override shouldAbortDistribution(): boolean {
    return !this.isEnabled;
  }

  /** The next form for the same job or branch begins with this address. The submission does not wait for that. */
  override async onPreSend(): Promise<void> {
    // An emptied input becomes undefined, which also removes the remembered address.
    const address = toText(this.control?.value) || undefined;
    // Not awaited, so the rejection has to be caught here; a failure is logged and does not stop
    // the sending.
    this.remember(address).catch((error: unknown) =>
      this.context.logger.error(NAME, '- could not remember the address', error),
    );
  }

  private get job(): Servicejob | undefined {
    const { object } = this;
    // As soon as the element names a type or a field for the object, the address no longer belongs
    // to the job, even if the form does.
    return object instanceof Servicejob && !this.objRef && !this.objIdFieldName ? object : undefined;
  }

  private async remember(address: string | undefined): Promise<void> {
    if (this.job) {
      // Takes the job as the service has it now and changes a copy. An address that is already
      // there causes no update.
      const job = this.servicejobs.getServiceJobById(this.job.id)?.copy();
      if (!job || job.validmail === address) return;
      job.validmail = address;
      await this.servicejobs.updateServicejob(job);
      return;
    }
    // Goes by the id control and not by the other field. After a switch-off it is undefined and
    // nothing is remembered; in a restored form it still holds the stored branch.
    const branch = this.objRef === BRANCH ? this.branchOf(this.objIdControl.value)?.copy() : undefined;
    if (!branch || branch.email === address) return;
    branch.email = address;
    await this.branches.updateBranch(branch);
  }

  private resolve(objRef: string, id: unknown): Reference {
    // A branch that is not found gives no address, but its id and type are still sent.
    if (objRef === BRANCH) return { email: this.branchOf(id)?.email, id, objRef };
    this.context.logger.warn(NAME, '- has no addresses of', objRef);
    return {};
  }

  /**
   * The id may come from a text field, so it is turned into a number first; if that fails, there
   * is no branch.
   */
  private branchOf(id: unknown): Branch | undefined {
    const kezId = toAmount(id);
    return kezId === undefined ? undefined : this.branches.getBranchById({ kezId, objRef: BRANCH });
  }
}
