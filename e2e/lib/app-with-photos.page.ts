/** The whole app, and on `window.photos` what no screen offers yet. */
import { bootstrapApplication } from '@angular/platform-browser';
import { RemoteAction } from '../../src/app/_model/remote-action';
import { ImageService } from '../../src/app/_services/image/image.service';
import { RemoteActionService } from '../../src/app/_services/remote-action/remote-action.service';
import { AppComponent } from '../../src/app/app.component';
import { appConfig } from '../../src/app/app.config';

// Starts with the app's own configuration, unchanged, unlike the page that swaps in screens and
// devices for tests.
bootstrapApplication(AppComponent, appConfig)
  .then(({ injector }) => {
    const images = injector.get(ImageService);
    const photos = {
      /** Ends when the photo's action is in the outbox. */
      async send(): Promise<void> {
        // Two steps: the photo is asked for first, then turned into the form value that the action
        // carries as `image`.
        const image = images.getFormValueFromKEZImage(await images.getPhotoWithPromt());
        const action = new RemoteAction({
          endpoint: 'photodoc',
          data: { image },
          cachable: true,
          fifo: false,
        });
        await injector.get(RemoteActionService).sendRemoteAction(action);
      },
      // Hands on the promise of the drawing, so a caller in the page can await the result.
      draw: (element: HTMLElement) => images.getImageOfContainer(element),
    };
    // Set after the start, since the functions need the injector of the running app.
    Object.assign(window, { photos });
  })
  .catch(console.error);
