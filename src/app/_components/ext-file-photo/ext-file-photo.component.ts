import { ChangeDetectionStrategy, Component, computed, inject, input, resource } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import type { ExtFile } from '../../_model/ext-file';
import { FileView } from '../../_platform/file-view/file-view';
import { ExtFilesService } from '../../_services/ext-files/ext-files.service';
import { FileManagerService } from '../../_services/file-manager/file-manager.service';
import {
  getStatusIconForExtFile,
  getStatusIconLibraryForExtFile,
  isDownloaded,
} from '../../_util/nox-extfile-utils/nox-extfile-utils';
import { KezIcon } from '../kez-icon/kez-icon.component';
import type { Thumbnails } from './thumbnails';

/**
 * A photo of the server: the picture, once the device has it, else how its download stands. With the class "tile" the
 * picture fills its place.
 */
@Component({
  selector: 'app-ext-file-photo',
  template: `
    @if (!localFileName()) {
      <kez-icon color="primary" [name]="icon()" [library]="iconLibrary()" [size]="iconSize()" />
    } @else if (address.hasValue()) {
      <img loading="lazy" [src]="address.value()" [alt]="file().displayLabel" (error)="checkCopy()" />
    } @else {
      <ion-spinner color="primary" />
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template: 100% / 100%;
      place-items: center;
      width: 100%;
      height: 100%;
    }
    /* No larger than what it shows, so that a zoomed photo ends at its own edges. */
    img {
      max-width: 100%;
      max-height: 100%;
    }
    :host(.tile) img {
      width: 100%;
      height: 100%;
      object-fit: cover;
    }
  `,
  imports: [IonSpinner, KezIcon],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ExtFilePhotoComponent {
  readonly file = input.required<ExtFile>();
  readonly iconSize = input<string>();
  /** For a page with many photos. */
  readonly thumbnails = input<Thumbnails>();

  private readonly extFiles = inject(ExtFilesService);
  private readonly fileManager = inject(FileManagerService);
  private readonly fileView = inject(FileView);

  protected readonly icon = computed(() => getStatusIconForExtFile(this.file()));
  protected readonly iconLibrary = computed(() => getStatusIconLibraryForExtFile(this.file()));
  /** A text, so that a new object of the same file does not load the picture again. */
  protected readonly localFileName = computed(() =>
    isDownloaded(this.file()) ? this.file().localFileName : undefined,
  );
  protected readonly address = resource({
    params: () => this.localFileName(),
    loader: async ({ params: name, abortSignal }) => {
      try {
        const find = async () => this.fileView.addressOf(await this.fileManager.getExtFileUri(name));
        return await (this.thumbnails()?.addressOf(name, find, abortSignal) ?? find());
      } catch (error) {
        await this.checkCopy();
        throw error;
      }
    },
  });

  /** The system may have deleted it. The file's state then offers the download again. */
  protected async checkCopy(): Promise<void> {
    await this.extFiles.checkDownloadedAndUpdate(this.file());
  }
}
