/*
 * Signs in through the login page against a backend started for the test, and tries its side
 * paths: the hand-over to the server settings, failures that come back from there, and the hidden
 * log export. `SignInDevice` provides the surroundings. Navigation and start-up are replaced by
 * stubs that write into `opened`, so its content shows where the user would have gone. The tests
 * call the methods of the page directly.
 */
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslateService } from '@ngx-translate/core';
import { BehaviorSubject } from 'rxjs';
import { startBackend } from '../../../../tools/backend/backend.ts';
import { SignInDevice } from '../../../testing/sign-in-device';
import { CommunicationService } from '../../_services/communication/communication.service';
import { ResetterService } from '../../_services/reset/resetter.service';
import { StartUp } from '../../start-up';
import { EnteredCredentials } from './entered-credentials';
import { LoginPage } from './login.page';
import { writeSignInFailure } from './sign-in-failure';

describe('LoginPage', () => {
  // Keeps its latest value, so a page that opens later begins with the parameters set last.
  const parameters$ = new BehaviorSubject(convertToParamMap({}));
  let device: SignInDevice;
  let opened: string[];

  function openPage(): LoginPage {
    return TestBed.createComponent(LoginPage).componentInstance;
  }

  beforeEach(() => {
    opened = [];
    device = new SignInDevice().start(
      { provide: NavController, useValue: { navigateForward: async (url: string) => opened.push(url) } },
      { provide: ActivatedRoute, useValue: { queryParamMap: parameters$ } },
      { provide: ResetterService, useValue: {} },
      { provide: StartUp, useValue: { openFirstMenu: async () => opened.push('first menu') } },
    );
    device.get(TranslateService).use('en');
  });

  it('says what is wrong and can be used again after a refused sign-in', async () => {
    const backend = await startBackend();
    await device.connect(backend.url);
    const page = openPage();
    const form = page.loginForm();
    form.setValue({ username: backend.login.username, password: 'wrong' });
    await page.login();
    expect(page.errorMessage()).toContain('could not be found');
    expect(page.loading()).toBe(false);
    // After a refusal the name stays and the password has to be typed again.
    expect(form.value).toEqual({ username: backend.login.username, password: '' });

    form.patchValue({ password: backend.login.password });
    await page.login();
    expect(page.errorMessage()).toBe('');
    expect(opened).toEqual([]);

    // As after saving the server settings from inside the app.
    const again = openPage();
    // `setValue` wants a value for every control, so this also shows that the form now asks for
    // the password alone.
    again.loginForm().setValue({ password: backend.login.password });
    await again.login();
    expect(opened).toEqual(['first menu']);
    await backend.close();
    // The password must not turn up in the log, whether the sign-in was refused or accepted.
    expect(JSON.stringify(device.logger.lines)).not.toContain(backend.login.password);
  });

  it('hands what was typed to the server settings while no server is known, once', async () => {
    // The build may have a server of its own.
    vi.spyOn(device.get(CommunicationService), 'useServerConfig').mockResolvedValue();
    const page = openPage();
    // The space after the name is typed on purpose: it has to be gone when the credentials are
    // taken.
    page.loginForm().setValue({ username: 'anna ', password: 'secret' });
    await page.login();
    expect(opened).toEqual(['/server-settings']);
    expect(page.loading()).toBe(false);
    // The password leaves the form as soon as it has been handed over.
    expect(page.loginForm().value.password).toBe('');
    expect(device.get(EnteredCredentials).take()).toEqual({ username: 'anna', password: 'secret' });
    expect(device.get(EnteredCredentials).take()).toBeUndefined();
  });

  // A 401 or the error 'invalid_grant' blames the credentials. Another 400 shows its status and
  // text, unless that text is 'Unknown Error', which counts as a failed connection like status 0
  // and a plain error.
  it.each([
    [{ status: 401, statusText: 'Unauthorized' }, 'Your username and/or password could not be found.'],
    [{ status: 400, error: { error: 'invalid_grant' } }, 'Your username and/or password could not be found.'],
    [{ status: 400, statusText: 'Bad Request' }, '400 - Bad Request'],
    [{ status: 400, statusText: 'Unknown Error' }, 'Connectionerror.'],
    [{ status: 0, statusText: 'Unknown Error' }, 'Connectionerror.'],
    [new Error('Undefined IdentityServer'), 'Connectionerror.'],
  ])('shows the failure %j that the server settings hand back', async (failure, text) => {
    const page = openPage();
    // Arrives when the page is already open, so the page has to follow the parameters and not just
    // read them once.
    parameters$.next(convertToParamMap({ error: writeSignInFailure(failure) }));
    await vi.waitFor(() => expect(page.errorMessage()).toContain(text));
  });

  it('opens the log export at the eleventh quick tap on the logo', async () => {
    const page = openPage();
    vi.useFakeTimers();
    const tap = async (times: number) => {
      for (let tapped = 0; tapped < times; tapped++) {
        // Just under a second, the longest pause that still continues a series.
        await vi.advanceTimersByTimeAsync(999);
        await page.onHiddenFeatureClick();
      }
    };
    try {
      await tap(10);
      // Together with the 999 ms before the next tap this makes a pause of 1999 ms, so counting
      // begins anew. The ten taps after it are too few, and the single one that follows is the
      // eleventh.
      await vi.advanceTimersByTimeAsync(1000);
      await tap(10);
      expect(device.alerts.alerts).toEqual([]);
      await tap(1);
      expect(device.alerts.last.header).toBe('Export Logs');
      // The alert has ended the series, so ten more taps do not open a second one.
      await tap(10);
      expect(device.alerts.alerts).toHaveLength(1);
    } finally {
      // Put back even when an expectation fails, or later tests would wait on a clock that stands
      // still.
      vi.useRealTimers();
    }
  });
});
