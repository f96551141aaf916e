import { messageOf } from '../../_util/functions/error-details';

/** For requests without a time-out of their own: even a hanging one ends, since others may wait for it. */
export const LONGEST_REQUEST = 900_000;

export interface HttpRequest {
  url: string;
  method: 'GET' | 'POST';
  headers?: Record<string, string>;
  /** Sent as it stands: a phone that is given an object reorders its members. */
  body?: string;
  /** Milliseconds until the request is given up with a `KezError`; a late reply is dropped. */
  timeout?: number;
  /** For pictures and other data: the reply's body is its bytes as base64. */
  binary?: boolean;
}

export interface HttpReply {
  status: number;
  /** Often empty: phones and newer versions of the protocol do not tell it. */
  statusText: string;
  headers: Record<string, string>;
  /** The parsed JSON, or the text of a reply that is no JSON. */
  body: unknown;
  url: string;
}

/** There is no reply at all: the server, or the way to it, is down. */
export class NoReplyError extends Error {
  override readonly name = 'NoReplyError';

  /** @param cause in the platform's own words, which support needs */
  constructor(cause: unknown) {
    super(`The server cannot be reached: ${messageOf(cause) ?? String(cause)}`, { cause });
  }
}

export function failWithoutReply(cause: unknown): never {
  throw new NoReplyError(cause);
}

/** False also for a web page, which a hotspot or a proxy gives in place of the server with a good status. */
export function isSuccess({ status, body }: HttpReply): boolean {
  const isWebPage = typeof body === 'string' && body.trimStart().startsWith('<');
  return status >= 200 && status < 300 && !isWebPage;
}

export function jsonOrText(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}
