import type { KEZAction } from '../../../_model/kez-action';

/** Runs an action as if the user had started it anew, so that it meets all conditions again. */
export type RunAction = (action: KEZAction) => Promise<void>;

/** What must hold before an action runs, because the action says so. */
export interface Precondition {
  /** When it does not hold, shows the user what to do about it, does not wait for the answer, and gives false. */
  isMet(action: KEZAction, run: RunAction): Promise<boolean>;
}
