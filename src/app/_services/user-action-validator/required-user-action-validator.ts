import type { RequiredUserActionParams } from '../../_model/required-user-action';

/** Checks the required user actions of one type; also the token of the ordered list of all validators. */
export abstract class RequiredUserActionValidator {
  abstract readonly type: string;
  abstract isFullfilled(params: RequiredUserActionParams): Promise<boolean>;
  /** Gives whether the user goes on nevertheless. */
  abstract showSoftWarning(params: RequiredUserActionParams): Promise<boolean>;
  /** Ends when the user has closed it. */
  abstract showHardWarning(params: RequiredUserActionParams): Promise<void>;
}
