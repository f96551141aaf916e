import type { TranslateService } from '@ngx-translate/core';
import { isGrantRefused } from '../../_services/authentication/grant-refusal';
import { loadedText } from '../../_services/texts/texts';
import { isDict } from '../../_util/functions/values';

/** What is known about a sign-in that the identity server refused or that did not reach it. */
export interface SignInFailure {
  /** 0 without a reply. */
  status: number;
  statusText: string;
}

/** What the framework's HTTP client puts in place of a status text that the reply does not have. */
const MISSING_STATUS_TEXT = 'Unknown Error';

const UNAUTHORIZED = 401;

export function toSignInFailure(error: unknown): SignInFailure {
  // Most identity servers answer a wrong password this way, some with the status itself.
  if (isGrantRefused(error)) return { status: UNAUTHORIZED, statusText: '' };
  const { status, statusText } = isDict(error) ? error : {};
  return {
    status: typeof status === 'number' ? status : 0,
    statusText: typeof statusText === 'string' && statusText !== MISSING_STATUS_TEXT ? statusText : '',
  };
}

/** As the value of the query parameter "error". Each is different, or the same failure would show only once. */
export function writeSignInFailure(error: unknown): string {
  return JSON.stringify({ ...toSignInFailure(error), time: Date.now() });
}

export function readSignInFailure(parameter: string): SignInFailure {
  try {
    return toSignInFailure(JSON.parse(parameter));
  } catch {
    return toSignInFailure(undefined);
  }
}

export async function describeSignInFailure(
  translate: TranslateService,
  { status, statusText }: SignInFailure,
): Promise<string> {
  if (status === UNAUTHORIZED) return loadedText(translate, 'LOGIN.UNAUTHORIZED');
  if (status && statusText) return `${status} - ${statusText}`;
  return loadedText(translate, 'LOGIN.UNKNOWN');
}
