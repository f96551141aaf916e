import type { RemoteActionBuilderContext } from '../remote-action-builder-context';
import { ServiceRemoteActionBuilder } from '../service-remote-action-builder';

/** Asks for the contents of an attached file. The downloader sends the request. */
export class ExtFileRemoteActionBuilder extends ServiceRemoteActionBuilder {
  constructor(context: RemoteActionBuilderContext, extFileId: number | undefined) {
    super(context, {
      endpoint: `downloadextfile/${extFileId}`,
      data: { extFileId },
      cachable: false,
      fifo: false,
    });
  }
}
