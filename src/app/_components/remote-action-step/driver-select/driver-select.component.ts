/*
 * Asks whether the user drives, rides along or, if a parameter allows it, is on a private trip.
 * The choice and the passenger count are signals that getDataValues turns into the keys of the
 * remote action. Only a driver's count is reported, and each change of role starts it again at 0.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { TranslatePipe } from '@ngx-translate/core';
import { AppParameterService } from '../../../_services/app-parameter/app-parameter.service';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';
import { RemoteActionStepComponent } from '../remote-action-step.component';
import { StepFormComponent } from '../step-form.component';
import { StepNumberComponent } from '../step-number.component';

/**
 * The list serves both as the type and as the check at run time in selectionChanged, so a new role
 * needs to be added only here for both.
 */
const DRIVER_TYPES = ['driver', 'passenger', 'privattrip'] as const;
type DriverType = (typeof DRIVER_TYPES)[number];

/** Whether the user drives, and with how many others. */
@Component({
  selector: 'app-driver-select',
  templateUrl: './driver-select.component.html',
  imports: [IonRadio, IonRadioGroup, StepFormComponent, StepNumberComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DriverSelectComponent extends RemoteActionStepComponent {
  protected readonly driverType = signal<DriverType>('driver');
  protected readonly passengers = signal<number | undefined>(0);
  protected readonly allowPrivateTrip =
    inject(AppParameterService).appParameters$.value?.getBooleanParameter(
      'kezmc.remoteaction-step.driver-select.allow-private-trip',
      false,
    ) ?? false;

  /** The event of the number field inside the group arrives here, too. */
  protected selectionChanged(value: unknown): void {
    // A typed '2' matches no role and is dropped; otherwise it would replace the role and clear
    // the count just entered.
    const type = DRIVER_TYPES.find((known) => known === value);
    if (!type) return;
    this.driverType.set(type);
    this.passengers.set(0);
  }

  async getDataValues(): Promise<RemoteActionDataValue[]> {
    const type = this.driverType();
    // Undefined for the other roles and for an emptied field, which are all sent as the number 0.
    // A driver with 2 others sends '2'.
    const passengers = type === 'driver' ? this.passengers() : undefined;
    return [
      { key: 'dpflag', value: type === 'passenger' ? 'dpp' : 'dpd' },
      // What was typed is sent as text.
      { key: 'passengercount', value: passengers === undefined ? 0 : String(passengers) },
      ...(this.allowPrivateTrip ? [{ key: 'privattrip', value: type === 'privattrip' }] : []),
    ];
  }
}
