import type { RemoteAction } from '../../_model/remote-action';

/** The log of the actions that the server accepted today. */
export abstract class TransmittedRemoteActionDaoService {
  /** Moves a waiting action here: it leaves the outbox in the same step. */
  abstract addRemoteAction(action: RemoteAction): Promise<void>;
  /** In the order in which they were sent; those behind the row `afterId`. */
  abstract getRemoteActions(afterId?: number): Promise<RemoteAction[]>;
  /** Deletes, once a day, what was sent on earlier days. Never fails. */
  abstract purgeRemoteActions(): Promise<void>;
  abstract reset(): Promise<void>;
  abstract clear(): Promise<void>;
}
