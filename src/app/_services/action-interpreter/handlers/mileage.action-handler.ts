/*
 * Supplies the wizard base class with the builder for a mileage entry, choosing the car beforehand
 * from the current tour or from the signed-in employee.
 */
import { Injectable } from '@angular/core';
import { CarsService } from '../../cars/cars.service';
import { MileageRemoteActionBuilder } from '../../remote-action-builder/builders/mileage.remote-action-builder';
import { PageBuilderContext } from '../../remote-action-builder/page-builder-context';
import { RemoteActionWizard } from '../../remote-action-builder/remote-action-wizard';
import { TourService } from '../../tour/tour.service';
import { WizardActionHandler } from './wizard.action-handler';

/** Of the tour's car, else of the user's own, else of one that the user picks. */
@Injectable({ providedIn: 'root' })
export class MileageActionHandler extends WizardActionHandler {
  constructor(
    context: PageBuilderContext,
    wizard: RemoteActionWizard,
    private readonly tourService: TourService,
    private readonly carsService: CarsService,
  ) {
    super(context, wizard);
  }

  protected createBuilder() {
    const { clientStateService, employeeService } = this.context;
    const tour = this.tourService.getTourById(clientStateService.theState.value?.tourId);
    // The second lookup also runs when the tour names a car that the cars service does not find,
    // not just when there is no tour or no car on it. If both find nothing, the builder gets no
    // car.
    const car =
      this.carsService.getCarById(tour?.car?.id) ??
      this.carsService.getCarById(employeeService.me$.value?.primarycar?.id);
    return new MileageRemoteActionBuilder(this.context, car);
  }
}
