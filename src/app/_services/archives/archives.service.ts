import { BehaviorSubject } from 'rxjs';
import type { Archive } from '../../_model/archive';

/** The photo archives under which photo documentation is filed. */
export abstract class ArchivesService {
  abstract readonly archives$: BehaviorSubject<Archive[]>;
}
