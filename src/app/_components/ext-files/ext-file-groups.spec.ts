/*
 * Tests the pure functions that choose an object's files, group and sort them, and turn them into
 * rows. Files are built from a small default record in which a test overrides just what matters to
 * it. One fixed set of files serves the tests of the choice; the others make their own.
 */
import { AppParameter } from '../../_model/app-parameter';
import { ExtFile, ExtFileDownloadStatus as STATUS, type ExtFileDto } from '../../_model/ext-file';
import { extFileGroups, type ExtFilesDisplayType, extFilesOf, jobSectionKeyword } from './ext-file-groups';

/**
 * Later spreads win, so an explicit undefined in the second argument also replaces a default: that
 * is how a file gets no owner.
 */
const file = (id: number, more: ExtFileDto | Record<string, unknown> = {}) =>
  ExtFile.fromDto({
    ...{ id, dispname: `File ${id}`, fileextension: 'pdf', version: 1 },
    ...{ objref: 'kez/ServiceJob', ownerid: 5, extfiletypeshortname: 'Other' },
    ...more,
  });
const JOB = { kezId: 5, objRef: 'kez/ServiceJob' };
const TICKET = { kezId: 3, objRef: 'kez/DeficiencyTicket' };

/**
 * Seen from job 5: 1, 2 and 6 belong to it, 6 by inheritance. 3 is left out as photo
 * documentation, 4 for its owner, 5 for its kind of object. 7 is found through its ticket, though
 * its owner is job 6.
 */
const FILES = [
  file(1),
  file(2, { enableplanmarker: true }),
  file(3, { extfiletypesyscode: 'PHOTODOC' }),
  file(4, { ownerid: 6 }),
  file(5, { objref: 'kez/Branch' }),
  file(6, { objref: 'kez/Branch', ownerid: 8, inheritedfromownerid: 5 }),
  file(7, { ownerid: 6, deficiencyticketid: 3 }),
  // Of an object that the server does not know, as is the file's owner.
  file(8, { ownerid: undefined }),
];

it.each<
  [
    string,
    { kezId?: number; secondaryId?: number; objRef: string } | undefined,
    ExtFilesDisplayType,
    number[],
  ]
>([
  ['a job', JOB, 'all', [1, 2, 6]],
  ['a job, without plans', JOB, 'documents', [1, 6]],
  ['a job, plans only', JOB, 'planmarker', [2]],
  ['a ticket, whoever owns them', TICKET, 'all', [7]],
  ['a job made on this device', { secondaryId: 5, objRef: JOB.objRef }, 'all', []],
  ['a ticket made on this device', { secondaryId: 3, objRef: TICKET.objRef }, 'all', []],
  ['no object', undefined, 'all', []],
])('lists the files of %s', (_, objId, displayType, expected) => {
  // An object made on the device has no kezId. Were it not turned away first, that undefined would
  // equal the undefined owner of file 8.
  expect(extFilesOf(objId, FILES, displayType).map(({ id }) => id.kezId)).toEqual(expected);
});

const view = (displayType: ExtFilesDisplayType = 'all', readFiles?: Set<string>) => ({
  displayType,
  parameters: new AppParameter(),
  readFiles,
});

it('groups them by type, and sorts by key as text, then by name', () => {
  const files = [
    file(1, { sortkey: '2' }),
    file(2),
    file(3, { sortkey: '10', dispname: 'b' }),
    file(4, { sortkey: '10', dispname: 'A' }),
    file(5, { extfiletypeshortname: 'manuals' }),
    file(6, { dispname: 'A' }),
  ];
  const groups = extFileGroups(files, view());
  // As text "10" comes before "2", and the name decides between the two files with key "10". Files
  // 2 and 6 have no key: they come last in their given order, although 6 is named "A". The groups
  // sort without regard to case, else "Other" would precede "manuals".
  expect(groups.map(({ title, items }) => [title, items.map(({ id }) => (id as ExtFile).id.kezId)])).toEqual([
    ['manuals', [5]],
    ['Other', [4, 3, 1, 2, 6]],
  ]);
});

it.each<[STATUS | undefined, string, ExtFilesDisplayType, string[], string[]]>([
  [STATUS.DOWNLOADED, 'pdf', 'all', ['delete'], ['share']],
  [STATUS.DOWNLOADED, 'docx', 'all', ['delete'], []],
  [STATUS.DOWNLOADED, 'pdf', 'planmarker', ['delete'], ['share', 'open']],
  [STATUS.FAILED_DOWNLOAD, 'pdf', 'all', ['delete'], []],
  [STATUS.NOT_DOWNLOADED, 'pdf', 'planmarker', [], ['open']],
  [STATUS.NOT_AVAILABLE, 'pdf', 'all', [], []],
  [STATUS.DELETED, 'pdf', 'all', [], []],
])('offers for a file that is "%s" (%s, %s)', (downloadStatus, fileextension, displayType, start, end) => {
  // A failed download still offers deletion, and a plan can be opened without a copy; sharing
  // needs both a downloaded copy and a type the viewer can open.
  const [group] = extFileGroups([file(1, { downloadStatus, fileextension })], view(displayType));
  expect(group?.items[0]).toMatchObject({ startSlidingOptions: start, endSlidingOptions: end });
});

it('marks a new version as unread', () => {
  const read = new Set([file(1).localFileName]);
  const isUnread = (files: ExtFile[], readFiles?: Set<string>) =>
    extFileGroups(files, view('all', readFiles))[0]?.items.map(({ unread }) => unread);
  // The local name differs between versions, so having read version 1 does not cover version 2.
  expect(isUnread([file(1), file(1, { version: 2 })], read)).toEqual([false, true]);
  expect(isUnread([file(1)])).toEqual([false]);
});

it('finds a file by its tags and by its part of the job, not by one whose number begins alike', () => {
  const keywords = (more: object) => extFileGroups([file(1, more)], view())[0]?.items[0]?.keywords;
  const section = (kezId: number) => jobSectionKeyword({ kezId, objRef: 'kez/JobSection' });
  expect(keywords({ jobsectionid: 12, tagslist: '3,roof' })).toContain('3,roof');
  expect(keywords({ jobsectionid: 12, tagslist: '3,roof' })).toContain(section(12));
  expect(keywords({ jobsectionid: 12 })).not.toContain(section(1));
  // These keywords are "JSID_1;2". Without the semicolon they would read "JSID_12" and match
  // section 12.
  expect(keywords({ jobsectionid: 1, tagslist: '2' })).not.toContain(section(12));
  expect(keywords({})).toContain(jobSectionKeyword(undefined));
});
