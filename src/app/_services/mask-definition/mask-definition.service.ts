import { BehaviorSubject } from 'rxjs';
import type { MaskDefinition } from '../../_model/mask-definition';

/** Which fields the views of an object show. */
export abstract class MaskDefinitionService {
  /** Absent until they are read, and after a change of user. */
  abstract readonly maskDefinitions$: BehaviorSubject<MaskDefinition | undefined>;
}
