import { RemoteAction, type RemoteActionData } from '../../_model/remote-action';
import type { RemoteActionBuilderContext } from './remote-action-builder-context';
import type { RemoteActionBuilderServiceStep } from './remote-action-builder-service-step';
import { mergeDataValues, type RemoteActionDataValue } from './remote-action-data-value';
import { ActionKeyRemoteActionBuilderServiceStep } from './steps/action-key.service-step';
import { TimestampRemoteActionBuilderServiceStep } from './steps/timestamp.service-step';

/** Builds one request without asking the user anything. The caller sends it. */
export class ServiceRemoteActionBuilder {
  private readonly remoteAction: RemoteAction;
  private readonly data: RemoteActionData;
  private readonly serviceSteps: readonly RemoteActionBuilderServiceStep[];

  constructor(
    context: RemoteActionBuilderContext,
    init: Partial<RemoteAction> & { endpoint: string; data: RemoteActionData },
    serviceSteps: readonly RemoteActionBuilderServiceStep[] = [],
    /** Changes on the device what the request tells the server. */
    private readonly postGenerateRemoteAction: () => Promise<void> = async () => {},
  ) {
    this.remoteAction = new RemoteAction(init);
    this.data = init.data;
    this.serviceSteps = [
      ...serviceSteps,
      new ActionKeyRemoteActionBuilderServiceStep(context),
      new TimestampRemoteActionBuilderServiceStep(),
    ];
  }

  async generateRemoteAction(dataValues: readonly RemoteActionDataValue[] = []): Promise<RemoteAction> {
    mergeDataValues(this.data, dataValues);
    for (const step of this.serviceSteps) mergeDataValues(this.data, await step.getDataValues());
    await this.postGenerateRemoteAction();
    return this.remoteAction;
  }
}
