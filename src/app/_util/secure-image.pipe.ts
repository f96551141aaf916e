/*
 * Turns an image address into a data URL, from the local cache if possible and otherwise from the
 * server. The last part of the address is the key of the cache, so addresses that differ only
 * before it share one stored picture. A download carries the authorization header only if the
 * address lies below the server's own, and it is stored before it is shown. A failure on the way
 * is logged and ends in the text "error"; the observable itself does not fail.
 */
import { Pipe, PipeTransform } from '@angular/core';
import { defer, Observable } from 'rxjs';
import { Http } from '../_platform/http/http';
import { isSuccess } from '../_platform/http/http-messages';
import { AuthenticationService } from '../_services/authentication/authentication.service';
import { CommunicationService } from '../_services/communication/communication.service';
import { FileManagerService } from '../_services/file-manager/file-manager.service';
import { LoggingService } from '../_services/logging/logging.service';
import { toText } from './functions/values';

const NAME = 'SecureImagePipe';

/** Shows an image that only signed-in users may fetch. Gives a data URL, or "error". */
@Pipe({ name: 'secureImage' })
export class SecureImagePipe implements PipeTransform {
  constructor(
    private readonly logger: LoggingService,
    private readonly fileManager: FileManagerService,
    private readonly authentication: AuthenticationService,
    private readonly communication: CommunicationService,
    private readonly http: Http,
  ) {}

  transform(url: string | null | undefined): Observable<string> {
    // Nothing is read or fetched before someone subscribes, and each subscription loads anew.
    return defer(() => this.load(url ?? ''));
  }

  private async load(url: string): Promise<string> {
    const name = url.split('/').pop() ?? '';
    this.logger.log(NAME, '- authimage secure pipe for', url, name);
    try {
      // Without this, "image/" would give an empty cache key.
      if (['', '.', '..'].includes(name)) throw new Error(`The address names no file: ${url}`);
      return `data:image/jpeg;base64,${(await this.readCache(name)) ?? (await this.download(url, name))}`;
    } catch (error) {
      this.logger.warn(NAME, '- could not download file;', error);
      return 'error';
    }
  }

  private async readCache(name: string): Promise<string | undefined> {
    try {
      return await this.fileManager.getCachedFileBase64(name);
    } catch {
      // An unreadable cache counts as a miss, so the download still gets its chance.
      return undefined;
    }
  }

  private async download(url: string, name: string): Promise<string> {
    this.logger.log(NAME, '- Image is not cached - start download');
    const headers: Record<string, string> = { 'Content-Type': 'application/json' };
    if (isBelow(url, this.communication.getServerURI()))
      headers['Authorization'] = this.authentication.getAuthorizationHeader();
    const reply = await this.http.send({ url, method: 'GET', headers, binary: true });
    // Must come before the caching, or the text of an error page would be stored and shown as the
    // picture from then on.
    if (!isSuccess(reply)) throw new Error(`The server answered ${reply.status} for ${url}`);
    const base64 = toText(reply.body);
    await this.fileManager.cacheFileBase64(name, base64);
    return base64;
  }
}

/** Compares parsed addresses, since "https://server.example" also begins "https://server.example.evil". */
function isBelow(url: string, base: string): boolean {
  const address = new URL(url);
  const { origin, pathname } = new URL(base);
  // The base path ends in exactly one slash here, so "/api/rest" does not also cover
  // "/api/restore".
  return address.origin === origin && address.pathname.startsWith(pathname.replace(/\/*$/, '/'));
}
