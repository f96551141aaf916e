/** As the back end sent it; more members may follow. */
export interface IdentityServer {
  /** Address of the OpenID Connect issuer. */
  issuer: string;
}

/** Outlives every reset, so that a device which once reached its back end can sign in offline. */
export abstract class IdentityServerDaoService {
  abstract saveIdentitiyServer(identityServer: IdentityServer): Promise<void>;
  abstract getIdentitiyServer(): Promise<IdentityServer | undefined>;
  abstract reset(): Promise<void>;
  abstract clear(): Promise<void>;
}
