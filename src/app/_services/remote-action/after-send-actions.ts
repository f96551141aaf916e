import { Injectable } from '@angular/core';
import { isDict } from '../../_util/functions/values';
import type { KEZAction } from '../action-interpreter/kez-action';
import { LoggingService } from '../logging/logging.service';

/** Starts what a remote action asks for once the server has accepted it. */
@Injectable({ providedIn: 'root' })
export class AfterSendActions {
  /** Starts an action and returns at once; installed by the action interpreter. */
  execute?: (action: KEZAction) => Promise<void>;

  constructor(private readonly logger: LoggingService) {}

  /** Hands them the members of a reply that reports success. */
  async run(actions: readonly KEZAction[], reply: unknown): Promise<void> {
    const results = isDict(reply) && reply['procstate'] === 'OK' ? reply : {};
    for (const action of actions) {
      if (this.execute) await this.execute({ ...action, params: { ...action.params, ...results } });
      else this.logger.error('AfterSendActions', '- no function to execute actions, lost:', action.target);
    }
  }
}
