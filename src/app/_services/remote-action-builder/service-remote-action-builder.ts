import {
  GenericRemoteActionBuilder,
  type InitialRemoteAction,
  type PostGenerate,
} from './generic-remote-action-builder';
import type { RemoteActionBuilderContext } from './remote-action-builder-context';
import type { RemoteActionBuilderServiceStep } from './remote-action-builder-service-step';

/** Builds one request without asking the user anything. */
export class ServiceRemoteActionBuilder extends GenericRemoteActionBuilder {
  constructor(
    context: RemoteActionBuilderContext,
    init: InitialRemoteAction,
    serviceSteps: readonly RemoteActionBuilderServiceStep[] = [],
    postGenerateRemoteAction?: PostGenerate,
  ) {
    super(context, init, { serviceSteps, postGenerateRemoteAction });
  }
}
