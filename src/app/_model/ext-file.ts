import { formatBytes } from '../_util/functions/format-bytes';
import { isValueSet, toText } from '../_util/functions/values';
import { member, readOnly, referenceMember, withDatabagProperties } from './databag-properties';
import type { Databag, KEZObject } from './kez-object';
import type { KEZObjectId } from './kez-object-id';
import { objectId, RecordIdentity } from './kez-record';
import type { LabelFormatSettings } from './label-format-settings';
import { reference, ReferenceDto } from './reference';

/** The kinds of files. Photos of the photo documentation are shown in galleries, all others in lists. */
export enum ExtFileTypeSysCode {
  PHOTODOC = 'PHOTODOC',
  DELIVERY_NOTE = 'DELIVERY_NOTE',
  ORDER_CONFIRMATION = 'ORDER_CONFIRMATION',
  NOTE = 'NOTE',
  NOTHING = 'NOTHING',
  FORM = 'FORM',
}

/** Any other type is downloaded when the user asks for it. */
export enum ExtFileSyncType {
  ALWAYS = 'ALWAYS',
  NEVER = 'NEVER',
}

/** A file without a state was not looked at since the server announced it. */
export enum ExtFileDownloadStatus {
  DOWNLOADING = 'Downloading',
  DOWNLOADED = 'Downloaded',
  NOT_DOWNLOADED = 'NotDownloaded',
  /** Must not be downloaded. */
  NOT_AVAILABLE = 'NotAvailable',
  FAILED_DOWNLOAD = 'FailedDownload',
  DELETED = 'Deleted',
}

/** What only the device knows of a file. */
export type ExtFileDownload = {
  downloadStatus?: ExtFileDownloadStatus;
  /** Names the last download of this file to the downloader. */
  downloadKey?: number | string;
};

export type ExtFileDto = RecordIdentity &
  ExtFileDownload & {
    fid?: string;
    fileextension?: string;
    synctype?: string;
    dispname?: string;
    filecontent?: string;
    extfiletypesyscode?: string;
    filesize?: number;
    ownerid?: number;
    objref?: string;
    version?: number;
    extfileid?: string;
    extfiletypeshortname?: string;
    enableplanmarker?: boolean | string | number;
    acukey?: string;
    activityconfirmation?: ReferenceDto;
  };

const DEFAULT_LABELS: LabelFormatSettings = {
  primary: { value: '{0}', databagKeys: ['label'] },
  secondary: { value: '{0}', databagKeys: ['filesizeparsed'] },
};

const sectionId = (stored: unknown): KEZObjectId | undefined =>
  stored ? { kezId: stored as number, objRef: 'kez/JobSection' } : undefined;
const time = (stored: unknown) => (stored ? Number(stored) : undefined);

/** A file that the server keeps for one of its objects. The device may have a copy of the contents. */
export class ExtFile extends withDatabagProperties({
  /** Of a photo, separated by commas. */
  tagslist: readOnly(member<string>('tagslist')),
  /** Without a list one empty text. */
  tagValues: readOnly(member('tagslist', (stored) => toText(stored).split(','))),
  jobsectionId: readOnly(member('jobsectionid', sectionId)),
  /** "1.5 KB" */
  fileSizeParsed: readOnly(member<string>('filesizeparsed')),
  /** Sorts the files of a group. */
  sortKey: readOnly(member<string>('sortkey')),
  deficiencyTicketId: readOnly(member<number>('deficiencyticketid')),
  comment: readOnly(member<string>('comment')),
  /** A further owner under which the file is listed. */
  inheritedFromOwnerId: readOnly(member<number>('inheritedfromownerid')),
  /** When a photo was taken. */
  eventTstamp: readOnly(member('eventtstamp', time)),
  pin: readOnly(referenceMember('pin', 'kez/Pin')),
}) {
  fid?: string;
  /** Without the dot. */
  fileextension?: string;
  /** See `ExtFileSyncType`. */
  synctype?: string;
  /** The name to show. */
  fileidentifier?: string;
  filecontent?: string;
  /** See `ExtFileTypeSysCode`. */
  extfiletypesyscode?: string;
  /** In bytes. */
  filesize?: number;
  /** The server id of the object that the file belongs to. */
  ownerid?: number;
  /** The type of that object, such as "kez/Branch". */
  objref?: string;
  version?: number;
  /** Also names the PDF of a submitted form: the id that the form's request sent, and "_pdf". */
  extfileid?: string;
  /** Lists group by it. */
  extfiletypeshortname?: string;
  downloadStatus?: ExtFileDownloadStatus;
  downloadKey?: number | string;
  /** A plan: a PDF whose pages carry pins. */
  enableplanmarker: boolean;
  acukey?: string;
  /** The submitted form that the file belongs to. */
  activityConfirmation?: KEZObject;

  private constructor(dto: ExtFileDto, labels: LabelFormatSettings) {
    super(objectId(dto, 'kez/ExtFile'), toText(dto.dispname) || toText(dto.extfileid), labels);
    this.fid = dto.fid;
    this.fileextension = dto.fileextension;
    this.synctype = dto.synctype;
    this.fileidentifier = dto.dispname;
    this.filecontent = dto.filecontent;
    this.extfiletypesyscode = dto.extfiletypesyscode;
    this.filesize = dto.filesize;
    this.ownerid = dto.ownerid;
    this.objref = dto.objref;
    this.version = dto.version;
    this.extfileid = dto.extfileid;
    this.extfiletypeshortname = dto.extfiletypeshortname;
    this.downloadStatus = dto.downloadStatus;
    this.downloadKey = dto.downloadKey;
    this.enableplanmarker = [true, 'true', 1].includes(dto.enableplanmarker ?? false);
    this.acukey = dto.acukey;
    this.activityConfirmation = reference(dto.activityconfirmation, 'kez/ActivityConfirmation');
  }

  /** Adds to the data bag what label formats name. */
  static fromDto(
    dto: ExtFileDto,
    databag: Databag = dto,
    labels: LabelFormatSettings = DEFAULT_LABELS,
  ): ExtFile {
    const file = new ExtFile(dto, labels).withDatabag(databag);
    if (file.filesize) databag['filesizeparsed'] = formatBytes(file.filesize, 1);
    if (isValueSet(databag['jobsectionid'])) databag['jobsection'] = { id: databag['jobsectionid'] };
    databag['label'] = file.label;
    return file;
  }

  /** Under this name the device keeps the contents, so it changes with the version. */
  get localFileName(): string {
    const ownerType = toText(this.objref).split('/').at(-1);
    return encodeURI(
      `${ownerType}-${this.ownerid}-v${this.version}-${this.id.kezId}.${toText(this.fileextension)}`,
    );
  }

  /** The server's texts are part of the name: one that leads out of its folder must not reach the file system. */
  get hasSafeFileName(): boolean {
    return !/\/|\.\./.test(this.localFileName);
  }

  /** A new object, by which lists notice the change. */
  withDownload({ downloadStatus, downloadKey }: ExtFileDownload): ExtFile {
    const copy = Object.create(ExtFile.prototype) as ExtFile;
    return Object.assign(copy, this, { downloadStatus, downloadKey });
  }

  /** Tells lists whether a row is still the same one. */
  getTrackByValue(): string {
    return [
      this.id.kezId,
      this.id.secondaryId,
      this.fid,
      this.fileextension,
      this.synctype,
      this.fileidentifier,
      this.extfiletypesyscode,
      this.objref,
      this.version,
      this.extfileid,
      this.extfiletypeshortname,
    ].join('');
  }
}
