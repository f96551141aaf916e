import { inject } from '@angular/core';
import type { CanActivateFn } from '@angular/router';
import { Capacitor } from '@capacitor/core';
import { TranslateService } from '@ngx-translate/core';
import { AlertService } from '../_services/alert/alert.service';
import { LoggingService } from '../_services/logging/logging.service';
import { loadedText } from '../_services/texts/texts';

/** Keeps screens that need the phone's hardware or plugins out of the browser. */
export const PWAProtectionGuard: CanActivateFn = () => {
  if (Capacitor.isNativePlatform()) return true;
  inject(LoggingService).log(
    'PWAProtectionGuard',
    '- PWA Protection Guard - feature not available in PWA mode',
  );
  // Not awaited: the user stays on the current page with the alert above it.
  void explain(inject(AlertService), inject(TranslateService));
  return false;
};

async function explain(alerts: AlertService, translate: TranslateService): Promise<void> {
  await alerts.showAlert(
    await loadedText(translate, 'COMMON.PWA-PROTECTION-GUARD.TITLE'),
    undefined,
    await loadedText(translate, 'COMMON.PWA-PROTECTION-GUARD.MESSAGE'),
  );
}
