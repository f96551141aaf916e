/*
 * Finds a customer's language through the branch an object belongs to. The type of the object
 * decides where the branch id is read, and the branch is then looked up among those on the device.
 * Where the branch or its language is missing, the user's current language is the answer.
 */
import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { toText } from '../../_util/functions/values';
import { BranchesService } from '../branches/branches.service';
import { LoggingService } from '../logging/logging.service';
import { currentLanguage } from '../texts/texts';
import { LanguageResolver } from './language-resolver';

/** How an object of each type names its branch. */
const BRANCH_ID: Readonly<Record<string, (object: KEZObject) => KEZObjectId | undefined>> = {
  'kez/ServiceJob': (job) => referenceIn(job, 'branch'),
  'kez/DeficiencyTicket': (ticket) => referenceIn(ticket, 'owner'),
  // A tour stop answers with its first branch.
  'kez/TourStop': (stop) => ({
    kezId: stop.getDynFormRemoteActionId(),
    objRef: stop.getDynFormRemoteActionRef(),
  }),
};

/** Companies keep the language of a customer in the free field "custom1" of the branch. */
@Injectable({ providedIn: 'root' })
export class BranchCustom1Resolver extends LanguageResolver {
  readonly name = 'branch-custom1';

  constructor(
    private readonly logger: LoggingService,
    private readonly translate: TranslateService,
    private readonly branches: BranchesService,
  ) {
    super();
  }

  async resolveLanguage(object: KEZObject): Promise<string> {
    // "FR" becomes "fr"; an empty value falls through to the current language.
    const language = toText(this.getBranchOfObject(object)?.getValueFromDatabag('custom1'));
    return language.toLowerCase() || currentLanguage(this.translate);
  }

  private getBranchOfObject(object: KEZObject): KEZObject | undefined {
    const { objRef, kezId } = object.id;
    if (objRef === 'kez/Branch') return object;
    // A type without an entry in BRANCH_ID gives undefined and so ends without a branch.
    const branchId = BRANCH_ID[objRef]?.(object);
    this.logger.log('BranchCustom1Resolver', '- branch of', objRef, kezId, 'is', branchId?.kezId);
    // The type is checked because a ticket can have an owner of another kind: a job with id 1 must
    // not be taken for branch 1.
    return branchId?.objRef === 'kez/Branch' ? this.branches.getBranchById(branchId) : undefined;
  }
}

function referenceIn(object: KEZObject, property: string): KEZObjectId | undefined {
  // Read by name, as KEZObject itself does not declare these properties; anything but a KEZObject
  // counts as no reference.
  const value: unknown = Reflect.get(object, property);
  return value instanceof KEZObject ? value.id : undefined;
}
