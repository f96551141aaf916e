import { Injectable } from '@angular/core';
import { Browser } from '@capacitor/browser';
import { Capacitor } from '@capacitor/core';

/** Shows a web page without leaving the app. */
@Injectable({
  providedIn: 'root',
  useFactory: () => (Capacitor.isNativePlatform() ? new PhoneInAppBrowser() : new WebInAppBrowser()),
})
export abstract class InAppBrowser {
  abstract open(url: string): Promise<void>;
}

class PhoneInAppBrowser implements InAppBrowser {
  async open(url: string): Promise<void> {
    await Browser.open({ url });
  }
}

class WebInAppBrowser implements InAppBrowser {
  async open(url: string): Promise<void> {
    // The page gets no hold on this one.
    window.open(url, '_blank', 'noopener');
  }
}
