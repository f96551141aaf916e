import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import type { HttpReply, HttpRequest } from './http-messages';
import { PhoneHttp } from './phone-http';
import { WebHttp } from './web-http';

/** Gives every reply, whatever its status; rejects with a `NoReplyError` when there is none, or when it comes too late. */
@Injectable({
  providedIn: 'root',
  useFactory: () => (Capacitor.isNativePlatform() ? new PhoneHttp() : new WebHttp()),
})
export abstract class Http {
  abstract send(request: HttpRequest): Promise<HttpReply>;
}
