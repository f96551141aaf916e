import { inject, signal, WritableSignal } from '@angular/core';
import type { SafeUrl } from '@angular/platform-browser';
import { TranslateService } from '@ngx-translate/core';
import { AlertService } from '../../../_services/alert/alert.service';
import type { Control } from '../../../_services/form-engine/controls/control';
import type { ImageSource } from '../../../_services/image/image-source';
import { ImageService } from '../../../_services/image/image.service';
import { LoggingService } from '../../../_services/logging/logging.service';
import { toText } from '../../../_util/functions/values';
import { askToRemove } from '../parts/ask-to-remove';
import { injectCapture } from '../parts/inject-capture';
import type { CellView } from './table-rules';

type Address = string | SafeUrl | undefined;

/** How a field's definition lets photos be taken. */
interface PhotoOptions {
  readonly imageSources: readonly ImageSource[] | undefined;
  readonly allowEdit: boolean;
}

/** The photos in the rows of a field; its view makes one. */
export class PhotoCells {
  private readonly images = inject(ImageService);
  private readonly alerts = inject(AlertService);
  private readonly translate = inject(TranslateService);
  private readonly logger = inject(LoggingService);
  private readonly capture = injectCapture('PHOTO');
  private readonly addresses = new Map<string, WritableSignal<Address>>();

  view(value: unknown): CellView {
    const photo = toText(value);
    if (!photo) return { kind: 'photo' };
    return { kind: 'photo', picture: this.addressOf(photo), icon: 'image-outline' };
  }

  /** Takes a photo for an empty cell, and asks whether to take out the one that it has. */
  async tapped(cell: Control, { imageSources, allowEdit }: PhotoOptions): Promise<void> {
    // The file stays: the form may have been begun with the values of another one.
    if (cell.value)
      return askToRemove(this.alerts, this.translate, 'COMPONENT.PHOTO.DELETE', () => cell.set(null));
    await this.capture(async () => {
      const image = await this.images.getPhotoWithPromt(imageSources, allowEdit);
      const value = this.images.getFormValueFromKEZImage(image);
      if (value) cell.set(value);
    });
  }

  /** Nothing until it is known, and for a photo whose file is gone. */
  private addressOf(photo: string): Address {
    let address = this.addresses.get(photo);
    if (!address) {
      this.addresses.set(photo, (address = signal<Address>(undefined)));
      void this.load(photo, address);
    }
    return address();
  }

  private async load(photo: string, address: WritableSignal<Address>): Promise<void> {
    try {
      address.set(await this.images.getDisplayableSrcFromFormValue(photo));
    } catch (error) {
      this.logger.warn('PhotoCells', '- there is no photo', photo.slice(0, 100), error);
    }
  }
}
