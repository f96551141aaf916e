/*
 * Opens the summary of a form in a modal and waits for the user's decision. The app's language is
 * switched to the customer's before the modal opens and switched back once it ends, whichever way
 * it ends. Trouble with languages is logged and does not stop the preview, which then appears in
 * the language at hand.
 */
import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import type { KEZObject } from '../../_model/kez-object';
import { BlockingModalService } from '../../_services/blocking-modal/blocking-modal.service';
import { CustomerLanguageResolverService } from '../../_services/customer-language-resolver/customer-language-resolver.service';
import type { FormSession } from '../../_services/dyn-forms/form-session';
import { LoggingService } from '../../_services/logging/logging.service';
import { currentLanguage } from '../../_services/texts/texts';
import type { Values } from '../../_services/form-engine/controls/control-node';

export interface PreviewResult {
  /** What was entered on the summary. */
  signatures?: Values;
}

/** Shows the customer what is about to be submitted, in the customer's language, and lets them sign. */
@Injectable({ providedIn: 'root' })
export class FormPreviewService {
  constructor(
    private readonly logger: LoggingService,
    private readonly translate: TranslateService,
    private readonly languages: CustomerLanguageResolverService,
    private readonly modals: BlockingModalService,
  ) {}

  /** Nothing when the user wants to go on editing. The app speaks its own language again when this ends. */
  async show(session: FormSession): Promise<PreviewResult | undefined> {
    // Must be read before the switch, or there would be nothing to return to.
    const own = currentLanguage(this.translate);
    await this.speak(await this.languageOf(session.object));
    try {
      // Loaded only when needed, and inside the try, so that a failed load restores the language,
      // too.
      const { DynFormPreviewComponent } = await import('./dyn-form-preview.component');
      const { role, data } = await this.modals.ask<PreviewResult>(DynFormPreviewComponent, { session });
      // Confirming without data gives an empty object, which keeps it distinct from going on
      // editing.
      return role === 'confirm' ? (data ?? {}) : undefined;
    } finally {
      await this.speak(own);
    }
  }

  private async languageOf(object: KEZObject): Promise<string | undefined> {
    try {
      // The await is needed here: without it a rejection would pass by the catch.
      return await this.languages.resolveLanguage(object);
    } catch (error) {
      this.logger.error('FormPreviewService', ' Error while resolving preview language', error);
      return undefined;
    }
  }

  private async speak(language: string | undefined): Promise<void> {
    // An unresolved language or the present one needs no switch.
    if (!language || language === currentLanguage(this.translate)) return;
    // Waits for the texts to be there, so the modal does not open before them.
    await firstValueFrom(this.translate.use(language)).catch((error: unknown) =>
      this.logger.error('FormPreviewService', '- cannot speak', language, error),
    );
  }
}
