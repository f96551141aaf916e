import type { DynForm } from '../../../_model/dyn-form';
import type { DynFormData } from '../../../_model/dyn-form-data';
import { FILE_PREFIX } from '../../../_model/file-reference';
import type { KEZObject } from '../../../_model/kez-object';
import type { KEZObjectId } from '../../../_model/kez-object-id';
import type { RemoteAction } from '../../../_model/remote-action';
import { isValueSet, toText } from '../../../_util/functions/values';
import { addRequestId, pinIds } from '../documentation';
import type { PageBuilderContext } from '../page-builder-context';
import { currentPlaceStep } from '../page-builder-parts';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';
import { ServiceRemoteActionBuilder } from '../service-remote-action-builder';
import { GpsRemoteActionBuilderServiceStep } from '../steps/gps.service-step';
import { JobSectionIdRemoteActionBuilderServiceStep } from '../steps/job-section-id.service-step';

export interface SubmittedForm {
  form: DynForm;
  object: KEZObject;
  /** On which it was filled in. */
  tourId?: KEZObjectId | undefined;
  /** Stored, so that the server's answer finds it. */
  instance: DynFormData;
  /** Sent as it is when the action goes out: the caller may still add to it. */
  values: Record<string, unknown>;
  /** The mark on a plan for which the form was filled in. */
  pin?: KEZObject | undefined;
  screenshotPath?: string | undefined;
  /** The server's keys of an earlier submission that this one replaces. */
  acid?: number | undefined;
  acukey?: string | undefined;
  /** The form can be opened again, so its files are kept for a while. */
  isEditable?: boolean;
  /** The number that the user gave the form, in place of the server's next one. */
  manualNumber?: unknown;
}

/** Sends a form that was filled in. */
export class DynFormRemoteActionBuilder extends ServiceRemoteActionBuilder {
  constructor(
    private readonly context: PageBuilderContext,
    submitted: SubmittedForm,
  ) {
    const { form, object, values } = submitted;
    const { clientStateService } = context;
    const isQueued = !form.form.flag('notCachable');
    super(
      context,
      {
        endpoint: 'dynform',
        data: dataOf(submitted, clientStateService.theState.value?.serviceJobId?.kezId),
        cachable: isQueued,
        fifo: isQueued,
        shortLabel: form.label + extraLabel(form.form.attribute('shortLabelExtraFormDataPath'), values),
        shortLabelTranslate: false,
        longLabel:
          (object.displayLabel || object.label) +
          extraLabel(form.form.attribute('longLabelExtraFormDataPath'), values),
        longLabelTranslate: false,
        pi_delayFilesDeletion: submitted.isEditable ?? false,
      },
      [
        currentPlaceStep(context),
        new GpsRemoteActionBuilderServiceStep(context),
        new JobSectionIdRemoteActionBuilderServiceStep(clientStateService),
      ],
    );
  }

  override async generateRemoteAction(
    dataValues: readonly RemoteActionDataValue[] = [],
  ): Promise<RemoteAction> {
    const action = await super.generateRemoteAction(dataValues);
    addRequestId(this.context, action, 0);
    return action;
  }
}

function dataOf(submitted: SubmittedForm, jobId: number | undefined): Record<string, unknown> {
  const { form, object, tourId, instance, values, pin, screenshotPath, acid, acukey, manualNumber } =
    submitted;
  const isNewJob = object.isLocal() && object.id.objRef === 'kez/ServiceJob';
  const key = object.getSecondaryKey();
  return {
    image: screenshotPath && FILE_PREFIX + screenshotPath,
    objId: object.getDynFormRemoteActionId(),
    objRef: object.getDynFormRemoteActionRef(),
    ...(isNewJob && { skey: key, sjobkey: key, sjobref: object.id.objRef, sobjref: object.id.objRef }),
    tourkezid: tourId?.kezId,
    ...pinIds(pin),
    acid,
    acukey,
    forceUseManualNextNumberRangeValue: manualNumber,
    type: 'FORM',
    options: {
      rawData: {
        formId: form.id.kezId,
        formName: form.name,
        isformfinished: true,
        referenceTs: instance.referenceTs,
        formCreatedTs: instance.entityCreatedTstamp,
        jobId,
        formdata: values,
        ...pinIds(pin),
        _formpi_abortdistribution: instance._formpi_abortdistribution,
      },
    },
    dynformid: form.id.kezId,
  };
}

/** A second line with a value of the form. */
function extraLabel(name: string | undefined, values: Record<string, unknown>): string {
  const value = name && Object.hasOwn(values, name) ? values[name] : undefined;
  return isValueSet(value) ? `<br>${toText(value)}` : '';
}
