import { BehaviorSubject } from 'rxjs';
import type { RemoteAction } from '../../_model/remote-action';
import { APILevel } from './api-level';
import { ServerConfig } from './server-config';
import { ServerRequest } from './server-request';

/** Builds, authenticates and sends the requests to the back end. */
export abstract class CommunicationService {
  abstract readonly serverConfig$: BehaviorSubject<ServerConfig | undefined>;
  /** Ends when the stored configuration has been read. Until then an absent one does not mean that there is none. */
  abstract readonly serverConfigLoaded: Promise<void>;
  /** Milliseconds; for requests sent with time-out. */
  abstract timeout: number;
  /** Limits in pixels to which embedded pictures are scaled. */
  abstract maxWidth: number | undefined;
  abstract maxHeight: number | undefined;

  abstract useServerConfig(config: ServerConfig): Promise<void>;
  /** Base address of the REST interface. Fails while no server is configured. */
  abstract getServerURI(): string;
  abstract getServerRequest(remoteAction: RemoteAction): Promise<ServerRequest>;
  /** Gives the reply's body; throws an `HttpFailure` for a status outside 200 to 299. */
  abstract sendRequest(
    url: string,
    headers: Record<string, string>,
    body: Record<string, unknown>,
    httpMethod: string,
    useTimeout?: boolean,
  ): Promise<unknown>;
  /** Makes the back end send the user a token code by SMS. */
  abstract requestTokenId(): Promise<void>;
  /** Never fails: a back end that does not answer counts as `UNKNOWN`. */
  abstract checkBackendApi(): Promise<APILevel>;
  abstract loadRemoteIdentityServer(config: ServerConfig): Promise<void>;
}
