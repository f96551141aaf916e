import type { RemoteActionBuilderContext } from '../remote-action-builder-context';
import type { RemoteActionBuilderServiceStep } from '../remote-action-builder-service-step';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';

/** By its key the server recognises an action that arrives a second time. */
export class ActionKeyRemoteActionBuilderServiceStep implements RemoteActionBuilderServiceStep {
  constructor(private readonly context: RemoteActionBuilderContext) {}

  async getDataValues(): Promise<RemoteActionDataValue[]> {
    const { appService, credentialsService, clock, logger } = this.context;
    try {
      const username = credentialsService.credentials$.value?.username;
      if (username === undefined) throw new Error('Nobody is signed in');
      const tokenId = (await appService.getTokenId()) ?? '';
      return [{ key: 'actionkey', value: `${username}${tokenId}${await clock.next()}` }];
    } catch (error) {
      logger.error('ActionKeyRemoteActionBuilderServiceStep', '- Cannot generate ActionKey', error);
      return [];
    }
  }
}
