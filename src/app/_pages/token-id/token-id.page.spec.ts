/*
 * Tests the token page against a back end that is started anew for each test, with a device signed
 * in to it. The services for waiting, synchronising and closing are stubs that write to `steps`,
 * which shows what happened and in what order. Failures are produced by switches of the back end,
 * and the messages are read from the rendered page.
 */
import { TestBed } from '@angular/core/testing';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { TranslateService } from '@ngx-translate/core';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { SignInDevice } from '../../../testing/sign-in-device';
import { AppService } from '../../_services/app/app.service';
import { LoadingService } from '../../_services/loading/loading.service';
import { SyncService } from '../../_services/sync/sync.service';
import { TokenIdPage } from './token-id.page';

describe('TokenIdPage', () => {
  let backend: Backend;
  let device: SignInDevice;
  /** What the user sees happen, in order. */
  let steps: string[];

  beforeEach(async () => {
    backend = await startBackend();
    steps = [];
    const note = (step: string) => async () => void steps.push(step);
    device = new SignInDevice().start(
      { provide: LoadingService, useValue: { showLoading: note('wait'), dismissLoading: note('go on') } },
      { provide: SyncService, useValue: { sync: note('synchronise') } },
      { provide: IonModalToken, useValue: { dismiss: note('close') } },
    );
    // The tests compare whole sentences, so the language has to be fixed.
    device.get(TranslateService).use('en');
    // Needs the running back end, and the stubs have to be in place before it.
    await device.signIn(backend);
  });

  afterEach(() => backend.close());

  // Line breaks and indentation of the template become single blanks, so that the text compares as
  // the user reads it.
  const asShown = (element: Element | null) => element?.textContent.replace(/\s+/g, ' ').trim();

  it('tells a refused code from one that could not be checked, and forgets that with the next key', async () => {
    const fixture = TestBed.createComponent(TokenIdPage);
    const page = fixture.componentInstance;
    // Looked up once, before there is a failure: the element has to be in the page from the start
    // and stay there, and only its text changes.
    const message = (fixture.nativeElement as HTMLElement).querySelector('[role=alert]');
    const enter = async (code: string) => {
      page.token.setValue(code);
      // The test sets the control directly and not through the field, so it reports the key press
      // itself.
      page.codeChanged();
      await page.save();
      await fixture.whenStable();
      return asShown(message);
    };

    expect(await enter('00000000')).toBe(
      'The entered code is incorrect. (The code is unknown or has expired. - 400)',
    );
    // Holds for one request only. A status of 503 is on the server's side of the limit of 500 in
    // `toTokenFailure`, so the text speaks of a code that could not be checked, not of a wrong
    // one.
    backend.switches.set('tokenid', { status: 503, text: '', times: 1 });
    expect(await enter('00000000')).toMatch(
      /^The code could not be checked\. .*later\. \(Unknown Error - 503\)$/,
    );
    // A dropped request brings no status. The message therefore has the internal error in brackets
    // without a number, and a detail after it.
    backend.switches.set('tokenid', { drop: 'request', times: 1 });
    expect(await enter('00000000')).toMatch(
      /^The code could not be checked\. .*connection\. \(Internal Error\) ./,
    );
    // Reporting a key is enough to empty the message; no new attempt to save is needed.
    page.codeChanged();
    await fixture.whenStable();
    expect(asShown(message)).toBe('');
    expect(steps).not.toContain('close');
  });

  it('takes a code that was pasted with the blanks around it', async () => {
    const fixture = TestBed.createComponent(TokenIdPage);
    // The code is not there at once after the page is created, so the test polls until the back
    // end has one.
    await vi.waitFor(() => expect(backend.smsCode).toBeDefined());
    const field = (fixture.nativeElement as HTMLElement).querySelector('ion-input') as HTMLIonInputElement;
    // Goes through the field and its events, not through the control, since the blanks have to be
    // gone from the control's value by the time the field is left.
    field.value = ` ${backend.smsCode} `;
    field.dispatchEvent(new CustomEvent('ionInput', { detail: { value: field.value } }));
    field.dispatchEvent(new CustomEvent('ionBlur'));
    expect(fixture.componentInstance.token).toMatchObject({ value: backend.smsCode, valid: true });
  });

  it('keeps the device token and closes over a synchronisation under way, also after a double tap', async () => {
    const page = TestBed.createComponent(TokenIdPage).componentInstance;
    await vi.waitFor(() => expect(backend.smsCode).toBeDefined());
    page.token.setValue(backend.smsCode ?? '');
    // The second call starts while the first is still under way. Had both gone through, the steps
    // below would appear twice.
    await Promise.all([page.save(), page.save()]);
    // The synchronisation is noted before the closing, and the wait has ended before both.
    expect(steps).toEqual(['wait', 'go on', 'synchronise', 'close']);
    expect(await device.get(AppService).getTokenId()).toBeTruthy();
  });
});
