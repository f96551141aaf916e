/*
 * Takes an odometer reading or a driven distance and decides from the user's state and a parameter
 * whether one of them must be given. isValid applies that rule and switches the error message;
 * getDataValues sends only what was entered.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { isBaseOfTrips } from '../../../_model/place';
import { AppParameterService } from '../../../_services/app-parameter/app-parameter.service';
import { injectClientState } from '../../../_services/client-state/inject-client-state';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';
import { RemoteActionStepComponent } from '../remote-action-step.component';
import { StepFormComponent } from '../step-form.component';
import { StepNumberComponent } from '../step-number.component';

/** What the odometer shows or, on arrival, how far the user drove: one of the two. */
@Component({
  selector: 'app-km-select',
  templateUrl: './km-select.component.html',
  imports: [StepFormComponent, StepNumberComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class KmSelectComponent extends RemoteActionStepComponent {
  /**
   * Plain fields that isRequired does not track: they have to be set before it is first read.
   */
  isDepart = false;
  isArrive = false;

  protected readonly kmAmount = signal<number | undefined>(undefined);
  protected readonly drivenKm = signal<number | undefined>(undefined);
  protected readonly showErrorMessage = signal(false);

  private readonly state = injectClientState();
  private readonly parameters = toSignal(inject(AppParameterService).appParameters$);

  /** Trips that begin or end at their base are paid by distance. */
  protected readonly isRequired = computed(() => {
    // Leaving a base with no current job requires a value, and so does arriving at one with no
    // target job. In other cases the parameter decides: true, missing or not yet loaded means
    // optional, false means required.
    const state = this.state();
    if (this.isDepart && !state?.serviceJobId && isBaseOfTrips(state?.place)) return true;
    if (this.isArrive && !state?.targetServiceJobId && isBaseOfTrips(state?.targetPlace)) return true;
    return !(this.parameters()?.getBooleanParameter('kezmc.tripgen.kmoptionalonstops', true) ?? true);
  });

  override isValid(): boolean {
    // Compares with undefined, so an entered 0 counts and one filled field is enough.
    const isValid = !this.isRequired() || this.kmAmount() !== undefined || this.drivenKm() !== undefined;
    // Also takes the message away once the input is valid.
    this.showErrorMessage.set(!isValid);
    return isValid;
  }

  async getDataValues(): Promise<RemoteActionDataValue[]> {
    // A reading of 120 with no distance sends 'ckm' alone; the key of an empty field is left out
    // entirely.
    return [
      { key: 'ckm', value: this.kmAmount() },
      { key: 'drivenkm', value: this.drivenKm() },
    ].filter(({ value }) => value !== undefined);
  }
}
