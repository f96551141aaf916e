/*
 * Runs the pipe from its address to the finished data URL, with only logging, sign-in, server
 * address and `fetch` replaced. The file cache is not replaced; it works on an in-memory
 * IndexedDB. Nothing empties that store between the tests, so each case that downloads needs a
 * file name of its own, or it would be served an earlier picture.
 */
import { TestBed } from '@angular/core/testing';
import 'fake-indexeddb/auto';
import { firstValueFrom } from 'rxjs';
import { SilentLogger } from '../../testing/silent-logger';
import { AuthenticationService } from '../_services/authentication/authentication.service';
import { CommunicationService } from '../_services/communication/communication.service';
import { LoggingService } from '../_services/logging/logging.service';
import { SecureImagePipe } from './secure-image.pipe';
import { SharedModule } from './shared.module';

const SERVER = 'https://kez.example:443/api/rest/';
const PICTURE = 'data:image/jpeg;base64,cGljdHVyZQ==';

const fetched = vi.fn<(url: string, init: { headers: Record<string, string> }) => Promise<unknown>>();
/**
 * Queues one reply for the next `fetch`. The body "picture" is what PICTURE holds in base64.
 */
const answer = (status: number, body: string) =>
  fetched.mockResolvedValueOnce({ status, headers: [], blob: async () => new Blob([body]) });

const show = (url: string) => firstValueFrom(TestBed.inject(SecureImagePipe).transform(url));

beforeEach(() => {
  TestBed.configureTestingModule({
    imports: [SharedModule],
    providers: [
      { provide: LoggingService, useClass: SilentLogger },
      { provide: AuthenticationService, useValue: { getAuthorizationHeader: () => 'Bearer token' } },
      { provide: CommunicationService, useValue: { getServerURI: () => SERVER } },
    ],
  });
  // The mock is shared by all tests, so calls and unused replies would otherwise carry over.
  fetched.mockReset();
  vi.stubGlobal('fetch', fetched);
});
afterEach(() => vi.unstubAllGlobals());

it('downloads a picture once and then shows the stored one', async () => {
  answer(200, 'picture');
  expect(await show(`${SERVER}image/a.jpg`)).toBe(PICTURE);
  // Another folder but the same last part, which alone is the cache key.
  expect(await show(`${SERVER}other/a.jpg`)).toBe(PICTURE);
  expect(fetched).toHaveBeenCalledTimes(1);
});

it('does not keep what came with an error status', async () => {
  answer(500, 'Internal error');
  expect(await show(`${SERVER}image/b.jpg`)).toBe('error');
  answer(200, 'picture');
  expect(await show(`${SERVER}image/b.jpg`)).toBe(PICTURE);
});

// Port 443 is the default of https, so c1 and c2 have the server's origin. "/api/rest/../c3.jpg"
// resolves to "/api/c3.jpg", outside the base path; c4 differs in host, c5 in scheme.
it.each([
  [`${SERVER}image/c1.jpg`, 'Bearer token'],
  ['https://kez.example/api/rest/image/c2.jpg', 'Bearer token'],
  ['https://kez.example/api/rest/../c3.jpg', undefined],
  ['https://kez.example.evil.example/api/rest/c4.jpg', undefined],
  ['http://kez.example/api/rest/c5.jpg', undefined],
])('asks for %s with the authorization %s', async (url, authorization) => {
  answer(200, 'picture');
  expect(await show(url)).toBe(PICTURE);
  expect(fetched.mock.lastCall?.[1].headers['Authorization']).toBe(authorization);
});

it.each(['', '.', '..'])('refuses an address whose last part is "%s"', async (name) => {
  expect(await show(`${SERVER}image/${name}`)).toBe('error');
  expect(fetched).not.toHaveBeenCalled();
});
