/*
 * Builds the request for one photo about an object, so a series takes one builder for each photo.
 * The data and labels are put together during construction; generateRemoteAction later adds what
 * needs the finished action, the request id and the time of the photo. Service steps add the job
 * section and, if the caller passes such a step, the position.
 */
import type { Archive } from '../../../_model/archive';
import { BINARYFILE_PREFIX } from '../../../_model/file-reference';
import type { KEZImage } from '../../../_model/kez-image';
import type { KEZObject } from '../../../_model/kez-object';
import type { Pin } from '../../../_model/pin';
import type { RemoteAction } from '../../../_model/remote-action';
import type { TagTemplateElement } from '../../../_model/tag-template-element';
import type { ExtFilesService } from '../../ext-files/ext-files.service';
import { addRequestId, pinIds, pinLabel } from '../documentation';
import type { PageBuilderContext } from '../page-builder-context';
import type { RemoteActionBuilderServiceStep } from '../remote-action-builder-service-step';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';
import { ServiceRemoteActionBuilder } from '../service-remote-action-builder';
import { JobSectionIdRemoteActionBuilderServiceStep } from '../steps/job-section-id.service-step';

export interface DocumentedPhoto {
  readonly image: KEZImage;
  /** Its place in the series that was taken together, from 1, and how many these are. */
  readonly number: number;
  readonly amount: number;
  /** Where it comes from, as finished text. */
  readonly origin: string;
  readonly target: KEZObject;
  readonly archive?: Archive | undefined;
  readonly comment?: string | undefined;
  readonly pin?: Pin | undefined;
  readonly tag?: TagTemplateElement | undefined;
  /** Proves a delivery. */
  readonly isDeliveryFile?: boolean;
}

/** One photo about an object. */
export class PhotodocuRemoteActionBuilder extends ServiceRemoteActionBuilder {
  /** @param positionStep absent when the caller gives the position among the values */
  constructor(
    private readonly context: PageBuilderContext,
    extFilesService: ExtFilesService,
    private readonly photo: DocumentedPhoto,
    positionStep?: RemoteActionBuilderServiceStep,
  ) {
    // Read from the parameter, since this.photo cannot be used before super has returned.
    const { origin, number, amount, target, pin, tag } = photo;
    // The third of five photos with the origin "Camera" gets the short label "Camera (3/5)". The
    // long label names the target, then the pin and the tag if there are any.
    super(
      context,
      {
        endpoint: 'photodoc',
        data: dataOf(photo),
        cachable: true,
        fifo: false,
        shortLabel: `${origin} (${number}/${amount})`,
        shortLabelTranslate: false,
        longLabel: target.label + pinLabel(pin, extFilesService) + (tag ? ` - ${tag.displayLabel}` : ''),
        longLabelTranslate: false,
      },
      [
        new JobSectionIdRemoteActionBuilderServiceStep(context.clientStateService),
        ...(positionStep ? [positionStep] : []),
      ],
    );
  }

  /**
   * Completes the action in a fixed order: the base class generates it, then the request id and
   * the time are set on the result.
   */
  override async generateRemoteAction(
    dataValues: readonly RemoteActionDataValue[] = [],
  ): Promise<RemoteAction> {
    const action = await super.generateRemoteAction(dataValues);
    const { image, number } = this.photo;
    // The place in the series goes into the call, so photos of one series pass different numbers.
    addRequestId(this.context, action, number);
    // Replaces any "ts" already in the data with the time at which the photo was taken. Without
    // that time, the data stays as generated.
    if (action.data && image.timeStampTaken) action.data['ts'] = image.timeStampTaken;
    return action;
  }
}

/**
 * Runs while the arguments of super are evaluated, hence a plain function rather than a method.
 */
function dataOf(photo: DocumentedPhoto): Record<string, unknown> {
  const { image, target, archive, comment, pin, tag, isDeliveryFile = false } = photo;
  const { kezId, objRef } = target.id;
  // A job without a kezId is not yet known by a server id, so its secondary key has to identify
  // it.
  const isNewJob = objRef === 'kez/ServiceJob' && !kezId;
  const key = target.getSecondaryKey();
  // Image contents held in memory take precedence; otherwise a prefixed file path stands in for
  // them. For a new job the secondary key is sent as both skey and sjobkey, and for other targets
  // these fields are left out. The delivery flag is always present, false by default.
  return {
    image: image.base64String ?? BINARYFILE_PREFIX + (image.filePath ?? ''),
    arId: archive?.id.kezId,
    type: 'PHOTODOC',
    ...(comment && { comment }),
    ...pinIds(pin),
    tagId: tag?.getKezId(),
    objRef,
    objId: kezId,
    exif: image.exif,
    ...(isNewJob && { skey: key, sjobkey: key, sjobref: objRef, sobjref: objRef }),
    isdeliveryextfile: isDeliveryFile,
  };
}
