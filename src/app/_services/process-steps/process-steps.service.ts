import { BehaviorSubject } from 'rxjs';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { ProcessStep } from '../../_model/process-step';

/** The steps of work that are recorded with amounts. */
export abstract class ProcessStepsService {
  abstract readonly processSteps$: BehaviorSubject<ProcessStep[]>;
  abstract getProcessStepById(id: KEZObjectId | undefined): ProcessStep | undefined;
}
