/** The whole app with the screens and Bluetooth devices of phones, and on `window` what no screen offers yet. */
import { bootstrapApplication } from '@angular/platform-browser';
import { NavController } from '@ionic/angular/nav-controller';
import { provideIonicAngular } from '@ionic/angular/provide';
import { PHONE_SCREENS_IN_BROWSER } from '../../src/app/_guards/pwa-protection.guard';
import { BluetoothDevices } from '../../src/app/_platform/bluetooth-devices/bluetooth-devices';
import { ClientStateService } from '../../src/app/_services/client-state/client-state.service';
import { ActionInterpreterService } from '../../src/app/_services/action-interpreter/action-interpreter.service';
import type { KEZAction } from '../../src/app/_model/kez-action';
import { DynFormDataDaoService } from '../../src/app/_services/dyn-forms/dyn-form-data-dao.service';
import { ImageService } from '../../src/app/_services/image/image.service';
import { AppComponent } from '../../src/app/app.component';
import { appConfig } from '../../src/app/app.config';
import { TestPeripherals } from '../../src/testing/test-peripherals';

/**
 * A single instance for both sides: the app gets it through `BluetoothDevices` and the tests
 * through `window`, so what a test scans reaches the app.
 */
const peripherals = new TestPeripherals();

// For a token given twice Angular takes the later provider, so the entries after the app's own
// replace those and must stay below them.
bootstrapApplication(AppComponent, {
  providers: [
    ...appConfig.providers,
    // As on a phone, whose "backbutton" events the toolkit hands out.
    provideIonicAngular({ useSetInputAPI: true, hardwareBackButton: true }),
    { provide: PHONE_SCREENS_IN_BROWSER, useValue: true },
    { provide: BluetoothDevices, useValue: new BluetoothDevices(peripherals, false) },
  ],
})
  .then(({ injector }) => {
    const drawPage = (element: HTMLElement) => injector.get(ImageService).getImageOfContainer(element);
    const isInForm = (text: string) => injector.get(DynFormDataDaoService).isAnywhere(text);
    // Gives back the promise of the navigation, so that a test's `page.evaluate` waits for it.
    const openPage = (url: string) => injector.get(NavController).navigateForward(url);
    const startTour = (kezId: number) =>
      injector.get(ClientStateService).setTourId({ kezId, objRef: 'kez/Tour' });
    // Tests call this from outside the browser, so the action has to consist of plain data that
    // survives the transfer.
    const runAction = (action: KEZAction) => injector.get(ActionInterpreterService).executeAction(action);
    // These names exist only once the app has started. A test should wait for a screen before it
    // calls one of them.
    Object.assign(window, { drawPage, isInForm, openPage, startTour, runAction, peripherals });
  })
  .catch(console.error);
