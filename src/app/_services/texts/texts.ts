import type { TranslateService } from '@ngx-translate/core';
import { catchError, firstValueFrom, of } from 'rxjs';
import { toText } from '../../_util/functions/values';

/**
 * Waits until the current language is loaded, so that a failure during the start is not shown in an empty
 * alert; when the language cannot be loaded, takes what is there. Empty for a key without text, and for a key
 * that names a group of texts (the server sends keys, too).
 */
export async function loadedText(
  translate: TranslateService,
  key: string,
  params?: Record<string, unknown>,
): Promise<string> {
  const text: unknown = await firstValueFrom(
    translate.get(key, params).pipe(catchError(() => of<unknown>(translate.instant(key, params)))),
  );
  return typeof text === 'string' ? text : '';
}

/** Like `loadedText`, for what cannot wait. The language is there once the app has started. */
export function instantText(
  translate: Pick<TranslateService, 'instant'>,
  key: string,
  params?: Record<string, unknown>,
): string {
  return toText(translate.instant(key, params));
}

/** The code of the language that the user reads. */
export function currentLanguage(translate: TranslateService): string {
  return translate.getCurrentLang() ?? translate.getFallbackLang() ?? '';
}
