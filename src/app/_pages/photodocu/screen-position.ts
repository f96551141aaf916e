import type { RemoteActionBuilderServiceStep } from '../../_services/remote-action-builder/remote-action-builder-service-step';
import type { RemoteActionDataValue } from '../../_model/remote-action-data-value';

/**
 * The position that a screen looks for once, for all of its requests. None waits for it: those that are queued before
 * it is found get it in the outbox.
 */
export class ScreenPosition {
  private found: RemoteActionDataValue[] | undefined;
  private readonly search: Promise<RemoteActionDataValue[]>;

  /** @param search a failure is up to the caller; the requests then go without a position */
  constructor(search: Promise<RemoteActionDataValue[]>) {
    this.search = search.catch(() => []).then((values) => (this.found = values));
  }

  /** For one request. */
  createStep(): RemoteActionBuilderServiceStep {
    const { found } = this;
    return {
      getDataValues: async () => found ?? [],
      getLateDataValues: async () => (found ? [] : this.search),
    };
  }
}
