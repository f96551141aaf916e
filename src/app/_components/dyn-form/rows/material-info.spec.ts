/*
 * Renders the component with stubbed services, once for an article with text and images and once
 * for one with neither, and compares the visible texts and the number of images. It then taps the
 * button and checks that the popover closes before the photos start. The stubs for both steps
 * write into one shared list, which is how their order is seen.
 */
import { inputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { PopoverController } from '@ionic/angular/popover-controller';
import { SilentLogger } from '../../../../testing/silent-logger';
import { provideTestTexts } from '../../../../testing/texts';
import { Http } from '../../../_platform/http/http';
import { AppParameterService } from '../../../_services/app-parameter/app-parameter.service';
import { AuthenticationService } from '../../../_services/authentication/authentication.service';
import { CommunicationService } from '../../../_services/communication/communication.service';
import { FileManagerService } from '../../../_services/file-manager/file-manager.service';
import { LoggingService } from '../../../_services/logging/logging.service';
import { MaterialInfoService } from '../../../_services/materials/material-info.service';
import { MaterialInfoComponent } from './material-info.component';

const NOTHING = 'Keine Informationen verfügbar.';
const NO_IMAGE = 'Bild konnte nicht geladen werden.';

// Each row holds the markup, whether images are on, the texts expected in order, and the count of
// images. In the first, image 7 loads and 8 does not, which leaves one image and one message.
it.each([
  ['<b>Sour</b>', true, ['Sour', NO_IMAGE], 1],
  ['', false, [NOTHING], 0],
])('shows "%s" of an article, with images: %s', async (html, hasImages, texts, images) => {
  const steps: string[] = [];
  // Has image 7 and fails for any other name. As the Http stub rejects too, image 8 can come from
  // nowhere.
  const getCachedFileBase64 = async (name: string) => {
    if (name === '7') return 'AA==';
    throw new Error('not there');
  };
  const provide = (token: unknown, useValue: unknown) => ({ provide: token, useValue });
  TestBed.configureTestingModule({
    providers: [
      provideTestTexts(),
      provide(LoggingService, new SilentLogger()),
      provide(MaterialInfoService, {
        getMatInfoHTML: () => html,
        showMatInfoArticleImages: () => hasImages,
        // Gives ids in both cases, so the second proves that the switch alone keeps images away.
        getArticleImageLinks: () => ['7', '8'],
        startMatInfoPhotoDocu: async () => steps.push('photos'),
      }),
      provide(AppParameterService, { appParameters$: { value: undefined } }),
      provide(CommunicationService, { getServerURI: () => 'https://kez.example/' }),
      provide(AuthenticationService, { getAuthorizationHeader: () => '' }),
      provide(FileManagerService, { getCachedFileBase64 }),
      provide(Http, { send: () => Promise.reject(new Error('offline')) }),
      provide(PopoverController, { dismiss: async () => steps.push('closed') }),
    ],
  });
  const fixture = TestBed.createComponent(MaterialInfoComponent, {
    bindings: [inputBinding('row', () => ({ valueAt: () => 1 })), inputBinding('canTakePhotos', () => true)],
  });
  const element = fixture.nativeElement as HTMLElement;
  // Images arrive asynchronously, so the checks are repeated until the spinners have given way to
  // an image or a message.
  await vi.waitFor(async () => {
    await fixture.whenStable();
    // Looks at direct children only, so elements inside the markup are not counted again. "Sour"
    // without its tags shows that the markup was rendered and not printed as text.
    expect(
      [...element.querySelectorAll(':scope > :is(div, p)')].map(({ textContent }) => textContent),
    ).toEqual(texts);
    expect(element.querySelectorAll('img')).toHaveLength(images);
  });
  // If the button were missing, nothing would be tapped and the next check would fail on an empty
  // list.
  element.querySelector('button')?.click();
  await vi.waitFor(() => expect(steps).toEqual(['closed', 'photos']));
});
