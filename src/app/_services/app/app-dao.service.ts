/**
 * Contract for keeping the token id and the build version between starts; both load as undefined
 * when absent.
 */
export abstract class AppDaoService {
  abstract loadTokenId(): Promise<string | undefined>;
  abstract saveTokenId(tokenId: string): Promise<void>;
  abstract loadBuildVersion(): Promise<string | undefined>;
  abstract saveBuildVersion(buildVersion: string): Promise<void>;
  abstract reset(): Promise<void>;
  /** Keeps the build version. */
  abstract clear(): Promise<void>;
}
