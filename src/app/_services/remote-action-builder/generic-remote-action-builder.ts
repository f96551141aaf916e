import { type ComponentRef, signal, type ViewContainerRef } from '@angular/core';
import type { RemoteActionStepComponent } from '../../_components/remote-action-step/remote-action-step.component';
import { RemoteAction, type RemoteActionData } from '../../_model/remote-action';
import { isDict } from '../../_util/functions/values';
import type { DbTarget } from '../persistence/db-target';
import type { RemoteActionBuilderContext } from './remote-action-builder-context';
import type { RemoteActionBuilderServiceStep } from './remote-action-builder-service-step';
import type { RemoteActionBuilderUiStep } from './remote-action-builder-ui-step';
import { mergeDataValues, type RemoteActionDataValue } from '../../_model/remote-action-data-value';
import type { RemoteActionLabel } from './remote-action-label';
import { ActionKeyRemoteActionBuilderServiceStep } from './steps/action-key.service-step';
import { TimestampRemoteActionBuilderServiceStep } from './steps/timestamp.service-step';

export type InitialRemoteAction = Partial<RemoteAction> & { endpoint: string; data: RemoteActionData };

/**
 * Changes on the device what the request tells the server, and may still change the request. What it writes to the
 * database must go through the transaction that also queues the request.
 */
export type PostGenerate = (data: RemoteActionData, action: RemoteAction, within: DbTarget) => Promise<void>;

export interface RemoteActionBuilderParts {
  /** A translation key. */
  pageTitle?: string;
  uiSteps?: readonly RemoteActionBuilderUiStep[];
  serviceSteps?: readonly RemoteActionBuilderServiceStep[];
  postGenerateRemoteAction?: PostGenerate | undefined;
}

/**
 * Builds one request: from the wizard's screens, then from what the device knows. `RemoteActionSender` sends it.
 * A later value replaces an earlier one of the same key.
 */
export class GenericRemoteActionBuilder {
  readonly defaultPageTitle: string;
  /** Finished text in place of the default title. */
  readonly customTitle = signal<string | undefined>(undefined);
  readonly currentUIStep = signal<RemoteActionBuilderUiStep | undefined>(undefined);

  protected readonly remoteAction: RemoteAction;
  private readonly data: RemoteActionData;
  private readonly uiSteps: RemoteActionBuilderUiStep[];
  private readonly serviceSteps: readonly RemoteActionBuilderServiceStep[];
  private readonly postGenerateRemoteAction: PostGenerate | undefined;

  constructor(
    context: RemoteActionBuilderContext,
    init: InitialRemoteAction,
    { pageTitle = '', uiSteps = [], serviceSteps = [], postGenerateRemoteAction }: RemoteActionBuilderParts,
  ) {
    this.remoteAction = new RemoteAction(init);
    this.data = init.data;
    this.defaultPageTitle = pageTitle;
    this.uiSteps = [...uiSteps];
    this.serviceSteps = [
      ...serviceSteps,
      new ActionKeyRemoteActionBuilderServiceStep(context),
      new TimestampRemoteActionBuilderServiceStep(),
    ];
    this.postGenerateRemoteAction = postGenerateRemoteAction;
    this.showNextStep();
  }

  /** Takes what a screen gave and shows the next one. */
  next(dataValues: readonly RemoteActionDataValue[]): void {
    mergeDataValues(this.data, dataValues);
    this.showNextStep();
  }

  generateComponent(host: ViewContainerRef): Promise<ComponentRef<RemoteActionStepComponent>> | undefined {
    return this.currentUIStep()?.createScreen(host, this.data);
  }

  /** Once for each builder. Changes nothing on the device. */
  async generateRemoteAction(dataValues: readonly RemoteActionDataValue[] = []): Promise<RemoteAction> {
    mergeDataValues(this.data, dataValues);
    for (const step of this.serviceSteps) mergeDataValues(this.data, await step.getDataValues(this.data));
    this.remoteAction.lateData = () => this.findLateData();
    return this.remoteAction;
  }

  /** Makes the changes on the device that belong to the request, in the transaction that queues it. */
  async changeDevice(within: DbTarget): Promise<void> {
    for (const step of this.serviceSteps) mergeDataValues(this.data, (await step.useUp?.(within)) ?? []);
    await this.postGenerateRemoteAction?.(this.data, this.remoteAction, within);
  }

  /** What the user reads of the request, which its body does not contain. */
  updateRemoteActionFields(labels: readonly RemoteActionLabel[] = []): void {
    for (const label of labels)
      if (label.key === 'pageTitel') this.customTitle.set(label.value);
      else Object.assign(this.remoteAction, { [label.key]: label.value });
  }

  /** For the values of a form that the request carries. */
  updateRemoteActioFormDataFields(items: readonly RemoteActionDataValue[] = []): void {
    const options = this.data['options'];
    const rawData = isDict(options) ? options['rawData'] : undefined;
    const formData = isDict(rawData) ? rawData['formdata'] : undefined;
    if (isDict(formData)) mergeDataValues(formData, items);
  }

  /** What has been entered and added so far. */
  getRemoteActionData(): RemoteActionData {
    return this.data;
  }

  private async findLateData(): Promise<RemoteActionData> {
    const late: RemoteActionData = {};
    for (const step of this.serviceSteps) mergeDataValues(late, (await step.getLateDataValues?.()) ?? []);
    return late;
  }

  private showNextStep(): void {
    for (let step = this.uiSteps.shift(); step; step = this.uiSteps.shift()) {
      step.isLast = !this.uiSteps.length;
      if (step.isLast || step.isVisible(this.data)) return this.currentUIStep.set(step);
    }
  }
}
