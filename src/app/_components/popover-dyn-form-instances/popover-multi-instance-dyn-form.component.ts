/*
 * Lists the unfinished data sets of one form for one target object, newest first, and opens a
 * picked or newly created one on the form page. The form, the target and the closing come from
 * FormInstancesPopover; this class adds how instances are found, created and opened.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { format } from 'date-fns';
import type { DynFormData } from '../../_model/dyn-form-data';
import { DataListComponent } from '../data-list/data-list.component';
import { FormInstancesPopover } from './form-instances-popover';

/** The unfinished instances of a form that one object can have several of. */
@Component({
  selector: 'app-popover-multi-instance-dyn-form',
  templateUrl: './form-instances-popover.html',
  styleUrl: './form-instances-popover.css',
  imports: [DataListComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PopoverMultiInstanceDynFormComponent extends FormInstancesPopover {
  protected readonly texts = 'MULTIINSTANCE-DYNFORM';
  private readonly navigation = inject(NavController);

  protected begin() {
    const form = this.dynForm();
    // A form without this attribute counts as 'any'. With another value there is no function to
    // create an instance, just undefined.
    if ((form.form.attribute('instanceoptions') ?? 'any') !== 'any') return undefined;
    return async () => this.open(await this.dynForms.createNewFormData(form, this.targetRef));
  }

  protected async findInstances() {
    const instances = await this.dynForms.getNotFinishedDynFormDataFor(this.dynForm(), this.targetRef);
    // Descending by time: stamps 100 and 300 give 300 first.
    return instances
      .sort((a, b) => b.referenceTs - a.referenceTs)
      .map((data) => ({ data, label: format(data.referenceTs, this.timestampFormat()) }));
  }

  protected async open(formData: DynFormData): Promise<void> {
    // Not awaited, so the navigation starts without waiting for the popover to close.
    void this.close();
    await this.navigation.navigateForward('/feature/dyn-form', {
      queryParams: { dynFormId: this.dynForm().id.kezId, targetRef: this.targetRef },
      // Not part of the address: it can be long, and stays in the browser's history.
      state: { formData },
    });
  }
}
