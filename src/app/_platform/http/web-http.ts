/*
 * Sends requests with the browser's `fetch` and sets a limit to how long each may take. The
 * private `fetch` settles only when the body has been read, so the limit covers the download as
 * well as the wait for the headers.
 */
import { blobToBase64 } from '../../_util/blob-to-base64';
import { NOXUtils } from '../../_util/nox-utils';
import type { Http } from './http';
import { failWithoutReply, HttpReply, HttpRequest, jsonOrText, LONGEST_REQUEST } from './http-messages';

export class WebHttp implements Http {
  async send({ url, timeout, binary, ...request }: HttpRequest): Promise<HttpReply> {
    const abandoned = new AbortController();
    // A body that breaks off midway also ends up here, as a `NoReplyError`.
    const reply = this.fetch(url, { ...request, signal: abandoned.signal }, binary).catch(failWithoutReply);
    try {
      return await NOXUtils.addTimeoutToPromise(reply, timeout ?? LONGEST_REQUEST);
    } finally {
      // Stops a request that is still running after the time-out; after a complete reply it
      // changes nothing.
      abandoned.abort();
    }
  }

  private async fetch(url: string, request: RequestInit, binary = false): Promise<HttpReply> {
    // What a server says now. The mark also keeps the offline worker away.
    const reply = await fetch(url, { ...request, cache: 'no-store' });
    return {
      status: reply.status,
      statusText: reply.statusText,
      headers: Object.fromEntries(reply.headers),
      body: binary ? await blobToBase64(await reply.blob()) : jsonOrText(await reply.text()),
      url: reply.url,
    };
  }
}
