import {
  HttpErrorResponse,
  HttpEvent,
  HttpHandler,
  HttpHeaders,
  HttpRequest,
  HttpResponse,
} from '@angular/common/http';
import { catchError, concatMap, from, Observable, of, throwError } from 'rxjs';
import { Http } from '../../_platform/http/http';
import { type HttpReply, isSuccess } from '../../_platform/http/http-messages';

/** A set-up waits for the identity server, and the app's start waits for the set-up. */
const TIMEOUT = 30_000;

/** Lets the OpenID client speak through the platform's own HTTP client. */
export class OidcHttpHandler extends HttpHandler {
  constructor(private readonly http: Http) {
    super();
  }

  handle(request: HttpRequest<unknown>): Observable<HttpEvent<unknown>> {
    const { urlWithParams: url, headers } = request;
    const body = request.serializeBody();
    const reply = this.http.send({
      url,
      method: request.method === 'GET' ? 'GET' : 'POST',
      headers: Object.fromEntries(headers.keys().map((name) => [name, headers.get(name) ?? ''])),
      body: typeof body === 'string' ? body : undefined,
      timeout: TIMEOUT,
    });
    return from(reply).pipe(
      catchError((error: unknown) => throwError(() => new HttpErrorResponse({ error, status: 0, url }))),
      concatMap((received) => toEvent(received, request)),
    );
  }
}

function toEvent(reply: HttpReply, { responseType }: HttpRequest<unknown>): Observable<HttpEvent<unknown>> {
  const { status, statusText, url, body } = reply;
  const init = { status, statusText, url, headers: new HttpHeaders(reply.headers) };
  if (!isSuccess(reply)) return throwError(() => new HttpErrorResponse({ ...init, error: body }));
  const wantsText = responseType === 'text' && typeof body !== 'string';
  return of(new HttpResponse({ ...init, body: wantsText ? JSON.stringify(body) : body }));
}
