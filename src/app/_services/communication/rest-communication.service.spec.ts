/*
 * Runs the communication service against a test back end that is started anew for each test, with
 * a device that has already signed in. Tests set switches to make an endpoint answer with an
 * error, a delay or no reply, send a request to it, and then look at three things: what the caller
 * got, what the back end received, and which alerts or log lines the device produced. Most
 * requests go to the endpoint note through the helpers build and send.
 */
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { INVALID_GRANT } from '../../../../tools/backend/switches.ts';
import { configFor } from '../../../testing/backend-access';
import { SignInDevice } from '../../../testing/sign-in-device';
import { RemoteAction, RemoteActionData } from '../../_model/remote-action';
import { NOXUtils } from '../../_util/nox-utils';
import { AppService } from '../app/app.service';
import { AuthenticationService } from '../authentication/authentication.service';
import { KEZErrorCodes } from '../error-handler/kez-error';
import { FileManagerService } from '../file-manager/file-manager.service';
import { APILevel, convertToValidApiLevel } from './api-level';
import { CommunicationService } from './communication.service';
import { HttpFailure } from './http-failure';
import { IdentityServerDaoService } from './identity-server-dao.service';

describe('RestCommunicationService', () => {
  let backend: Backend;
  let device: SignInDevice;
  let communication: CommunicationService;

  // The order matters: the device needs the running back end to sign in, and the list of requests
  // is emptied last, so that tests count their own requests and not those of the sign-in.
  beforeEach(async () => {
    backend = await startBackend();
    device = new SignInDevice().start();
    await device.signIn(backend);
    communication = device.get(CommunicationService);
    backend.requests.length = 0;
  });

  afterEach(() => backend.close());

  // Stops before sending, for tests that look at the finished body and the files to delete.
  const build = (data?: RemoteActionData) =>
    communication.getServerRequest(new RemoteAction({ endpoint: 'note', data }));

  // Takes the same two steps as a real caller: first the complete request is built, then it is
  // sent. Without useTimeout the request ignores communication.timeout.
  async function send(data: RemoteActionData = {}, useTimeout = false): Promise<unknown> {
    const { url, headers, body, httpMethod } = await build(data);
    return communication.sendRequest(url, headers, body, httpMethod, useTimeout);
  }

  // Filters the list afresh at each call, so it can be polled inside vi.waitFor.
  const received = (endpoint: string) => backend.requests.filter((request) => request.endpoint === endpoint);

  describe('envelope', () => {
    it('follows the own members in its order, without members that have no value', async () => {
      await device.get(AppService).updateTokenId('device-1');
      const sent = Date.now();
      // The data brings its own curTs and appType to show that the envelope wins over members of
      // the same name.
      expect(await send({ curTs: 5, comment: 'Hi', appType: 'own' })).toEqual({ procstate: 'OK' });
      const [request] = received('note');
      expect(request?.headers).toMatchObject({ contentType: 'application/json', acceptLanguage: 'de' });
      // The order is part of the check. An overwritten member keeps its first position, which is
      // why curTs and appType stand among the own members. Envelope members that have no value on
      // this device, such as regId, are missing.
      expect(Object.keys(request?.body ?? {})).toEqual([
        ...['curTs', 'comment', 'appType', 'tokenid', 'appversion', 'andversion', 'model', 'manufacturer'],
        ...['packageName', 'versionName'],
      ]);
      expect(request?.body).toMatchObject({ appType: 'AT_IONIC', tokenid: 'device-1' });
      // The 5 from the data has been replaced by the time of building.
      expect(request?.body['curTs']).toBeGreaterThanOrEqual(sent);
    });

    it('stays away from a request without sign-in', async () => {
      const action = new RemoteAction({ endpoint: 'note', authenticationRequired: false });
      const { body, headers } = await communication.getServerRequest(action);
      // Nothing but the time is added, not even the token id, since the envelope belongs to
      // signed-in requests.
      expect(Object.keys(body)).toEqual(['curTs']);
      expect(headers).not.toHaveProperty('Authorization');
    });
  });

  describe('body', () => {
    beforeEach(() => {
      communication.maxWidth = 0;
      communication.maxHeight = 0;
    });

    it('carries the contents of the files that it names at every depth', async () => {
      const files = device.get(FileManagerService);
      // Only this file exists. The photo and the drawing below name files that were not saved, so
      // they take the failure path.
      const path = await files.saveFile('signatures', '1712345678901.png', 'c2lnbmVk');
      const { body, filesToDelete } = await build({
        form: { rows: [{ signature: `#file:${path}` }, `#file:${path}`] },
        photo: '#binaryFile:datafiles/dataFile_1712345678901_IMG_1.jpg',
        drawing: '#file:newfolder/1712345678902.png',
        inline: '#base64:AAAA',
      });
      // The file is embedded in a nested object and in a list. The missing drawing keeps its
      // reference as text, and the inline content passes unchanged.
      expect(body).toMatchObject({
        form: { rows: [{ signature: 'c2lnbmVk' }, 'c2lnbmVk'] },
        drawing: '#file:newfolder/1712345678902.png',
        inline: '#base64:AAAA',
      });
      // Unlike the drawing, a missing picture is removed from the body altogether.
      expect(body).not.toHaveProperty('photo');
      // One entry for each place that was filled; the two missing files add none.
      expect(filesToDelete).toEqual([path, path]);
      // There is one warning for each missing file. The service does not await them, so they may
      // appear after the body is complete.
      await vi.waitFor(() => expect(device.alerts.alerts).toHaveLength(2));
    });

    it('never reads a file because of a text that was typed', async () => {
      // The file really exists: had the text been taken for a reference, its content would now
      // stand in the body. A reference that merely failed would also keep its text.
      await device.get(FileManagerService).saveFile('signatures', '1.png', 'secret');
      const typed = { a: '#file:signatures/1.png', b: '#binaryFile:/etc/passwd', c: '#file: see below' };
      const escaping = { d: '#file:signatures/../1712345678901.png' };
      const { body, filesToDelete } = await build({ ...typed, ...escaping });
      expect(body).toMatchObject({ ...typed, ...escaping });
      expect(filesToDelete).toEqual([]);
    });

    it('gives each date its time as a number, but none in a list', async () => {
      // Months count from 0, so this is 5 March 2024, 07:00 UTC, the same moment as 08:00 at
      // +01:00.
      const clean = Date.UTC(2024, 2, 5, 7);
      const { body } = await build({
        from: '2024-03-05T08:00:00+01:00',
        day: '2024-03-05',
        nested: { to: '2024-03-05T07:00:00Z' },
        list: ['2024-03-05'],
        ...{
          year: '2024',
          digits: '20240305',
          time: '08:00',
          empty: '',
          noDay: '2024-02-30',
          text: '2024-03-05!',
        },
      });
      // These are the names at the top level alone; to_clean is checked inside nested below. The
      // year, the plain digits, the time, and the text with an exclamation mark do not fit the
      // date pattern, and 30 February fits it but is no valid day.
      const names = Object.keys(body).filter((name) => name.endsWith('_clean'));
      expect(names).toEqual(['from_clean', 'day_clean']);
      expect(body).toMatchObject({
        from_clean: clean,
        day_clean: Date.UTC(2024, 2, 5),
        nested: { to_clean: clean },
        list: ['2024-03-05'],
      });
    });
  });

  it('logs no secret and no file content of a failed request', async () => {
    await device.get(AppService).updateTokenId('device-secret');
    const path = await device
      .get(FileManagerService)
      .saveFile('signatures', '1712345678901.png', 'file-secret');
    // The reply repeats the token id, as a back end might that echoes the request. The failure
    // keeps the whole reply, so its toJSON has to hold this part back from the log.
    const request = { tokenid: 'device-secret' };
    backend.switches.set('note', { status: 400, body: { message: 'No', messageCode: 'X.Y', request } });
    const failure = await send({ tokenCode: '12345678', comment: 'kept', image: `#file:${path}` }).catch(
      (error: unknown) => error,
    );
    expect(failure).toBeInstanceOf(HttpFailure);
    expect(failure).toMatchObject({ status: 400, error: { message: 'No', messageCode: 'X.Y' } });

    // Shows that the values were really sent; otherwise their absence from the log would prove
    // nothing.
    expect(received('note')[0]?.body).toMatchObject({ tokenid: 'device-secret', image: 'file-secret' });
    device.logger.error('Caller', '- failed', failure);
    // The stored preferences are searched along with the log lines.
    const log = JSON.stringify([device.logger.lines, ...device.preferences.entries]);
    // The ordinary comment must be there, which proves that the body was logged at all.
    expect(log).toContain('kept');
    const token = device.get(AuthenticationService).getAuthorizationHeader();
    for (const secret of ['device-secret', '12345678', 'file-secret', token])
      expect(log).not.toContain(secret);
  });

  it('takes a web page for no success, whatever its status', async () => {
    // The text begins with a blank before the tag, so the page must be recognised in spite of
    // leading white space.
    backend.switches.set('note', { text: ' <html>Please accept the terms of this network</html>' });
    await expect(send()).rejects.toThrow('web page');
  });

  describe('unauthorised reply', () => {
    it('renews the sign-in once for simultaneous requests and repeats none of them', async () => {
      backend.switches.set('note', { status: 401 });
      // Every one of the three is expected to fail, so allSettled is needed to collect all
      // reasons.
      const results = await Promise.allSettled([send(), send(), send()]);
      for (const result of results) expect(result).toMatchObject({ reason: { status: 401 } });
      // Three requests for three calls: the callers get their 401 even though the sign-in was
      // renewed, and repeating is left to them.
      expect(received('note')).toHaveLength(3);
      expect(device.get(AuthenticationService).authenticationState.value).toBe(true);
      expect(device.alerts.alerts).toEqual([]);
    });

    it('tells a user whose sign-in cannot be renewed', async () => {
      backend.switches.set('note', { status: 401 });
      // Refuses the renewal too, so the user ends up signed out and sees the alert.
      backend.switches.set('auth/token/refresh_token', INVALID_GRANT);
      await expect(send()).rejects.toMatchObject({ status: 401 });
      expect(device.get(AuthenticationService).authenticationState.value).toBe(false);
      expect(device.alerts.alerts.map(({ header }) => header)).toEqual(['Login abgelaufen']);
    });

    it('says nothing to a user who has signed out meanwhile', async () => {
      backend.switches.set('note', { status: 401, delay: 100 });
      const request = send();
      // Waits until the back end has the request, so that the sign-out falls between sending and
      // the reply, which is held for 100 milliseconds.
      await vi.waitFor(() => expect(received('note')).toHaveLength(1));
      device.get(AuthenticationService).logoutWithoutAlert();
      await expect(request).rejects.toMatchObject({ status: 401 });
      expect(device.alerts.alerts).toEqual([]);
    });

    it('changes nothing when it comes after the time-out', async () => {
      // The time-out at 400 milliseconds comes before the reply at 500.
      communication.timeout = 400;
      backend.switches.set('note', { status: 401, delay: 500 });
      await expect(send({}, true)).rejects.toMatchObject({
        code: KEZErrorCodes.TIMEOUT,
        message: 'Timeout after 400 milliseconds',
      });
      // 400 and 150 make 550 milliseconds, by which time the late 401 has come in. The list then
      // shows that it started no renewal of the sign-in.
      await NOXUtils.wait(150);
      expect(backend.requests.map(({ endpoint }) => endpoint)).toEqual(['note']);
    });
  });

  describe('API level', () => {
    // Number turns null into 0 and ignores the blanks around 2. Objects count as unknown without
    // conversion, as [3] would otherwise become level 3. The last row computes the highest level:
    // the names of an enum follow its numeric keys, so the last value belongs to the member
    // declared last.
    it.each<[APILevel, unknown[]]>([
      [APILevel.UNKNOWN, [null, '', 0]],
      [APILevel.PERIHPERALS, [2, ' 2 ']],
      [APILevel.MATERIALDEMAND, [6]],
      [Number(Object.values(APILevel).at(-1)), [700, -1, 2.5, 'new', {}, [3], undefined]],
    ])('is %i for %j', (level, replies) => {
      for (const reply of replies) expect(convertToValidApiLevel(reply)).toBe(level);
    });

    it('is unknown when the back end has none or does not answer', async () => {
      communication.timeout = 50;
      // The three calls below meet these in turn: a 404, a request left hanging until the 50
      // milliseconds are over, and a dropped connection.
      backend.switches.set(
        'api',
        { status: 404, times: 1 },
        { hang: 'request', times: 1 },
        { drop: 'request' },
      );
      expect(await communication.checkBackendApi()).toBe(APILevel.UNKNOWN);
      expect(await communication.checkBackendApi()).toBe(APILevel.UNKNOWN);
      expect(await communication.checkBackendApi()).toBe(APILevel.UNKNOWN);
    });

    it('is asked for again after an expired sign-in', async () => {
      backend.apiLevel = 5;
      backend.switches.set('api', { status: 401, times: 1 });
      expect(await communication.checkBackendApi()).toBe(APILevel.DEDICATED_JOBSECTIONS);
      // Two requests: here the service itself repeats the call after the 401, unlike the requests
      // to note.
      expect(received('api').map(({ method }) => method)).toEqual(['GET', 'GET']);
    });
  });

  it('asks for a token code only while the device has no token id', async () => {
    await communication.requestTokenId();
    expect(backend.smsCode).toMatch(/^\d{8}$/);
    await device.get(AppService).updateTokenId('device-1');
    await communication.requestTokenId();
    // The second call sent nothing, since the token id was set in between.
    expect(received('noop')).toHaveLength(1);
  });

  it('keeps the known identity server when the new answer names none', async () => {
    // A web page in place of the answer, as a network with a login page gives it.
    backend.switches.set('identityserver', { text: '<html>Please accept the terms of this network</html>' });
    await expect(communication.loadRemoteIdentityServer(configFor(backend.url))).rejects.toThrow(
      'Keine Verbindung zum Server möglich!',
    );
    // The issuer stored at sign-in must survive, because the check for a valid sign-in below comes
    // after the failed attempt.
    expect(await device.get(IdentityServerDaoService).getIdentitiyServer()).toEqual({
      issuer: `${backend.url}/auth`,
    });
    expect(await device.get(AuthenticationService).isAuthenticated()).toBe(true);
  });
});
