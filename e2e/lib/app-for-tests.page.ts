/** The whole app with the screens and Bluetooth devices of phones, and on `window` what no screen offers yet. */
import { bootstrapApplication } from '@angular/platform-browser';
import { NavController } from '@ionic/angular/nav-controller';
import { PHONE_SCREENS_IN_BROWSER } from '../../src/app/_guards/pwa-protection.guard';
import { RemoteAction } from '../../src/app/_model/remote-action';
import { BluetoothDevices } from '../../src/app/_platform/bluetooth-devices/bluetooth-devices';
import { ClientStateService } from '../../src/app/_services/client-state/client-state.service';
import { ActionInterpreterService } from '../../src/app/_services/action-interpreter/action-interpreter.service';
import type { KEZAction } from '../../src/app/_services/action-interpreter/kez-action';
import { DynFormDataDaoService } from '../../src/app/_services/dyn-forms/dyn-form-data-dao.service';
import { ImageService } from '../../src/app/_services/image/image.service';
import { RemoteActionService } from '../../src/app/_services/remote-action/remote-action.service';
import { AppComponent } from '../../src/app/app.component';
import { appConfig } from '../../src/app/app.config';
import { TestPeripherals } from '../../src/testing/test-peripherals';

const peripherals = new TestPeripherals();

bootstrapApplication(AppComponent, {
  providers: [
    ...appConfig.providers,
    { provide: PHONE_SCREENS_IN_BROWSER, useValue: true },
    { provide: BluetoothDevices, useValue: new BluetoothDevices(peripherals, false) },
  ],
})
  .then(({ injector }) => {
    const images = injector.get(ImageService);
    const photos = {
      /** Ends when the photo's action is in the outbox. */
      async send(): Promise<void> {
        const image = images.getFormValueFromKEZImage(await images.getPhotoWithPromt());
        const action = new RemoteAction({
          endpoint: 'photodoc',
          data: { image },
          cachable: true,
          fifo: false,
        });
        await injector.get(RemoteActionService).sendRemoteAction(action);
      },
      draw: (element: HTMLElement) => images.getImageOfContainer(element),
    };
    const isInForm = (text: string) => injector.get(DynFormDataDaoService).isAnywhere(text);
    const openPage = (url: string) => injector.get(NavController).navigateForward(url);
    const startTour = (kezId: number) =>
      injector.get(ClientStateService).setTourId({ kezId, objRef: 'kez/Tour' });
    const runAction = (action: KEZAction) => injector.get(ActionInterpreterService).executeAction(action);
    Object.assign(window, { photos, isInForm, openPage, startTour, runAction, peripherals });
  })
  .catch(console.error);
