import type { KEZAction } from '../../_model/kez-action';

/** The one place that turns an action record into behaviour. */
export abstract class ActionInterpreterService {
  /**
   * Rejects with the failure of what it ran, and for an unknown type.
   * @param label the finished title of the menu entry that started the action
   */
  abstract executeAction(action: KEZAction, label?: string): Promise<void>;
}
