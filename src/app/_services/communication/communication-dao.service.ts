/*
 * Contract for keeping one server configuration; loading may give undefined.
 */
import { ServerConfig } from './server-config';

export abstract class CommunicationDaoService {
  abstract saveServerConfig(config: ServerConfig): Promise<void>;
  abstract loadServerConfig(): Promise<ServerConfig | undefined>;
}
