/*
 * Opens a page through the Capacitor plugin on phones and through `openTab` in browsers; the
 * factory makes that choice when the service is first injected.
 */
import { Injectable } from '@angular/core';
import { Browser } from '@capacitor/browser';
import { Capacitor } from '@capacitor/core';
import { openTab } from '../browser-tab/open-tab';

/** Shows a web page without leaving the app. */
@Injectable({
  providedIn: 'root',
  useFactory: () => (Capacitor.isNativePlatform() ? new PhoneInAppBrowser() : new WebInAppBrowser()),
})
export abstract class InAppBrowser {
  /** Gives whether the page is open. */
  abstract open(url: string): Promise<boolean>;
}

class PhoneInAppBrowser implements InAppBrowser {
  async open(url: string): Promise<boolean> {
    await Browser.open({ url });
    // Reached only if the plugin did not reject: a failure here rejects `open` instead of giving
    // false.
    return true;
  }
}

class WebInAppBrowser implements InAppBrowser {
  async open(url: string): Promise<boolean> {
    return openTab(url);
  }
}
