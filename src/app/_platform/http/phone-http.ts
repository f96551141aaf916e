import { CapacitorHttp, type HttpOptions } from '@capacitor/core';
import { NOXUtils } from '../../_util/nox-utils';
import type { Http } from './http';
import { failWithoutReply, HttpReply, HttpRequest, jsonOrText, LONGEST_REQUEST } from './http-messages';

/** The native request cannot be aborted: it ends by itself shortly after it was given up. */
const NATIVE_DELAY = 1000;

/** The phone's own client: it needs no cross-origin permission of the server. */
export class PhoneHttp implements Http {
  async send({ timeout, body, binary, ...request }: HttpRequest): Promise<HttpReply> {
    const reply = this.request(
      { ...request, data: body, responseType: binary ? 'blob' : 'text' },
      (timeout ?? LONGEST_REQUEST) + NATIVE_DELAY,
    ).catch(failWithoutReply);
    // Without a time-out only silence ends the request: photos may take long on a slow network.
    return timeout === undefined ? reply : NOXUtils.addTimeoutToPromise(reply, timeout);
  }

  private async request(options: HttpOptions, silence: number): Promise<HttpReply> {
    const { status, headers, url, ...reply } = await CapacitorHttp.request({
      ...options,
      connectTimeout: silence,
      readTimeout: silence,
    });
    const body: unknown = reply.data;
    return {
      status,
      statusText: '',
      headers,
      body: typeof body === 'string' && options.responseType !== 'blob' ? jsonOrText(body) : body,
      url,
    };
  }
}
