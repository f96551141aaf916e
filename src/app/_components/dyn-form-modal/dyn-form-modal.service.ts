import { Injectable } from '@angular/core';
import type { KEZObject } from '../../_model/kez-object';
import type { FollowUp } from '../../_services/dyn-forms/form-session';
import { BlockingModalService } from '../../_services/blocking-modal/blocking-modal.service';

/** Lets the user fill in a form over the present screen. */
@Injectable({ providedIn: 'root' })
export class DynFormModalService {
  constructor(private readonly modals: BlockingModalService) {}

  /**
   * Gives whether the form was submitted, or saved where that is all that it asks for.
   * @param object what the form is filled in for, where that is not the current object of its type
   * @param followUp not done for a form that is only saved
   */
  async open(
    dynFormId: number | string,
    targetRef: string | undefined,
    object?: KEZObject,
    followUp?: FollowUp,
  ): Promise<boolean> {
    const { DynFormModalComponent } = await import('./dyn-form-modal.component');
    const { role } = await this.modals.ask(DynFormModalComponent, { dynFormId, targetRef, object, followUp });
    return role === 'confirm';
  }
}
