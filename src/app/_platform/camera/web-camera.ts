import type { KEZImage } from '../../_model/kez-image';
import type { Camera } from './camera';
import { CAMERA_ERROR_MESSAGES } from './camera-error';

/** A browser takes picture files. On a phone's browser the camera makes one. */
export class WebCamera implements Camera {
  get isTapNeeded(): boolean {
    // eslint-disable-next-line baseline-js/use-baseline -- without it one more tap is always right
    return !navigator.userActivation?.isActive;
  }

  takePhoto(): Promise<KEZImage> {
    return this.pickOne({ capture: 'environment' });
  }

  pickPhoto(): Promise<KEZImage> {
    return this.pickOne();
  }

  async pickPhotos(): Promise<KEZImage[]> {
    const images: KEZImage[] = [];
    for (const file of await chooseFiles({ multiple: true })) images.push(await imageOf(file));
    return images;
  }

  async takeRestoredPhoto(): Promise<undefined> {}

  private async pickOne(options: Partial<HTMLInputElement> = {}): Promise<KEZImage> {
    const [file] = await chooseFiles(options);
    if (!file) throw new Error(CAMERA_ERROR_MESSAGES.NO_IMAGE_PICKED);
    return imageOf(file);
  }
}

function chooseFiles(options: Partial<HTMLInputElement>): Promise<File[]> {
  const input = document.createElement('input');
  Object.assign(input, { type: 'file', accept: 'image/*', hidden: true, ...options });
  document.body.append(input);
  const chosen = new Promise<File[]>((resolve, reject) => {
    input.onchange = () => resolve([...(input.files ?? [])]);
    input.oncancel = () => reject(new Error(CAMERA_ERROR_MESSAGES.USER_CANCEL_ERROR));
    // After the tap `click` opens nothing in Safari, and elsewhere says nothing when it is refused: this throws.
    input.showPicker();
  });
  return chosen.finally(() => input.remove());
}

/** Refuses what is no picture while the user still has the file at hand, and not hours later when it is sent. */
async function imageOf(file: File): Promise<KEZImage> {
  try {
    (await createImageBitmap(file)).close();
  } catch (error) {
    throw new Error(CAMERA_ERROR_MESSAGES.CONVERSION_ERROR, { cause: error });
  }
  return { webPath: URL.createObjectURL(file), format: file.type.replace('image/', '') };
}
