import { BehaviorSubject } from 'rxjs';
import type { MaskDefinition } from '../../_model/mask-definition';

/** Which fields the views of an object show. */
export abstract class MaskDefinitionService {
  /** Absent while it is being replaced. */
  abstract readonly maskDefinitions$: BehaviorSubject<MaskDefinition | undefined>;
}
