import { Injectable } from '@angular/core';
import { FileManagerService, FOLDER_SCREENSHOTS } from '../../_services/file-manager/file-manager.service';
import { ImageService } from '../../_services/image/image.service';

/** Keeps an image of a form, which is sent with it. */
@Injectable({ providedIn: 'root' })
export class FormScreenshot {
  private lastTime = 0;

  constructor(
    private readonly images: ImageService,
    private readonly files: FileManagerService,
  ) {}

  /**
   * Gives the path of the file.
   * @param form absent for a form of which no image is wanted: a blank one goes out
   * @throws when the file cannot be stored
   */
  async take(form: HTMLElement | undefined): Promise<string> {
    const image = (form && (await this.images.getImageOfContainer(form))) || blankImage();
    // Several forms may be sent in one millisecond.
    this.lastTime = Math.max(Date.now(), this.lastTime + 1);
    return this.files.saveFile(FOLDER_SCREENSHOTS, `${this.lastTime}.png`, image);
  }

  /** For a form that is not sent after all. Never fails. */
  discard(path: string): Promise<void> {
    return this.files.deleteFile(path);
  }
}

function blankImage(): string {
  return document.createElement('canvas').toDataURL('image/png').split(',')[1] ?? '';
}
