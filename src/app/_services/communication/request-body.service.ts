/*
 * Prepares a request body for sending and renders it as text for the log. One recursive walk adds
 * numeric times and collects the file references; only then are the files read, one after the
 * other, and their contents put where the references stood. The places filled this way are
 * remembered per object, so describe can leave them out only when it is given those same objects,
 * not copies.
 */
import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BINARYFILE_PREFIX, FileReference, fileReference } from '../../_model/file-reference';
import type { ImageBound } from '../../_util/image-scaling';
import { NOXUtils } from '../../_util/nox-utils';
import { ErrorService } from '../error-handler/error.service';
import { FileManagerService } from '../file-manager/file-manager.service';
import { LoggingService } from '../logging/logging.service';
import { loadedText } from '../texts/texts';
import { isoDateToTimestamp } from './iso-date';

const NAME = 'RequestBodyService';

export const CLEAN_TS_POSTFIX = '_clean';

const SECRETS = new Set(['tokenid', 'regId', 'tokenCode', 'passphrase', 'password']);
const LONGEST_LOGGED_TEXT = 200;
const LONGEST_LOGGED_BODY = 10_000;

interface Embedding {
  holder: Record<string, unknown>;
  key: string;
  reference: FileReference;
}

/** Completes the bodies of requests in place: contents for file references, and dates as numbers. */
@Injectable({ providedIn: 'root' })
export class RequestBodyService {
  /** Which members hold the content of a file; the log leaves them out. */
  private readonly embedded = new WeakMap<object, Set<string>>();

  constructor(
    private readonly logger: LoggingService,
    private readonly files: FileManagerService,
    private readonly errorService: ErrorService,
    private readonly translate: TranslateService,
  ) {}

  /** Gives the paths of the files whose contents the body now carries. */
  async postProcessRequest(body: object, maxWidth?: ImageBound, maxHeight?: ImageBound): Promise<string[]> {
    const embeddings: Embedding[] = [];
    // The walk ends before the first file is read, so no file content is searched for dates or
    // references.
    addTimes(body as Record<string, unknown>, embeddings);
    const toDelete: string[] = [];
    for (const embedding of embeddings) {
      // A file that is embedded in two places appears twice in the result.
      if (await this.embed(embedding, maxWidth, maxHeight)) toDelete.push(embedding.reference.path);
    }
    return toDelete;
  }

  /** The body as text for the log, without secrets and file contents, and of bearable length. */
  describe(body: unknown): string {
    const { embedded } = this;
    // A function rather than an arrow, since JSON.stringify passes the object that holds the key
    // as this, and embedded is looked up by that object.
    const text = JSON.stringify(body, function (this: object, key: string, value: unknown) {
      if (SECRETS.has(key) || embedded.get(this)?.has(key)) return undefined;
      const isLong = typeof value === 'string' && value.length > LONGEST_LOGGED_TEXT;
      // A text of 5000 characters becomes its first 200, followed by "… (5000 characters)".
      return isLong ? `${value.slice(0, LONGEST_LOGGED_TEXT)}… (${value.length} characters)` : value;
    }) as string | undefined;
    // JSON.stringify gives undefined for an undefined body. The cut at 10,000 may fall anywhere,
    // so the result need not be valid JSON.
    return (text ?? '').slice(0, LONGEST_LOGGED_BODY);
  }

  private async embed(
    { holder, key, reference: { prefix, path } }: Embedding,
    maxWidth: ImageBound,
    maxHeight: ImageBound,
  ): Promise<boolean> {
    const isImage = prefix === BINARYFILE_PREFIX;
    try {
      holder[key] = isImage ? await this.image(path, maxWidth, maxHeight) : await this.files.getFile(path);
      this.embedded.set(holder, (this.embedded.get(holder) ?? new Set()).add(key));
      return true;
    } catch (error) {
      // A picture that fails loses its member, while another reference keeps its text, because the
      // assignment above did not happen.
      if (isImage) delete holder[key];
      this.logger.error(
        NAME,
        '- Could not find file which would be needed for the remote actions',
        path,
        error,
      );
      // Not awaited, so the alert does not hold up the request; the method catches its own errors.
      void this.showMissingFileWarning();
      return false;
    }
  }

  private async image(path: string, maxWidth: ImageBound, maxHeight: ImageBound): Promise<string> {
    const content = await this.files.readFileFromPersistentDataDirectory(path);
    return NOXUtils.resizeBase64EncodedImage(content, maxWidth, maxHeight);
  }

  private async showMissingFileWarning(): Promise<void> {
    try {
      const text = await loadedText(this.translate, 'SERVICE.COMMUNICATION.ERROR.MISSING-FILE');
      await this.errorService.showWarningAlert(text);
    } catch (error) {
      this.logger.warn(NAME, '- could not show the missing-file warning', error);
    }
  }
}

/** Adds its time to every date, at every depth, and collects the file references on its way. */
function addTimes(holder: Record<string, unknown>, embeddings: Embedding[]): void {
  for (const key of Object.keys(holder)) {
    const value = holder[key];
    if (typeof value === 'object' && value !== null) {
      addTimes(value as Record<string, unknown>, embeddings);
    } else if (typeof value === 'string') {
      const reference = fileReference(value);
      const timestamp = reference ? undefined : isoDateToTimestamp(value);
      // A member from with "2024-03-05T08:00:00+01:00" gains from_clean with 1709622000000.
      // Entries of a list have no name to extend.
      if (reference) embeddings.push({ holder, key, reference });
      else if (timestamp !== undefined && !Array.isArray(holder)) holder[key + CLEAN_TS_POSTFIX] = timestamp;
    }
  }
}
