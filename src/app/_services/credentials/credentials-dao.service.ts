/*
 * Storage contract for the last user; getCredentials gives undefined when none is known.
 */
import { Credentials } from './credentials.service';

export abstract class CredentialsDaoService {
  abstract saveCredentials(credentials: Credentials): Promise<void>;
  abstract getCredentials(): Promise<Credentials | undefined>;
  abstract reset(): Promise<void>;
  abstract clear(): Promise<void>;
}
