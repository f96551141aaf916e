import { Injectable } from '@angular/core';
import { TranslateLoader, TranslateService, type TranslationObject } from '@ngx-translate/core';
import { firstValueFrom, merge } from 'rxjs';
import { LoggingService } from '../logging/logging.service';

/** A tree of texts for each language code. */
export type LanguageTexts = Record<string, TranslationObject>;

/**
 * Lays texts from the server over the built-in ones. Each area that has such texts hands them in under a name of its
 * own, so that one can take back its texts without taking those of the others.
 */
@Injectable({ providedIn: 'root' })
export class ServerTexts {
  private readonly areas = new Map<string, LanguageTexts>();

  constructor(
    private readonly translate: TranslateService,
    private readonly files: TranslateLoader,
    private readonly logger: LoggingService,
  ) {
    // A language whose file is loaded later brings only the built-in texts.
    merge(translate.onLangChange, translate.onFallbackLangChange).subscribe(({ lang }) => {
      for (const texts of this.areas.values()) this.lay(texts, lang);
    });
  }

  put(area: string, texts: LanguageTexts): void {
    this.areas.set(area, texts);
    for (const language of this.translate.getLangs()) this.lay(texts, language);
  }

  /** Unlike `put`, takes back earlier texts of the area: those that it had laid over come back in their place. */
  async replace(area: string, texts: LanguageTexts): Promise<void> {
    this.areas.set(area, texts);
    await Promise.all(this.translate.getLangs().map((language) => this.reload(language)));
  }

  remove(area: string): Promise<void> {
    return this.replace(area, {});
  }

  /** The old texts stay until the file is there: the screen never loses its texts. */
  private async reload(language: string): Promise<void> {
    try {
      this.translate.setTranslation(language, await firstValueFrom(this.files.getTranslation(language)));
    } catch (error) {
      this.logger.warn('ServerTexts', '- could not reload the texts of', language, error);
    }
    for (const texts of this.areas.values()) this.lay(texts, language);
  }

  private lay(texts: LanguageTexts, language: string): void {
    const tree = texts[language];
    // The facility would take a language with any text for loaded, and never load its file.
    if (!tree || !this.translate.getLangs().includes(language)) return;
    this.translate.setTranslation(language, tree, true);
  }
}
