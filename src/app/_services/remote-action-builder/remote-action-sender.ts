import { Injectable } from '@angular/core';
import type { RemoteAction } from '../../_model/remote-action';
import { LoggingService } from '../logging/logging.service';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import type { DbTarget } from '../persistence/db-target';
import { RemoteActionService } from '../remote-action/remote-action.service';
import type { GenericRemoteActionBuilder } from './generic-remote-action-builder';
import type { RemoteActionDataValue } from '../../_model/remote-action-data-value';

const NAME = 'RemoteActionSender';

interface BuiltRequest {
  builder: GenericRemoteActionBuilder;
  action: RemoteAction;
}

/**
 * Sends what builders build. A queued request and what it changes on the device are stored together or not at all:
 * else an app that ends in between would tell the server of a start of work and offer it again.
 */
@Injectable({ providedIn: 'root' })
export class RemoteActionSender {
  constructor(
    private readonly persistence: DbPersistenceService,
    private readonly remoteActionService: RemoteActionService,
    private readonly logger: LoggingService,
  ) {}

  /** Gives the reply to a request that is sent at once. Rejects when the request is neither queued nor sent. */
  async send(
    builder: GenericRemoteActionBuilder,
    dataValues: readonly RemoteActionDataValue[] = [],
  ): Promise<unknown> {
    const action = await builder.generateRemoteAction(dataValues);
    if (action.cachable) return this.queue([{ builder, action }]);
    const reply = await this.remoteActionService.sendRemoteAction(action);
    try {
      await this.persistence.transaction((transaction) => builder.changeDevice(transaction));
    } catch (error) {
      // The server has it: to the user this is no failure, after which they would send it again.
      this.logger.error(NAME, '- the device could not follow', action.endpoint, error);
    }
    return reply;
  }

  /**
   * Several requests of one user action: all of them are queued, in this order, or none.
   * @param first what else belongs to the user action, done in the same transaction before the requests
   */
  async sendAll(
    builders: readonly GenericRemoteActionBuilder[],
    first?: (transaction: DbTarget) => Promise<void>,
  ): Promise<void> {
    const requests: BuiltRequest[] = [];
    for (const builder of builders) requests.push({ builder, action: await builder.generateRemoteAction() });
    await this.queue(requests, first);
  }

  private async queue(
    requests: readonly BuiltRequest[],
    first?: (transaction: DbTarget) => Promise<void>,
  ): Promise<void> {
    await this.persistence.transaction(async (transaction) => {
      await first?.(transaction);
      for (const { builder, action } of requests) {
        await builder.changeDevice(transaction);
        await this.remoteActionService.sendRemoteAction(action, transaction);
      }
    });
  }
}
