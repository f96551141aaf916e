import { Injectable, signal } from '@angular/core';
import { TranslateParser, TranslateService } from '@ngx-translate/core';
import type { FormTranslations } from '../../_model/dyn-form';

type Texts = ReadonlyMap<string, ReadonlyMap<string, string>>;

/**
 * The translations that forms bring with them. They stand beside the app's own texts: to merge them there would let every
 * label of the app look itself up again, and a text of a form may hold dots, which separate the keys there.
 */
@Injectable({ providedIn: 'root' })
export class FormTexts {
  private readonly texts = signal<Texts>(new Map());

  constructor(
    private readonly translate: TranslateService,
    private readonly parser: TranslateParser,
  ) {}

  /** All forms share their texts: where two translate the same one, the form opened last decides. */
  merge(translations: FormTranslations | undefined): void {
    const languages = Object.entries(translations ?? {}).filter(([language, texts]) => {
      const present = this.texts().get(language);
      return Object.entries(texts).some(([key, text]) => present?.get(key) !== text);
    });
    if (!languages.length) return;
    this.texts.update((present) => {
      const merged = new Map(present);
      for (const [language, texts] of languages)
        merged.set(language, new Map([...(present.get(language) ?? []), ...Object.entries(texts)]));
      return merged;
    });
  }

  /** Nothing for a text without a translation. Signals: whoever shows the text follows the language. */
  find(text: string, parameters?: Record<string, unknown>): string | undefined {
    const languages = [this.translate.currentLang(), this.translate.getFallbackLang()];
    for (const language of languages) {
      const translation = this.texts()
        .get(language ?? '')
        ?.get(text);
      if (translation) return parameters ? this.parser.interpolate(translation, parameters) : translation;
    }
    return undefined;
  }
}
