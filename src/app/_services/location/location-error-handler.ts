/*
 * Turns the two failures of the location policy into an alert that leads to the matching system
 * setting. Errors are told apart by their message alone, so a wrapped error must keep that text to
 * be recognised; anything else is logged and gives undefined.
 */
import { Injectable } from '@angular/core';
import { SystemSettings } from '../../_platform/system-settings/system-settings';
import { messageOf } from '../../_util/functions/error-details';
import type { ErrorHandlerResult } from '../error-handler/error-handler-result';
import { NOXErrorHandler } from '../error-handler/nox-error-handler';
import { LoggingService } from '../logging/logging.service';
import { LocationError } from './location-error';

/** Leads to the setting that keeps the app from positions which the server demands. */
@Injectable({ providedIn: 'root' })
export class LocationErrorHandler extends NOXErrorHandler {
  constructor(
    private readonly logger: LoggingService,
    private readonly settings: SystemSettings,
  ) {
    super();
  }

  async handleError(error: unknown): Promise<ErrorHandlerResult | undefined> {
    const message = messageOf(error);
    switch (message) {
      case LocationError.LOCATION_MUST_BE_ACTIVATED:
        return this.explain('MUST-BE-ACTIVE', () => this.settings.openLocation());
      case LocationError.LOCATION_MUST_BE_ALLOWED:
        return this.explain('MUST-BE-ALLOWED', () => this.settings.openApp());
      default:
        this.logger.log('LocationErrorHandler', '- given error', message, 'is not of type LocationError');
        return undefined;
    }
  }

  /**
   * The name becomes part of the text keys, so each name needs its own group of texts. If settings
   * cannot be opened, the spread adds neither confirm nor confirmFunc, and the alert can only be
   * cancelled.
   */
  private explain(name: string, openSettings: () => Promise<void>): ErrorHandlerResult {
    const texts = `ERROR-HANDLERS.LOCATION-ERRORS.${name}`;
    return {
      alert: {
        title: `${texts}.TITLE`,
        subtitle: `${texts}.SUBTITLE`,
        message: `${texts}.MESSAGE`,
        ...(this.settings.isAvailable && {
          confirm: `${texts}.CONFIRM`,
          confirmFunc: () => void openSettings(),
        }),
        cancel: `${texts}.CANCEL`,
        showExportLog: false,
      },
    };
  }
}
