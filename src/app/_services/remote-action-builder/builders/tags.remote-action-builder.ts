import type { KEZObject } from '../../../_model/kez-object';
import type { KEZObjectId } from '../../../_model/kez-object-id';
import type { TagTemplateElement } from '../../../_model/tag-template-element';
import type { RemoteActionBuilderContext } from '../remote-action-builder-context';
import type { RemoteActionBuilderServiceStep } from '../remote-action-builder-service-step';
import { ServiceRemoteActionBuilder } from '../service-remote-action-builder';

export interface ImpossiblePhoto {
  /** Finished text. */
  readonly origin: string;
  readonly target: KEZObject;
  readonly tag: TagTemplateElement | undefined;
  /** The job for which the photo was asked. */
  readonly ownerId: number | undefined;
  readonly ownerRef: KEZObjectId['objRef'] | undefined;
  readonly fileTypeCode: string;
}

/** Says that there can be no photo for a tag. */
export class TagsRemoteActionBuilder extends ServiceRemoteActionBuilder {
  constructor(
    context: RemoteActionBuilderContext,
    photo: ImpossiblePhoto,
    positionStep?: RemoteActionBuilderServiceStep,
  ) {
    const { origin, target, tag, ownerId, ownerRef, fileTypeCode } = photo;
    super(
      context,
      {
        endpoint: 'tagnotpossible',
        data: { tagId: tag?.getKezId(), ownerId, ownerRef, extFileTypeSyscode: fileTypeCode },
        cachable: true,
        fifo: false,
        shortLabel: origin,
        shortLabelTranslate: false,
        longLabel: `${target.displayLabel} - ${tag?.displayLabel ?? ''}`,
        longLabelTranslate: false,
      },
      positionStep && [positionStep],
    );
  }
}
