import { inject, InjectionToken, isDevMode } from '@angular/core';
import type { CanActivateFn } from '@angular/router';
import { Capacitor } from '@capacitor/core';
import { TranslateService } from '@ngx-translate/core';
import { AlertService } from '../_services/alert/alert.service';
import { LoggingService } from '../_services/logging/logging.service';
import { loadedText } from '../_services/texts/texts';

/** The development server shows these screens in a browser, so that they can be tried at a desk. */
export const PHONE_SCREENS_IN_BROWSER = new InjectionToken<boolean>('PHONE_SCREENS_IN_BROWSER', {
  providedIn: 'root',
  factory: isDevMode,
});

/** Keeps screens that need the phone's hardware or plugins out of the browser. */
export const PWAProtectionGuard: CanActivateFn = () => {
  if (Capacitor.isNativePlatform() || inject(PHONE_SCREENS_IN_BROWSER)) return true;
  inject(LoggingService).log(
    'PWAProtectionGuard',
    '- PWA Protection Guard - feature not available in PWA mode',
  );
  // Not awaited: the user stays on the current page with the alert above it.
  void explain(inject(AlertService), inject(TranslateService));
  return false;
};

async function explain(alerts: AlertService, translate: TranslateService): Promise<void> {
  await alerts.show({
    title: await loadedText(translate, 'COMMON.PWA-PROTECTION-GUARD.TITLE'),
    message: await loadedText(translate, 'COMMON.PWA-PROTECTION-GUARD.MESSAGE'),
  });
}
