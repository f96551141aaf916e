/*
 * Builds the action that reports a car's mileage, either for a car known beforehand or for one
 * that the user picks on an extra first page.
 */
import { MilageRemoteActionBuilderUiStep } from '../ui-steps/mileage.ui-step';
import type { KEZObject } from '../../../_model/kez-object';
import { GenericRemoteActionBuilder } from '../generic-remote-action-builder';
import type { PageBuilderContext } from '../page-builder-context';
import { carStep, initialRemoteAction, timeCorrectionStep } from '../page-builder-parts';
import { RemoteActionType } from '../remote-action-type';
import { GpsRemoteActionBuilderServiceStep } from '../steps/gps.service-step';

const MILEAGE = new RemoteActionType('mileage', 'mileage', 'MILEAGE-REMOTEACTION');

/** What the odometer of a car shows. */
export class MileageRemoteActionBuilder extends GenericRemoteActionBuilder {
  /** @param car picked by the user when absent */
  constructor(context: PageBuilderContext, car?: KEZObject) {
    // Data comes after the spread and so replaces any initial data. With a car, its id and label
    // are filled in and two pages follow; without one, data starts empty and the car page makes it
    // three.
    super(
      context,
      {
        ...initialRemoteAction(MILEAGE),
        data: car ? { curcarid: car.getKezId(), carlabel: car.displayLabel } : {},
      },
      {
        pageTitle: MILEAGE.pageTitle,
        uiSteps: [
          ...(car ? [] : [carStep(context, false)]),
          new MilageRemoteActionBuilderUiStep(),
          timeCorrectionStep(context, MILEAGE),
        ],
        serviceSteps: [new GpsRemoteActionBuilderServiceStep(context)],
      },
    );
  }
}
