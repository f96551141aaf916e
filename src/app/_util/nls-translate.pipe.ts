import { computed, Pipe, PipeTransform } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { md5Hex } from './functions/md5';
import { isDict, isString, isUndefinedOrNull, toText } from './functions/values';

const MAX_REMEMBERED = 10_000;

/**
 * Shows a text that the server defined (a label, a reason, a material) in the user's language, or as it is while
 * there is no translation. Templates follow a change of the language or its texts, because lookups read signals.
 */
@Pipe({ name: 'nlsTranslate', pure: false })
export class NLSTranslatePipe implements PipeTransform {
  /**
   * What each label is shown as. Lists ask for thousands of labels again and again, and hashing and looking up
   * one costs ten times as much as remembering it. Looking up any text, here, makes this depend on the language
   * and on all its texts: each change begins an empty map.
   */
  private readonly remembered = computed(() => {
    this.translate.instant('KEZOBJECT.LABELS.EMPTY');
    return new Map<string, string>();
  });

  /**
   * The ids of the objects whose labels have texts, in any language, by their type. Hashing the labels of all others takes
   * longer than showing their list.
   */
  private readonly owners = computed(() => {
    const owners = new Map<string, Set<string>>();
    const add = (key: string): void => {
      const [type = '', id = ''] = key.split('.', 2);
      owners.set(type, (owners.get(type) ?? new Set()).add(id));
    };
    for (const language of this.translate.getLangs())
      for (const [key, texts] of Object.entries(this.translate.getTranslations(language) ?? {}))
        if (isDict(texts)) for (const part of Object.keys(texts)) add(`${key}.${part}`);
        else add(key);
    return owners;
  });

  constructor(private readonly translate: TranslateService) {}

  transform(
    label: unknown,
    kezId: number | string | null | undefined,
    objRef: string,
    ...args: unknown[]
  ): string | undefined {
    if (isUndefinedOrNull(label)) return undefined;
    if (!isString(label) || label === '') return toText(label);
    if (
      !this.owners()
        .get(objRef)
        ?.has(String(kezId ?? ''))
    )
      return label;
    const owner = `${objRef}.${kezId ?? ''}`;
    const lookUp = () => this.translateLabel(`${owner}.${md5Hex(label)}`, ...args) || label;
    if (args.length) return lookUp();

    const remembered = this.remembered();
    const place = `${owner}.${label}`;
    let text = remembered.get(place);
    if (text === undefined) {
      text = lookUp();
      if (remembered.size >= MAX_REMEMBERED) remembered.clear();
      remembered.set(place, text);
    }
    return text;
  }

  /** Empty when there is no translation. */
  translateLabel(query: string, ...args: unknown[]): string {
    return toText(this.translate.instant(query, interpolationParams(args[0])));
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
