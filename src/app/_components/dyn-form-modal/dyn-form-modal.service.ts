import { Injectable } from '@angular/core';
import { BlockingModalService } from '../../_services/blocking-modal/blocking-modal.service';

/** Lets the user fill in a form over the present screen. */
@Injectable({ providedIn: 'root' })
export class DynFormModalService {
  constructor(private readonly modals: BlockingModalService) {}

  /** Gives whether the form was submitted, or saved where that is all that it asks for. */
  async open(dynFormId: number | string, targetRef: string | undefined): Promise<boolean> {
    const { DynFormModalComponent } = await import('./dyn-form-modal.component');
    const { role } = await this.modals.ask(DynFormModalComponent, { dynFormId, targetRef });
    return role === 'confirm';
  }
}
