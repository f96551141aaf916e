/*
 * Runs the driver screen through its fields and checks the values it reports. The parameters are
 * undefined, so private trips are off and exactly two values come back: the role and the passenger
 * count.
 */
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject } from 'rxjs';
import { SilentLogger } from '../../../../testing/silent-logger';
import { provideTestTexts } from '../../../../testing/texts';
import { AppParameterService } from '../../../_services/app-parameter/app-parameter.service';
import { LoggingService } from '../../../_services/logging/logging.service';
import { DriverSelectComponent } from './driver-select.component';

it('reports how many ride with the driver, and none of a passenger', async () => {
  TestBed.configureTestingModule({
    providers: [
      provideTestTexts(),
      { provide: LoggingService, useValue: new SilentLogger() },
      { provide: AppParameterService, useValue: { appParameters$: new BehaviorSubject(undefined) } },
    ],
  });
  const fixture = TestBed.createComponent(DriverSelectComponent);
  await fixture.whenStable();
  const element = fixture.nativeElement as HTMLElement;
  /** Both fields' events reach the group, as in a browser. */
  const enter = async (selector: string, value: string) => {
    // Both events bubble, so what is typed into the number field also arrives at the radio group
    // around it, which has to ignore a value like '2'.
    for (const name of ['ionInput', 'ionChange'])
      element
        .querySelector(selector)
        ?.dispatchEvent(new CustomEvent(name, { detail: { value }, bubbles: true }));
    await fixture.whenStable();
  };
  const values = async () => (await fixture.componentInstance.getDataValues()).map(({ value }) => value);

  // The role starts as driver, so a number is enough here.
  await enter('ion-input', '2');
  expect(await values()).toEqual(['dpd', '2']);
  await enter('ion-radio-group', 'passenger');
  expect(await values()).toEqual(['dpp', 0]);
  await enter('ion-radio-group', 'driver');
  // Switching roles has reset the count: the 2 from before does not return, and a driver's zero is
  // text while a passenger's is a number.
  expect(await values()).toEqual(['dpd', '0']);
});
