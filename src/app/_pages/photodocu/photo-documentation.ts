import { Injectable } from '@angular/core';
import { ExtFileTypeSysCode } from '../../_model/ext-file';
import type { KEZImage } from '../../_model/kez-image';
import type { KEZObject } from '../../_model/kez-object';
import type { Servicejob } from '../../_model/servicejob';
import type { TagTemplateElement } from '../../_model/tag-template-element';
import { ExtFilesService } from '../../_services/ext-files/ext-files.service';
import { FileManagerService } from '../../_services/file-manager/file-manager.service';
import { ImageService } from '../../_services/image/image.service';
import {
  type DocumentedPhoto,
  PhotodocuRemoteActionBuilder,
} from '../../_services/remote-action-builder/builders/photodocu.remote-action-builder';
import { TagsRemoteActionBuilder } from '../../_services/remote-action-builder/builders/tags.remote-action-builder';
import { PageBuilderContext } from '../../_services/remote-action-builder/page-builder-context';
import { RemoteActionSender } from '../../_services/remote-action-builder/remote-action-sender';
import { TagStatesService } from '../../_services/tag-states/tag-states.service';
import { TagTemplatesElementsService } from '../../_services/tag-templates-elements/tag-templates-elements.service';
import type { ScreenPosition } from './screen-position';

const NAME = 'PhotoDocumentation';

/** What all photos of a screen have in common. */
export type PhotoSubject = Omit<DocumentedPhoto, 'image' | 'number' | 'amount'>;

/** Puts photos into the outbox and counts them for their tag. */
@Injectable({ providedIn: 'root' })
export class PhotoDocumentation {
  constructor(
    private readonly context: PageBuilderContext,
    private readonly extFilesService: ExtFilesService,
    private readonly files: FileManagerService,
    private readonly images: ImageService,
    private readonly sender: RemoteActionSender,
    private readonly tagStates: TagStatesService,
    private readonly tags: TagTemplatesElementsService,
  ) {}

  /**
   * One of `ImageService.getKeptPhotoWithPromt`. When it cannot be queued, it is offered again with the next photo.
   * @param number its place in the series, from 1
   */
  async addTaken(
    image: KEZImage,
    [number, amount]: readonly [number: number, amount: number],
    subject: PhotoSubject,
    position: ScreenPosition,
  ): Promise<void> {
    const photo = { ...subject, image, number, amount };
    await this.sender.sendAll([this.builderFor(photo, position)], (transaction) =>
      this.images.handedOver(transaction),
    );
    await this.count(subject.tag, 1);
  }

  /** All of them or none, so that nobody sends some of them twice. */
  async addPicked(
    images: readonly KEZImage[],
    subject: PhotoSubject,
    position: ScreenPosition,
  ): Promise<void> {
    const amount = images.length;
    const builders = images.map((image, index) =>
      this.builderFor({ ...subject, image, number: index + 1, amount }, position),
    );
    try {
      await this.sender.sendAll(builders);
    } catch (error) {
      for (const { filePath } of images) if (filePath) await this.files.deleteDataFile(filePath);
      throw error;
    }
    await this.count(subject.tag, amount);
  }

  /** Says that the current job can have no photo of the tag. */
  async markAsNotPossible(
    origin: string,
    target: KEZObject,
    tag: TagTemplateElement | undefined,
    position: ScreenPosition,
  ): Promise<void> {
    const job = this.currentJob;
    if (!job) throw new Error('There is no current job');
    const mark = {
      ...{ origin, target, tag },
      ownerId: job.getKezId(),
      ownerRef: job.id.objRef,
      fileTypeCode: ExtFileTypeSysCode.PHOTODOC,
    };
    await this.sender.send(new TagsRemoteActionBuilder(this.context, mark, position.createStep()));
    await this.count(tag, 1, true);
  }

  private get currentJob(): Servicejob | undefined {
    const { servicejobsService, clientStateService } = this.context;
    return servicejobsService.getServiceJobById(clientStateService.theState.value?.serviceJobId);
  }

  private builderFor(photo: DocumentedPhoto, position: ScreenPosition): PhotodocuRemoteActionBuilder {
    return new PhotodocuRemoteActionBuilder(this.context, this.extFilesService, photo, position.createStep());
  }

  /** Never fails: the photos are on their way, and the next synchronisation brings the right number. */
  private async count(
    tag: TagTemplateElement | undefined,
    amount: number,
    isNotPossible = false,
  ): Promise<void> {
    const job = this.currentJob;
    if (!tag || !job) return;
    try {
      const path = this.tags.getTagHierarchyForTagId(tag.getKezId());
      await this.tagStates.incrementTagStateCounter(
        path,
        amount,
        isNotPossible,
        job.getKezId(),
        job.id.objRef,
      );
    } catch (error) {
      this.context.logger.warn(NAME, '- could not count the photos of a tag', error);
    }
  }
}
