/*
 * Checks the browser side of the downloader against a replaced fetch and an IndexedDB in memory,
 * in which the file system plugin keeps its files. Each test starts a downloader with its own
 * answer, queues downloads, waits for the events that tell their end and then looks for the stored
 * file.
 */
import { Directory, Filesystem } from '@capacitor/filesystem';
import 'fake-indexeddb/auto';
import { Blob as NodeBlob } from 'node:buffer';
import { NOXDownloaderWeb } from './web';

const download = (name: string) => ({
  directory: 'extFiles',
  name,
  address: `http://server/${name}`,
  headers: { Authorization: 'Bearer x' },
  body: '{"extFileId":1}',
});

describe('NOXDownloaderWeb', () => {
  const events: unknown[] = [];

  // Listeners are attached before the downloader is handed out, so no event can come too early to
  // be recorded.
  async function start(answer: typeof fetch): Promise<NOXDownloaderWeb> {
    vi.stubGlobal('fetch', answer);
    // The store cannot copy the blobs of the simulated page.
    vi.stubGlobal('Blob', NodeBlob);
    // The listeners and the tests share this one array, so it is emptied rather than replaced.
    events.length = 0;
    const downloader = new NOXDownloaderWeb();
    await downloader.addListener('CAPDownloaderDownloadFinished', (event) => events.push(event));
    await downloader.addListener('CAPDownloaderDownloadError', (event) => events.push(event));
    return downloader;
  }

  afterEach(() => vi.unstubAllGlobals());

  it('stores each download and tells its end once, under consecutive keys', async () => {
    const requests: unknown[] = [];
    const downloader = await start(async (address, init) => {
      requests.push([address, init]);
      return new Response('content');
    });

    const [first, second] = await Promise.all([
      downloader.queueDownload(download('a.pdf')),
      downloader.queueDownload(download('b.pdf')),
    ]);
    // The key is taken before anything is awaited, so two calls in a row get neighbours, such as
    // 12345 and 12346.
    expect(second.downloadKey).toBe(first.downloadKey + 1);
    await vi.waitFor(() => expect(events).toHaveLength(2));

    // Either download may end first, so the order is left open.
    expect(events).toEqual(expect.arrayContaining([first, second]));
    expect(requests[0]).toEqual([
      'http://server/a.pdf',
      { method: 'POST', headers: { Authorization: 'Bearer x' }, body: '{"extFileId":1}' },
    ]);
    const { size } = await Filesystem.stat({ directory: Directory.Cache, path: 'extFiles/b.pdf' });
    // The seven bytes of "content".
    expect(size).toBe(7);
  });

  it.each([
    [
      'a refused request',
      async () => new Response('<h1>Gone</h1>', { status: 404 }),
      'The server answered 404',
    ],
    [
      'a web page in place of the file',
      async () => new Response('\n<!DOCTYPE html><h1>Welcome to our hotspot</h1>'),
      'A web page came in place of the file',
    ],
    ['a failure without message', () => Promise.reject(new Error()), 'Unknown error'],
  ])('reports %s as an error and stores nothing', async (_, answer, error) => {
    const downloader = await start(answer);
    const { downloadKey } = await downloader.queueDownload(download('refused.pdf'));
    // Comparing the whole list also proves that no finished event came beside the error.
    await vi.waitFor(() => expect(events).toEqual([{ downloadKey, error }]));
    await expect(
      Filesystem.stat({ directory: Directory.Cache, path: 'extFiles/refused.pdf' }),
    ).rejects.toThrow();
  });
});
