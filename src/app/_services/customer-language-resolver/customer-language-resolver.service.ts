/*
 * Picks the resolver that an app parameter names, asks it for the customer's language and falls
 * back to the user's own. The fallback covers a missing parameter, an unknown name and an empty
 * answer alike.
 */
import { Inject, Injectable, Optional } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { KEZObject } from '../../_model/kez-object';
import { isUndefinedOrNull } from '../../_util/functions/values';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { LoggingService } from '../logging/logging.service';
import { currentLanguage } from '../texts/texts';
import { LanguageResolver } from './language-resolver';

/** Chooses the language in which a form is shown to the customer for signing. */
@Injectable()
export class CustomerLanguageResolverService {
  constructor(
    private readonly logger: LoggingService,
    private readonly translate: TranslateService,
    private readonly appParameters: AppParameterService,
    @Optional() @Inject(LanguageResolver) private readonly resolvers: readonly LanguageResolver[] | null,
  ) {}

  /** The user's own language where nothing tells the customer's. Rejects when the resolver fails. */
  async resolveLanguage(object: KEZObject): Promise<string> {
    // Read on each call, so a changed parameter counts from the next form on.
    const name = this.appParameters.appParameters$.value?.['kezmc.view.dynform-preview.language-resolver'];
    const language = isUndefinedOrNull(name) ? undefined : await this.getLocaleFromResolver(name, object);
    return language || currentLanguage(this.translate);
  }

  private async getLocaleFromResolver(name: unknown, object: KEZObject): Promise<string | undefined> {
    // The name must match exactly, upper and lower case included. An unknown one is logged, and
    // the undefined result leads to the user's language.
    const resolver = this.resolvers?.find((candidate) => candidate.name === name);
    if (!resolver) this.logger.warn('CustomerLanguageResolverService', 'unknown resolver defined: ', name);
    return resolver?.resolveLanguage(object);
  }
}
