import { Injectable } from '@angular/core';
import { type ExtFile, ExtFileDownloadStatus } from '../../_model/ext-file';
import { BlockingModalService } from '../blocking-modal/blocking-modal.service';
import { ExtFilesService } from '../ext-files/ext-files.service';
import { isDownloadable } from '../../_util/nox-extfile-utils/nox-extfile-utils';
import type { PhotoViewActionButton } from './photo-view-action-button';

const TEXTS = 'COMPONENT.EXT-FILES.SLIDING-OPTIONS';

/** Shows photos of the server over the present screen. */
@Injectable({ providedIn: 'root' })
export class PhotoViewService {
  /** Deletes the device's copy. */
  readonly deleteButton: PhotoViewActionButton = {
    icon: 'trash',
    title: `${TEXTS}.DELETE.TEXT`,
    titleTranslate: true,
    action: (photo) => this.extFiles.deleteExtFileLocally(photo),
  };
  readonly shareButton: PhotoViewActionButton = {
    icon: 'share',
    title: `${TEXTS}.SHARE.TEXT`,
    titleTranslate: true,
    action: (photo) => this.extFiles.shareExtFile(photo),
  };

  constructor(
    private readonly modals: BlockingModalService,
    private readonly extFiles: ExtFilesService,
  ) {}

  /** What a tap on one of several photos does: the device gets the photo, or shows it. */
  async choose(photos: readonly ExtFile[], index: number): Promise<void> {
    const photo = photos[index];
    if (!photo || photo.downloadStatus === ExtFileDownloadStatus.NOT_AVAILABLE) return;
    if (isDownloadable(photo)) await this.extFiles.downloadExtFileManual(photo);
    else await this.open(photos, index, [this.deleteButton, this.shareButton]);
  }

  /** Ends when the user has closed the viewer. */
  async open(
    images: readonly ExtFile[],
    index: number,
    actionButtons: readonly PhotoViewActionButton[],
  ): Promise<void> {
    const { PhotoViewModalComponent } =
      await import('../../_components/photo-view-modal/photo-view-modal.component');
    const inputs = { images, index, actionButtons };
    await this.modals.ask(PhotoViewModalComponent, inputs, { cssClass: 'transparent-modal' });
  }
}
