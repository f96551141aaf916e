import type { DynForm } from '../../_model/dyn-form';
import type { KEZObject } from '../../_model/kez-object';
import type { RemoteAction } from '../../_model/remote-action';
import type { Servicejob } from '../../_model/servicejob';
import type { XmlElement } from '../../_util/functions/xml-element';
import type { DbTarget } from '../persistence/db-target';
import type { RemoteActionDataValue } from '../../_model/remote-action-data-value';

/** Flags of fields whose data need a follow-up on the device. */
export const FORMPI_MOVE_TO_TOUR = 'formpi_move_to_tour';
export const FORMPI_CARGOITEMS = 'formpi_cargoitems';
export const FORMPI_JOBGROUPCARGOITEMS = 'formpi_jobgroupcargoitems';
export const FORMPI_PAYMENT = 'formpi_payment';
export const FORMPI_MOVE_TO_TOUR_KEY = `${FORMPI_MOVE_TO_TOUR}_key`;

export interface Submission {
  readonly form: DynForm;
  /** What is sent. Only the returned updates change it. */
  readonly formData: Readonly<Record<string, unknown>>;
  /** What was sent before, when a submitted form is sent with changes: that is booked already. */
  readonly before?: Readonly<Record<string, unknown>> | undefined;
  readonly object: KEZObject;
  /** Those whose delivery ends with the form. What is handed over goes to one of them, whatever the stop has by now. */
  readonly jobs?: readonly Servicejob[] | undefined;
  readonly remoteAction: RemoteAction;
  /** Holds the whole submission: everything is stored through it and published after it. */
  readonly within: DbTarget;
}

/** What a submitted form changes on the device; also the token of the ordered list of all. */
export abstract class PostProcessor {
  /** The `type` of the form's element that asks for it, or the flag of a field. */
  abstract readonly name: string;
  /**
   * Gives values that the request carries as well. A failure stops the submission.
   * @param element absent when the flag of a field asked for it
   */
  abstract postProcess(submission: Submission, element?: XmlElement): Promise<RemoteActionDataValue[]>;
}

/** The value of the field that has set the flag: the flag's companion names it. */
export function flaggedValue(formData: Submission['formData'], flag: string): unknown {
  const name = formData[`${flag}_key`];
  return typeof name === 'string' && Object.hasOwn(formData, name) ? formData[name] : undefined;
}
