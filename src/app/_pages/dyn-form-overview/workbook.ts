import { format } from 'date-fns';
import type { DataListGroup, DataListItem } from '../../_model/data-list-item';
import type { DynForm } from '../../_model/dyn-form';
import type { DynFormData } from '../../_model/dyn-form-data';
import type { ExtFile } from '../../_model/ext-file';
import type { Servicejob } from '../../_model/servicejob';
import { groupBy } from '../../_util/functions/group-by';
import { sortedByText } from '../../_util/functions/sorted-by-text';
import { toText } from '../../_util/functions/values';
import {
  getIconForFormPdf,
  getStatusIconLibraryForExtFile,
} from '../../_util/nox-extfile-utils/nox-extfile-utils';

/** What was entered into one form, with all that decides what can be done with it. */
export interface WorkbookEntry {
  data: DynFormData;
  form: DynForm;
  /** The back end makes a PDF of what was submitted. */
  hasPdf: boolean;
  /** Absent until the back end has delivered it. */
  pdf: ExtFile | undefined;
  /** The server's keys of the submission, with which it can be changed. */
  reopened: { acid: number; acukey: string } | undefined;
}

export interface WorkbookSource {
  getForm(id: number | undefined): DynForm | undefined;
  getFile(extFileId: string): ExtFile | undefined;
}

/** By form in the order of their names, each with the oldest entry first. Entries of unknown forms are left out. */
export function workbookGroups(
  job: Servicejob,
  instances: readonly DynFormData[],
  source: WorkbookSource,
  click: (entry: WorkbookEntry) => Promise<void>,
): DataListGroup[] {
  const required = new Set([...job.requiredDynFormIds, ...job.requiredAtLeastOneDynFormIds]);
  const byForm = groupBy([...instances], ({ dynFormId }) => dynFormId);
  const known = [...byForm].flatMap(([id, ofForm]) => {
    const form = source.getForm(id);
    return form ? { form, ofForm } : [];
  });
  return sortedByText(known, ({ form }) => form.name).map(({ form, ofForm }) => ({
    title: form.name,
    background: required.has(Number(form.id.kezId)) ? 'dark' : undefined,
    items: ofForm
      .sort((a, b) => timeOf(a) - timeOf(b))
      .map((data) => toItem(entryOf(data, form, source), click)),
  }));
}

function entryOf(data: DynFormData, form: DynForm, source: WorkbookSource): WorkbookEntry {
  const pdf = data.extFileId ? source.getFile(`${data.extFileId}_pdf`) : undefined;
  const acukey = data.acukey || pdf?.acukey;
  const acid = data.acid ?? pdf?.activityConfirmation?.id.kezId;
  return {
    ...{ data, form, pdf },
    hasPdf: form.isBackSyncing && form.isBackSyncingPdf && data.isFormFinished,
    reopened: acukey && acid !== undefined ? { acid, acukey } : undefined,
  };
}

function toItem(entry: WorkbookEntry, click: (entry: WorkbookEntry) => Promise<void>): DataListItem {
  const { data, form, hasPdf, pdf, reopened } = entry;
  const extra = form.form.attribute('longLabelExtraFormDataPath');
  const canBeReworked = data.isFormFinished && form.form.flag('editable') && reopened;
  return {
    id: entry,
    title: form.name,
    subtitle: format(timeOf(data), 'dd.MM.yyyy HH:mm'),
    text: extra && toText(data.formData?.[extra]),
    leftIcon: data.isFormFinished ? 'checkmark' : 'create',
    leftIconColor: data.isFormFinished ? 'success' : undefined,
    rightIcon: hasPdf ? getIconForFormPdf(pdf) : undefined,
    rightIconLibrary: hasPdf && pdf ? getStatusIconLibraryForExtFile(pdf) : undefined,
    rightIconSize: 'large',
    startSlidingOptions: data.isFormFinished ? [] : ['delete'],
    endSlidingOptions: canBeReworked ? ['edit'] : [],
    click: () => click(entry),
  };
}

function timeOf({ referenceTs, entityCreatedTstamp }: DynFormData): number {
  return referenceTs || entityCreatedTstamp;
}
