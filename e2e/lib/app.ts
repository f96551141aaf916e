import assert from 'node:assert/strict';
import { existsSync, mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { chromium, type BrowserContext, type Page } from 'playwright-core';
import {
  startBackend,
  type Backend,
  type BackendOptions,
  type ReceivedAction,
} from '../../tools/backend/backend.ts';
import { findChromium } from '../../tools/lib/chromium.ts';
import { serveFolder } from '../../tools/lib/static-server.ts';
import { dropTornRecords } from './torn-records.ts';
import { until } from './until.ts';

const BUILT_APP = fileURLToPath(new URL('../../www', import.meta.url));
/** The app with the page that `setup.ts` builds. */
export const APP_FOR_TESTS = fileURLToPath(new URL('../../.tmp/e2e/browser', import.meta.url));

/** The built app, its back end, and the phones that use them; everything ends with `close`. */
export class RunningApp {
  readonly url: string;
  readonly backend: Backend;
  private readonly stopServing: () => Promise<void>;
  private readonly phones: Phone[] = [];

  private constructor(backend: Backend, served: { url: string; close: () => Promise<void> }) {
    this.backend = backend;
    this.url = served.url;
    this.stopServing = served.close;
  }

  static async start(options: BackendOptions = {}, folder = BUILT_APP): Promise<RunningApp> {
    if (!existsSync(folder)) throw new Error('Build the app first: npm run build, and npm run build:e2e');
    return new RunningApp(await startBackend(options), await serveFolder(folder));
  }

  async phone(locale = 'en-GB', options: PhoneOptions = {}): Promise<Phone> {
    const phone = new Phone(this.url, locale, options);
    this.phones.push(phone);
    await phone.switchOn();
    return phone;
  }

  /** Each once: one whose reply was lost comes again, with the key of the first. */
  get actions(): ReceivedAction[] {
    // Photos of a series can share their key, but not their id.
    const keyOf = ({ body }: ReceivedAction) => `${String(body['actionkey'])} ${String(body['id'])}`;
    return [...new Map(this.backend.actions.map((action) => [keyOf(action), action])).values()];
  }

  /** Ends when the back end has processed so many queued actions of an endpoint, and gives them. */
  async received(endpoint: string, amount = 1): Promise<[ReceivedAction, ...ReceivedAction[]]> {
    const isWanted = (name: string) => name === endpoint;
    await until(
      `the back end has ${amount} × ${endpoint}`,
      () => this.actions.map((action) => action.endpoint),
      (endpoints) => endpoints.filter(isWanted).length >= amount,
    );
    const [first, ...others] = this.actions.filter((action) => isWanted(action.endpoint));
    assert.ok(first);
    return [first, ...others];
  }

  /** The values of the first form that the back end gets. */
  async receivedForm(): Promise<Record<string, unknown>> {
    const [{ body }] = await this.received('dynform');
    return (body['options'] as { rawData: { formdata: Record<string, unknown> } }).rawData.formdata;
  }

  async close(): Promise<void> {
    await Promise.all(this.phones.map((phone) => phone.discard()));
    await Promise.all([this.backend.close().catch(() => undefined), this.stopServing()]);
  }
}

export interface Display {
  width: number;
  height: number;
  /** 2 for a user who has set type of twice the size. */
  typeScale: number;
}

const MEDIUM_DISPLAY: Display = { width: 390, height: 844, typeScale: 1 };
/** The least that every screen must fit on. */
export const SMALLEST_DISPLAY: Display = { width: 320, height: 568, typeScale: 2 };

export interface PhoneOptions {
  display?: Display;
  /** With the offline worker, past which the test cannot look at requests. */
  worksOffline?: boolean;
  /** Without the methods that libraries call and the oldest browsers lack. */
  isOld?: boolean;
}

const FORGET_METHODS = 'delete Promise.withResolvers; delete ArrayBuffer.prototype.transferToFixedLength;';

/** In pages and in their workers. */
async function forgetMethods(context: BrowserContext): Promise<void> {
  await context.addInitScript({ content: FORGET_METHODS });
  await context.route(/worker-\w+\.js$/, async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, body: FORGET_METHODS + (await response.text()) });
  });
}

/** A browser at phone size whose storage survives being switched off or killed. */
export class Phone {
  private readonly url: string;
  private readonly display: Display;
  private readonly worksOffline: boolean;
  private readonly isOld: boolean;
  private locale: string;
  private isOffline = false;
  private readonly storage = mkdtempSync(join(tmpdir(), 'kez-phone-'));
  private context?: BrowserContext;

  constructor(
    url: string,
    locale: string,
    { display = MEDIUM_DISPLAY, worksOffline = false, isOld = false }: PhoneOptions,
  ) {
    this.url = url;
    this.locale = locale;
    this.display = display;
    this.worksOffline = worksOffline;
    this.isOld = isOld;
  }

  get page(): Page {
    const page = this.context?.pages()[0];
    if (!page) throw new Error('The phone is switched off');
    return page;
  }

  async switchOn(locale = this.locale): Promise<void> {
    this.locale = locale;
    const { typeScale, ...viewport } = this.display;
    this.context = await chromium.launchPersistentContext(this.storage, {
      ...findChromium(),
      headless: true,
      locale: this.locale,
      viewport,
      hasTouch: true,
      offline: this.isOffline,
      serviceWorkers: this.worksOffline ? 'allow' : 'block',
    });
    this.context.setDefaultTimeout(60_000);
    await this.context.addInitScript((scale) => {
      const style = new CSSStyleSheet();
      style.replaceSync(`html { font-size: ${scale * 100}% }`);
      document.adoptedStyleSheets = [style];
    }, typeScale);
    if (this.isOld) await forgetMethods(this.context);
    await this.page.goto(this.url);
  }

  /** Stays so when the phone is switched off and on. */
  async setOffline(isOffline: boolean): Promise<void> {
    this.isOffline = isOffline;
    await this.context?.setOffline(isOffline);
  }

  async openTab(): Promise<Page> {
    if (!this.context) throw new Error('The phone is switched off');
    const page = await this.context.newPage();
    await page.goto(this.url);
    return page;
  }

  /** Ends the browser's processes without a chance to finish anything. */
  async kill(): Promise<void> {
    const context = this.context;
    this.context = undefined;
    if (!context) return;
    const session = await context.newCDPSession(context.pages()[0] ?? (await context.newPage()));
    void session.send('Browser.crash').catch(() => undefined);
    await new Promise((resolve) => context.once('close', resolve));
    dropTornRecords(join(this.storage, 'Default', 'IndexedDB'));
  }

  async switchOff(): Promise<void> {
    await this.context?.close();
    this.context = undefined;
  }

  /** As a browser does that finds it corrupt after a crash. The phone must be switched off. */
  loseIndexedDb(): void {
    rmSync(join(this.storage, 'Default', 'IndexedDB'), { recursive: true });
  }

  /** What the switched-off phone keeps of the app, byte for byte. */
  readStorage(): string {
    return readdirSync(join(this.storage, 'Default'), { recursive: true, withFileTypes: true })
      .filter((entry) => entry.isFile() && !entry.parentPath.includes('Cache'))
      .map(({ parentPath, name }) => readFileSync(join(parentPath, name), 'latin1'))
      .join('\n');
  }

  async discard(): Promise<void> {
    await this.context?.close().catch(() => undefined);
    rmSync(this.storage, { recursive: true, force: true, maxRetries: 5 });
  }
}
