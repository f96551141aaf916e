import { BehaviorSubject } from 'rxjs';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { ServerRecordOf } from '../../_model/kez-record';
import type { Reason } from '../../_model/reason';
import type { DbTarget } from '../persistence/db-target';

/** The reasons that the user picks when something departs from the plan. They come with the download of the jobs. */
export abstract class ReasonsService {
  abstract readonly reasons$: BehaviorSubject<Reason[]>;
  abstract getReasonById(id: KEZObjectId | undefined): Reason | undefined;
  /** All reasons when no type is given. */
  abstract getReasonByType(type: string | undefined): Reason[];
  abstract getReasonByCode(code: string | undefined): Reason | undefined;
  abstract updateReasons(reasonsDto: ServerRecordOf<Reason>[], within?: DbTarget): Promise<void>;
  abstract clear(within?: DbTarget): Promise<void>;
  abstract presync(): Promise<void>;
  abstract postsync(): Promise<void>;
}
