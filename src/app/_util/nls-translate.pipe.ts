import { Pipe, PipeTransform, signal, Signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { equals } from './functions/equals';
import { md5Hex } from './functions/md5';
import { isDict, isString, isUndefinedOrNull, toText } from './functions/values';

/**
 * Shows a text that the server defined (a label, a reason, a material) in the user's language, or as it is while
 * there is no translation. Templates follow a change of the language or its texts, because the lookup is a signal.
 */
@Pipe({ name: 'nlsTranslate', pure: false })
export class NLSTranslatePipe implements PipeTransform {
  /** The last lookup only: a template asks for the same text on every pass. */
  private value: Signal<unknown> = signal('');
  private lastKey = '';
  private lastParams: unknown[] = [];

  constructor(private readonly translate: TranslateService) {}

  transform(
    label: unknown,
    kezId: number | string | null | undefined,
    objRef: string,
    ...args: unknown[]
  ): string | undefined {
    if (isUndefinedOrNull(label)) return undefined;
    if (!isString(label) || label === '') return toText(label);
    return this.translateLabel(`${objRef}.${kezId ?? ''}.${md5Hex(label)}`, ...args) || label;
  }

  /** Empty when there is no translation. */
  translateLabel(query: string, ...args: unknown[]): string {
    if (query === '') return query;
    if (query !== this.lastKey || !equals(args, this.lastParams)) {
      this.value = this.translate.translate(query, interpolationParams(args[0]));
      this.lastKey = query;
      this.lastParams = args;
    }
    return toText(this.value());
  }
}

/** Templates may write the parameters as text: "{count: '3'}". */
function interpolationParams(argument: unknown): Record<string, unknown> | undefined {
  if (isDict(argument)) return argument;
  if (!isString(argument) || argument === '') return undefined;
  const json = argument.replace(
    /"[^"]*"|'([^']*)'|(\w+)(?=\s*:)/g,
    (match, quoted: string | undefined, name: string | undefined) =>
      match.startsWith('"') ? match : JSON.stringify(quoted ?? name),
  );
  try {
    return JSON.parse(json) as Record<string, unknown>;
  } catch (error) {
    throw new SyntaxError(
      `Wrong parameter in TranslatePipe. Expected a valid Object, received: ${argument}`,
      {
        cause: error,
      },
    );
  }
}
