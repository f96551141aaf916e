import { Inject, Injectable } from '@angular/core';
import type { RequiredUserAction, RequiredUserActionLevel } from '../../_model/required-user-action';
import { LoggingService } from '../logging/logging.service';
import { RequiredUserActionsService } from '../required-user-actions/required-user-actions.service';
import { RequiredUserActionValidator } from './required-user-action-validator';

/** Holds back a step of the day until the user has done what the server asks for. */
@Injectable({ providedIn: 'root' })
export class RequiredUserActionValidatorService {
  constructor(
    private readonly logger: LoggingService,
    private readonly requiredUserActions: RequiredUserActionsService,
    @Inject(RequiredUserActionValidator) private readonly validators: readonly RequiredUserActionValidator[],
  ) {}

  /** Whether the step may go on. The user has then seen everything that is missing, and answered. */
  async triggerLevel(level: RequiredUserActionLevel): Promise<boolean> {
    this.logger.log('RequiredUserActionValidatorService', 'triggerLevel called', level);
    let mayGoOn = true;
    for (const action of this.requiredUserActions.requiredUserActions$.value)
      if (action.level === level && !(await this.isSettled(action))) mayGoOn = false;
    return mayGoOn;
  }

  private async isSettled({ type, params, restriction }: RequiredUserAction): Promise<boolean> {
    const validator = this.validators.find((candidate) => candidate.type === type);
    if (!validator || (await validator.isFullfilled(params))) return true;
    if (restriction !== 'hard') return validator.showSoftWarning(params);
    await validator.showHardWarning(params);
    return false;
  }
}
