/*
 * Checks the way of a failure from the global error handler to the alert the user sees. The first
 * group runs the real handler chain and the real texts lookup through the injector and replaces
 * only the logger and the presenter, so each case covers the choice of handler, the texts and the
 * buttons together. The second group tests the order of the chain with handlers made on the spot.
 * The third builds ErrorService by hand and taps the buttons of its alerts. The recording fakes
 * are made anew before each test, as later checks read the last alert and the collected log lines.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { ShownAlerts } from '../../../testing/shown-alerts';
import { SilentLogger } from '../../../testing/silent-logger';
import { provideTestTexts } from '../../../testing/texts';
import { NoReplyError } from '../../_platform/http/http-messages';
import { KEZAction } from '../../_model/kez-action';
import { AlertPresenter } from '../alert/alert-presenter';
import { AlertService } from '../alert/alert.service';
import { HttpFailure } from '../communication/http-failure';
import { ExtFileError } from '../ext-files/ext-file-error';
import { LoggingService } from '../logging/logging.service';
import { ErrorHandlerResult } from './error-handler-result';
import { ErrorService } from './error.service';
import { KezError, KEZErrorCodes } from './kez-error';
import { KezErrorHandler } from './kez-error-handler';
import { NOXErrorHandler } from './nox-error-handler';
import { NOXErrorHandlerModule } from './nox-error-handler.module';
import { NOXErrorHandlerService } from './nox-error-handler.service';
import { RestErrorHandler } from './rest-error-handler';

const GENERIC_MESSAGE =
  'Please synchronise the app and try again. If this error appears again, please transfer the log file.';

const NO_REPLY_MESSAGE =
  'Check your Wi-Fi or mobile data and try again in a few minutes. What has not been sent yet stays stored on the device.';

describe('a failure', () => {
  let shown: ShownAlerts;
  let logger: SilentLogger;

  beforeEach(() => {
    // The base class of KezErrorHandler writes each error to the console; the empty stand-by keeps
    // the test output readable.
    vi.spyOn(console, 'error').mockImplementation(() => {});
    shown = new ShownAlerts();
    logger = new SilentLogger();
    TestBed.configureTestingModule({
      imports: [NOXErrorHandlerModule],
      providers: [
        provideTestTexts(),
        { provide: LoggingService, useValue: logger },
        { provide: AlertPresenter, useValue: shown },
      ],
    });
    // The expected texts below are English. The ErrorService group further down chooses no
    // language and gets German ones.
    TestBed.inject(TranslateService).use('en');
  });

  // Gives the console and the spied handlers their own behaviour back, so that a handler broken on
  // purpose does not reach the next test.
  afterEach(() => vi.restoreAllMocks());

  const buttons = () => shown.lastButtons.map((button) => button.text);
  // Declared as number on purpose: a number may be passed where a numeric enum is expected, while
  // the bare literal 5, which names no member, can be refused by the type check.
  const unknownCode: number = 5;

  // Each row holds a name, the error and the alert expected for it. An empty message is still a
  // message: it is not undefined, so it is shown as it is, while the 502 without a body has none
  // and gets the general text. A message from the server is finished text and keeps its markup
  // characters, but its messageCode is looked up as a key; a code without a text leaves the
  // subheader empty. With no error at all, the chain gives no result and showErrorAlert steps in,
  // hence Cancel in place of Ok.
  it.each<[string, unknown, { subHeader: string; message: string; buttons: string[] }]>([
    [
      'of an unknown kind',
      new Error('Broken'),
      { subHeader: 'An unhandled error has occurred.', message: 'Broken', buttons: ['Export Log', 'Ok'] },
    ],
    [
      'with an empty message',
      new Error(''),
      { subHeader: 'An unhandled error has occurred.', message: '', buttons: ['Export Log', 'Ok'] },
    ],
    [
      'that the server explains',
      new HttpFailure(400, {}, { message: 'No <b>tour</b>', messageCode: 'KEZERROR.TIMEOUT.SUBTITLE' }),
      { subHeader: 'Network problem', message: 'No <b>tour</b>', buttons: ['Ok'] },
    ],
    [
      'to share a file',
      new Error(ExtFileError.COULD_NOT_SHARE),
      {
        subHeader: 'Sharing not possible',
        message: 'The file could not be shared with other apps.',
        buttons: ['Ok'],
      },
    ],
    [
      'to find the app for a file',
      new Error(ExtFileError.EXTERNALVIEWERNOTINSTALLED),
      {
        subHeader: 'External app required',
        message:
          'An external app is required to open the document. Please click on the store button and install this app.',
        buttons: ['Store'],
      },
    ],
    [
      'with a code that has no text',
      new HttpFailure(400, {}, { messageCode: 'server.unknown' }),
      { subHeader: '', message: GENERIC_MESSAGE, buttons: ['Ok'] },
    ],
    [
      'of the server without a body',
      new HttpFailure(502, {}),
      {
        subHeader: 'An unhandled error has occurred.',
        message: GENERIC_MESSAGE,
        buttons: ['Export Log', 'Ok'],
      },
    ],
    [
      'by time-out',
      new KezError('Timeout after 30000 milliseconds', KEZErrorCodes.TIMEOUT),
      {
        subHeader: 'Network problem',
        message: 'Communication timeout with the server. Please check your internet connection.',
        buttons: ['Ok'],
      },
    ],
    [
      'to reach the server',
      new NoReplyError(new TypeError('Failed to fetch')),
      {
        subHeader: 'Server not reachable',
        message: NO_REPLY_MESSAGE,
        buttons: ['Ok'],
      },
    ],
    [
      'to store something on a full device',
      new Error('SQLITE_IOERR: sqlite3 result code 10: disk I/O error'),
      {
        subHeader: 'Not stored',
        message: 'The storage of this device may be full. Delete photos, videos or apps and try again.',
        buttons: ['Ok'],
      },
    ],
    [
      'of the app with another code',
      new KezError('Odd', unknownCode),
      { subHeader: 'An unhandled error has occurred.', message: 'Err: 5 - Odd', buttons: ['Ok'] },
    ],
    [
      'without an error',
      undefined,
      {
        subHeader:
          'An unknown error happened. Please reset the app and synchronize it. If the problem still persists, contact your Kez contact person.',
        message: '',
        buttons: ['Cancel', 'Export Log'],
      },
    ],
  ])('%s is shown', async (_, error, expected) => {
    // This resolves even when showing the alert fails, so the test has to judge by the alert that
    // arrived.
    await TestBed.inject(KezErrorHandler).handleError(error);
    const { header, subHeader, message } = shown.last;
    // An alert made without an error carries no message, which counts here as an empty one.
    expect({ header, subHeader, message: message ?? '', buttons: buttons() }).toEqual({
      header: 'Error',
      ...expected,
    });
  });

  it('to load a language file is logged and not shown', async () => {
    const handler = TestBed.inject(KezErrorHandler);
    // In this message the language path starts at position 27, after the text before it and the
    // dot. That is above 0, so the handler stops after logging.
    await handler.handleError(new Error('Http failure response for ./assets/i18n/fr.json: 0 Unknown Error'));
    expect(shown.alerts).toEqual([]);
    expect(JSON.stringify(logger.lines)).toContain('fr.json');
  });

  // The second is what the framework makes of it in a development build.
  it.each(['', 'An ErrorEvent with no error occurred. See Error.cause for details: '])(
    'is none when the browser reports sizes late: %s',
    async (start) => {
      // The notice is searched for anywhere in the message, so the longer form with a text in
      // front is dropped as well. This happens before anything is logged.
      await TestBed.inject(KezErrorHandler).handleError(
        new Error(`${start}ResizeObserver loop completed with undelivered notifications.`),
      );
      expect(shown.alerts).toEqual([]);
    },
  );

  it('inside an error handler still shows the first failure, and comes back to nobody', async () => {
    // The module lists its handlers with useExisting, so the instance spied on here is the very
    // one the chain asks.
    vi.spyOn(TestBed.inject(RestErrorHandler), 'handleError').mockRejectedValue(new Error('Handler broke'));
    await TestBed.inject(KezErrorHandler).handleError(new Error('First'));
    // The failure of the handler is caught and logged, and the first error goes on to
    // showErrorAlert, which puts its message below the general text.
    expect(shown.last.message).toBe('First');
    expect(JSON.stringify(logger.lines)).toContain('Handler broke');

    // Now the last resort fails as well. The promise must still resolve, because a rejection would
    // be reported to the same handler again.
    vi.spyOn(shown, 'present').mockRejectedValue(new Error('No alert to be had'));
    await expect(TestBed.inject(KezErrorHandler).handleError(new Error('Second'))).resolves.toBeUndefined();
  });

  it('to reach the server is explained below what it kept the app from, too', async () => {
    // The caller's text stays in the subheader; only the detail below it is replaced by the
    // explanation for NoReplyError.
    await TestBed.inject(ErrorService).showWarningAlert('Not synchronised', new NoReplyError('ECONNREFUSED'));
    expect(shown.last).toMatchObject({ subHeader: 'Not synchronised', message: NO_REPLY_MESSAGE });
  });

  it('by time-out can be shown at once, with the single button "Ok"', async () => {
    // This way passes by the handler chain and ErrorService and goes straight to AlertService.
    await new KezError('late', KEZErrorCodes.TIMEOUT).handleError(
      logger,
      TestBed.inject(TranslateService),
      TestBed.inject(AlertService),
    );
    // With backdropDismiss off, a tap beside the alert does not close it. The single button is the
    // cancel button, whose label comes from the ABORT text.
    expect(shown.last).toMatchObject({ subHeader: 'Network problem', backdropDismiss: false });
    expect(buttons()).toEqual(['Ok']);
  });
});

describe('NOXErrorHandlerService', () => {
  it('asks the handlers in order until one answers, the empty answer included', async () => {
    const asked: string[] = [];
    // Makes a handler that notes its name and one parameter when it is asked. It does so after a
    // short wait, so the notes show the order only if the chain awaits one handler before it asks
    // the next.
    const handler = (name: string, answer?: ErrorHandlerResult): NOXErrorHandler => ({
      handleError: async (_error, params) => {
        await Promise.resolve();
        asked.push(`${name} ${String(params?.['packageName'])}`);
        return answer;
      },
    });
    const chain = new NOXErrorHandlerService(new SilentLogger(), [
      handler('first'),
      handler('second', {}),
      handler('third', { action: { type: 'action', target: 'sync' } }),
    ]);
    // The empty object is truthy and so counts as an answer: the second handler ends the search
    // and the third is not asked. The parameters reach both handlers that were asked.
    expect(await chain.handleError(new Error('cancelled'), { packageName: 'viewer' })).toEqual({});
    expect(asked).toEqual(['first viewer', 'second viewer']);
  });
});

describe('ErrorService', () => {
  const confirmAction: KEZAction = { type: 'action', target: 'request_bt_permission' };
  // The same key serves three times because these tests look at buttons and follow-ups, not at the
  // texts. Both confirm and cancel are set, so both buttons appear.
  const alert = {
    title: 'COMMON.ERROR.TITLE',
    subtitle: 'COMMON.ERROR.TITLE',
    message: 'COMMON.ERROR.TITLE',
    confirm: 'ERROR-HANDLERS.GENERIC-ERRORS.CONFIRM',
    cancel: 'COMMON.ERROR.CANCEL',
    showExportLog: true,
  };
  let shown: ShownAlerts;
  let logger: SilentLogger;
  let service: ErrorService;

  // A new service for each test also brings back the two functions that only log, which the last
  // test relies on.
  beforeEach(() => {
    shown = new ShownAlerts();
    logger = new SilentLogger();
    TestBed.configureTestingModule({ providers: [provideTestTexts()] });
    service = new ErrorService(logger, TestBed.inject(TranslateService), shown);
  });

  it('starts the action of a result and runs the follow-ups of its buttons', async () => {
    const executed: KEZAction[] = [];
    const exportLog = vi.fn();
    const cancelFunc = vi.fn();
    const ignored = vi.fn();
    service.setExecuteActionFunction((action) => executed.push(action));
    service.setExportLogFunction(exportLog);

    const action: KEZAction = { type: 'action', target: 'sync' };
    // An action alone is started without an alert, and an empty result does neither, so one action
    // and no alert are expected.
    await service.showErrorHandlerResult({ action });
    await service.showErrorHandlerResult({});
    expect(shown.alerts).toEqual([]);
    expect(executed).toEqual([action]);

    // Confirm has both an action and a function, cancel only a function. The action must win for
    // the first, and the function must run for the second.
    await service.showErrorHandlerResult({
      alert: { ...alert, confirmAction, confirmFunc: ignored, cancelFunc },
    });
    expect(shown.lastButtons.map((button) => button.text)).toEqual(['Abbruch', 'Log exportieren', 'Ok']);
    await shown.tap('Ok');
    await shown.tap('Abbruch');
    await shown.tap('Log exportieren');
    expect(executed).toEqual([action, confirmAction]);
    expect(ignored).not.toHaveBeenCalled();
    expect(cancelFunc).toHaveBeenCalledOnce();
    expect(exportLog).toHaveBeenCalledOnce();
  });

  it('logs a follow-up that comes before the action engine runs', async () => {
    await service.showErrorHandlerResult({ action: confirmAction, alert });
    await shown.tap('Log exportieren');
    expect(shown.alerts).toHaveLength(1);
    // Two lines: one from the action of the result, which is tried before the alert, and one from
    // the tap on the export button. The alert is shown all the same.
    expect(logger.lines.filter((line) => JSON.stringify(line).includes('not running yet'))).toHaveLength(2);
  });
});
