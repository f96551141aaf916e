/*
 * Gives the storage of process steps its own injection token.
 */
import type { ProcessStep } from '../../_model/process-step';
import { DataDaoService } from '../data/data-dao.service';

export abstract class ProcessStepsDaoService extends DataDaoService<ProcessStep[]> {}
