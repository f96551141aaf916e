/* global self, importScripts */

/**
 * The app's offline worker. It only answers for the app's own files: the framework's worker would also take the
 * requests to the back end and the identity server, and turn every missing connection into a reply with status 504.
 * `WebHttp` marks those requests, since a server may stand at the app's own address.
 */
self.addEventListener('fetch', (event) => {
  if (event.request.cache === 'no-store') event.stopImmediatePropagation();
});

importScripts('./ngsw-worker.js');
