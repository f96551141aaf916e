import type { AppParameter } from '../../_model/app-parameter';
import { type ExtFile, ExtFileDownloadStatus } from '../../_model/ext-file';

interface Format {
  readonly extensions: readonly string[];
  readonly icon: string;
  /** Lists give the others a colour of theirs. */
  readonly color?: string;
}

export const listOfPdfFormats: readonly string[] = ['pdf'];
const listOfImageFormats: readonly string[] = ['jpeg', 'jpg', 'png', 'gif', 'tiff', 'bmp'];

/** The first that has the extension counts. */
const FORMATS: readonly Format[] = [
  { extensions: listOfPdfFormats, icon: 'file-pdf', color: '#DA2026' },
  { extensions: ['xls', 'xlsx'], icon: 'file-excel', color: '#1E6C41' },
  { extensions: ['csv'], icon: 'file-csv', color: '#1E6C41' },
  { extensions: ['doc', 'docx'], icon: 'file-word', color: '#285497' },
  { extensions: ['ppt', 'pptx'], icon: 'file-powerpoint', color: '#B7442F' },
  { extensions: listOfImageFormats, icon: 'file-image' },
  {
    extensions: [
      ...['mpg', 'mp2', 'mpeg', 'mpe', 'mpv', 'mp4', 'm4p'],
      ...['m4v', 'avi', 'wmv', 'mov', 'qt', 'flv', 'swf'],
    ],
    icon: 'file-video',
  },
  { extensions: ['mp3', 'aiff', 'alac', 'm4a', 'wav', 'wma'], icon: 'file-audio' },
];

type StatusIcon = readonly [icon: string, library?: string];
const DOWNLOAD: StatusIcon = ['cloud-download'];
const STATUS_ICONS: ReadonlyMap<ExtFileDownloadStatus | undefined, StatusIcon> = new Map([
  [undefined, DOWNLOAD],
  [ExtFileDownloadStatus.NOT_DOWNLOADED, DOWNLOAD],
  [ExtFileDownloadStatus.DELETED, DOWNLOAD],
  [ExtFileDownloadStatus.FAILED_DOWNLOAD, ['warning-outline']],
  [ExtFileDownloadStatus.DOWNLOADING, ['crescent', 'spinner']],
]);

export function getIconForFileExtension(fileextension: string | undefined): string {
  return formatOf(fileextension)?.icon ?? 'file-alt';
}

export function getCustomIconColorForFileExtension(fileextension: string | undefined): string | undefined {
  return formatOf(fileextension)?.color;
}

/** The set of the icons above, for `KezIcon`. */
export function getIconLibraryForFileExtension(_fileextension: string | undefined): string {
  return 'fontawesome';
}

/** None when there is nothing to do or to wait for. */
export function getStatusIconForExtFile({ downloadStatus }: ExtFile): string | undefined {
  return STATUS_ICONS.get(downloadStatus)?.[0];
}

/** None for the icons of the app's own set. */
export function getStatusIconLibraryForExtFile({ downloadStatus }: ExtFile): string | undefined {
  return STATUS_ICONS.get(downloadStatus)?.[1];
}

/** Of the PDF of a submitted form, which the back end may not have delivered yet. */
export function getIconForFormPdf(pdf: ExtFile | undefined): string {
  return pdf ? (getStatusIconForExtFile(pdf) ?? 'document-attach') : 'hourglass';
}

export function canOpenInDocumentViewer(
  fileextension: string | undefined,
  appParameter: AppParameter | undefined,
): boolean {
  return canOpenInApp(listOfPdfFormats, fileextension, appParameter);
}

export function canOpenInPhotoViewer(
  fileextension: string | undefined,
  appParameter: AppParameter | undefined,
): boolean {
  return canOpenInApp(listOfImageFormats, fileextension, appParameter);
}

export function isDownloaded(extFile: ExtFile | undefined): boolean {
  return extFile?.downloadStatus === ExtFileDownloadStatus.DOWNLOADED;
}

/** Whether a tap on the file begins its download: it is neither here nor on its way, and may be downloaded. */
export function isDownloadable({ downloadStatus }: ExtFile): boolean {
  return ![
    ExtFileDownloadStatus.NOT_AVAILABLE,
    ExtFileDownloadStatus.DOWNLOADING,
    ExtFileDownloadStatus.DOWNLOADED,
  ].some((status) => status === downloadStatus);
}

function canOpenInApp(
  extensions: readonly string[],
  fileextension: string | undefined,
  appParameter: AppParameter | undefined,
): boolean {
  return (
    appParameter?.['kezmc.extfiles.usedocumentviewer'] === true &&
    extensions.includes(fileextension?.toLowerCase() ?? '')
  );
}

function formatOf(fileextension: string | undefined): Format | undefined {
  const extension = fileextension?.toLowerCase() ?? '';
  return FORMATS.find(({ extensions }) => extensions.includes(extension));
}
