import type { AppParameter } from '../../_model/app-parameter';
import type { DataListGroup, DataListItem } from '../../_model/data-list-item';
import { type ExtFile, ExtFileDownloadStatus, ExtFileTypeSysCode } from '../../_model/ext-file';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { groupBy } from '../../_util/functions/group-by';
import { sortedByText } from '../../_util/functions/sorted-by-text';
import { isValueSet, toText } from '../../_util/functions/values';
import {
  canOpenInDocumentViewer,
  getCustomIconColorForFileExtension,
  getIconForFileExtension,
  getIconLibraryForFileExtension,
  getStatusIconForExtFile,
  getStatusIconLibraryForExtFile,
  isDownloaded,
} from '../../_util/nox-extfile-utils/nox-extfile-utils';

export type ExtFilesDisplayType = 'all' | 'documents' | 'planmarker';

/** Keys of the options behind a row. */
export const DELETE_OPTION = 'delete';
export const SHARE_OPTION = 'share';
export const OPEN_OPTION = 'open';

const WITHOUT_COPY: readonly (string | undefined)[] = [
  ExtFileDownloadStatus.NOT_AVAILABLE,
  ExtFileDownloadStatus.NOT_DOWNLOADED,
  ExtFileDownloadStatus.DELETED,
];

export interface ExtFileView {
  readonly displayType: ExtFilesDisplayType;
  readonly parameters: AppParameter | undefined;
  /** The local names of those that the user has opened; absent where nothing is marked as unread. */
  readonly readFiles: ReadonlySet<string> | undefined;
}

/** Photos of the photo documentation have galleries of their own. */
export function extFilesOf(
  objId: KEZObjectId | undefined,
  files: readonly ExtFile[],
  displayType: ExtFilesDisplayType,
): ExtFile[] {
  // The server knows nothing of an object that has no id of it yet.
  if (!objId?.kezId) return [];
  return files.filter(
    (file) =>
      belongsTo(objId, file) &&
      file.extfiletypesyscode !== `${ExtFileTypeSysCode.PHOTODOC}` &&
      (displayType === 'all' || file.enableplanmarker === (displayType === 'planmarker')),
  );
}

/** By the type of the files. */
export function extFileGroups(files: readonly ExtFile[], view: ExtFileView): DataListGroup[] {
  const groups = groupBy(files, ({ extfiletypeshortname }) => toText(extfiletypeshortname));
  return sortedByText([...groups], ([title]) => title).map(([title, ofType]) => ({
    title,
    items: inOrder(ofType).map((file) => toRow(file, view)),
  }));
}

/** What a row of that part of the job contains, and no row of another: the end mark tells 1 from 12. */
export function jobSectionKeyword(id: KEZObjectId | undefined): string {
  return `JSID_${id?.kezId ?? 'NONE'};`;
}

function belongsTo({ kezId, objRef }: KEZObjectId, file: ExtFile): boolean {
  if (objRef === 'kez/DeficiencyTicket') return file.deficiencyTicketId === kezId;
  return (file.objref === objRef && file.ownerid === kezId) || file.inheritedFromOwnerId === kezId;
}

/** By sort key, then by name. Those without a key come last, as the server sent them. */
function inOrder(files: readonly ExtFile[]): ExtFile[] {
  const hasKey = ({ sortKey }: ExtFile) => isValueSet(sortKey);
  const named = sortedByText(files.filter(hasKey), ({ displayLabel }) => displayLabel);
  return [...sortedByText(named, ({ sortKey }) => toText(sortKey)), ...files.filter((file) => !hasKey(file))];
}

function toRow(file: ExtFile, { displayType, parameters, readFiles }: ExtFileView): DataListItem {
  const { fileextension } = file;
  const isShared = isDownloaded(file) && canOpenInDocumentViewer(fileextension, parameters);
  const hasOpenOption =
    displayType === 'planmarker' &&
    parameters?.getBooleanParameter('kezmc.extfiles.enablesimpleviewforplans', true);
  return {
    id: file,
    title: file.displayLabel,
    subtitle: file.secondaryLabel,
    text: file.tertiaryLabel,
    leftIcon: getIconForFileExtension(fileextension),
    leftIconLibrary: getIconLibraryForFileExtension(fileextension),
    leftIconColorHex: getCustomIconColorForFileExtension(fileextension),
    leftIconSize: 'large',
    rightIcon: getStatusIconForExtFile(file),
    rightIconLibrary: getStatusIconLibraryForExtFile(file),
    keywords: jobSectionKeyword(file.jobsectionId) + toText(file.tagslist),
    startSlidingOptions: WITHOUT_COPY.includes(file.downloadStatus) ? [] : [DELETE_OPTION],
    endSlidingOptions: [...(isShared ? [SHARE_OPTION] : []), ...(hasOpenOption ? [OPEN_OPTION] : [])],
    unread: !!readFiles && !readFiles.has(file.localFileName),
  };
}
