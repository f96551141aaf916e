import { BehaviorSubject } from 'rxjs';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { Worktype } from '../../_model/worktype';

/** The kinds of working time that can be booked. */
export abstract class WorktypesService {
  abstract readonly worktypes$: BehaviorSubject<Worktype[]>;
  abstract getWorktypeById(id: KEZObjectId | undefined): Worktype | undefined;
  abstract getDefaultWorktype(): Worktype | undefined;
  /** The one for work at a customer. */
  abstract getDefaultCustomerWorktype(): Worktype | undefined;
}
