/*
 * Fetches the translations of a language from the app's assets for ngx-translate, and logs a
 * failed request.
 */
import { HttpClient } from '@angular/common/http';
import { Injectable } from '@angular/core';
import { TranslateLoader, TranslationObject } from '@ngx-translate/core';
import { Observable, tap } from 'rxjs';
import { LoggingService } from '../logging/logging.service';

@Injectable()
export class LanguageFileLoader extends TranslateLoader {
  constructor(
    private readonly http: HttpClient,
    private readonly logger: LoggingService,
  ) {
    super();
  }

  getTranslation(language: string): Observable<TranslationObject> {
    return this.http.get<TranslationObject>(`./assets/i18n/${language}.json`).pipe(
      tap({
        // `tap` only looks on: the error still reaches the subscriber, who has to deal with the
        // missing language.
        error: (error) => this.logger.error('LanguageFileLoader', '- could not load', language, error),
      }),
    );
  }
}
