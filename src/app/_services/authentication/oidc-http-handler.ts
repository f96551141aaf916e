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
import { isDict, textMember } from '../../_util/functions/values';

/** A set-up waits for the identity server, and the app's start waits for the set-up. */
const TIMEOUT = 30_000;

/**
 * Lets the OpenID client speak through the platform's own HTTP client. It also keeps from the client what only looks
 * like a success, such as the sign-in page of a hotspot: the client would replace the tokens by nothing, or wait for
 * ever.
 */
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

function toEvent(
  reply: HttpReply,
  { method, responseType }: HttpRequest<unknown>,
): Observable<HttpEvent<unknown>> {
  const { status, statusText, url, body } = reply;
  const isAnswer =
    isSuccess(reply) && isDict(body) && (method === 'GET' || !!textMember(body, 'access_token'));
  if (!isAnswer) {
    const failure = { status: status < 300 ? 0 : status, statusText, url, error: body };
    return throwError(() => new HttpErrorResponse(failure));
  }
  const headers = new HttpHeaders({ 'Content-Type': 'application/json' });
  const content = responseType === 'text' ? JSON.stringify(body) : body;
  return of(new HttpResponse({ status, headers, url, body: content }));
}
