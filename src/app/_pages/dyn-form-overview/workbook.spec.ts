/*
 * Checks how entered forms are grouped, sorted and turned into list items. The models are built
 * with their own `fromDto`, and a small source in memory answers the lookups. `entry` makes an
 * unfinished record whose fields a test can override, and `show` sends such records through
 * `workbookGroups`. `PDF` is one object for the whole spec, so each case of the table sets or
 * clears its download status before it looks.
 */
import type { DynFormData } from '../../_model/dyn-form-data';
import { DynForm } from '../../_model/dyn-form';
import { ExtFile, ExtFileDownloadStatus } from '../../_model/ext-file';
import { Servicejob } from '../../_model/servicejob';
import { workbookGroups } from './workbook';

const form = (id: number, name: string, attributes = '', record: object = {}) =>
  DynForm.fromDto({ id, name, formdata: `<form ${attributes}/>`, ...record });
const FORMS = [
  form(1, 'Visit', 'editable="true" longLabelExtraFormDataPath="remark"', {
    isbacksyncing: true,
    isbacksyncingpdf: 'true',
  }),
  form(2, 'Check'),
];
const PDF = ExtFile.fromDto({
  id: 9,
  extfileid: 'x_pdf',
  acukey: 'k',
  activityconfirmation: { id: 7, label: '' },
});
/**
 * Requires form 2, which gives the group 'Check' its dark background.
 */
const JOB = Servicejob.fromDto({ id: 5, requireddynformids: '2' } as object);

const at = (time: string) => new Date(`2025-03-05T${time}`).getTime();
const entry = (dynFormId: number, time: string, more: Partial<DynFormData> = {}): DynFormData => ({
  ...{ dynFormId, isFormFinished: false, referenceTs: at(time), entityCreatedTstamp: at('06:00') },
  ...{ _formpi_manuallysavedatleastonce: false, ...more },
});

function show(...instances: DynFormData[]) {
  const source = {
    getForm: (id: number | undefined) => FORMS.find(({ id: { kezId } }) => kezId === id),
    getFile: (id: string) => (id === 'x_pdf' ? PDF : undefined),
  };
  return workbookGroups(JOB, instances, source, async () => undefined);
}

it('groups what was entered by form, the oldest first', () => {
  const groups = show(
    entry(1, '10:00'),
    entry(1, '08:00', { formData: { remark: 'Pump' } }),
    entry(2, '09:00'),
    entry(3, '09:00'),
  );
  // 'Check' comes first by name although its id is higher, and the entry of form 3 drops out
  // because the source does not know that form.
  expect(groups).toMatchObject([
    { title: 'Check', background: 'dark', items: [{ subtitle: '05.03.2025 09:00', leftIcon: 'create' }] },
    { title: 'Visit', background: undefined, items: [{ text: 'Pump' }, { subtitle: '05.03.2025 10:00' }] },
  ]);
  // A `referenceTs` of 0 counts as absent, so the time of creation, 06:00, is shown.
  expect(show(entry(2, '00:00', { referenceTs: 0 }))[0]?.items[0]?.subtitle).toBe('05.03.2025 06:00');
});

// A record with `extFileId` 'x' finds the file 'x_pdf' and borrows its key 'k' and confirmation id
// 7, which is enough for 'edit'. An `acid` of 0 is a valid id, too.
it.each<[Partial<DynFormData>, ExtFileDownloadStatus | undefined, string | undefined, string[], string[]]>([
  [{}, undefined, undefined, ['delete'], []],
  [{ isFormFinished: true }, undefined, 'hourglass', [], []],
  [{ isFormFinished: true, acukey: 'k', acid: 0 }, undefined, 'hourglass', [], ['edit']],
  [{ isFormFinished: true, extFileId: 'x' }, undefined, 'cloud-download', [], ['edit']],
  [
    { isFormFinished: true, extFileId: 'x' },
    ExtFileDownloadStatus.DOWNLOADED,
    'document-attach',
    [],
    ['edit'],
  ],
  [{ extFileId: 'x' }, undefined, undefined, ['delete'], []],
])(
  'offers for %j with a PDF that is %s',
  (data, status, rightIcon, startSlidingOptions, endSlidingOptions) => {
    if (status) PDF.downloadStatus = status;
    else delete PDF.downloadStatus;
    expect(show(entry(1, '08:00', data))[0]?.items[0]).toMatchObject({
      startSlidingOptions,
      endSlidingOptions,
      ...(rightIcon && { rightIcon }),
    });
  },
);
