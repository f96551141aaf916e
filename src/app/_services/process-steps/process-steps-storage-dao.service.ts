/*
 * Sets up the key-value list storage for process steps with its storage key and record class.
 */
import { Injectable } from '@angular/core';
import { ProcessStep } from '../../_model/process-step';
import { KeyValueListDaoService } from '../data/key-value-dao.service';

@Injectable({ providedIn: 'root' })
export class ProcessStepsStorageDaoService extends KeyValueListDaoService<ProcessStep> {
  protected readonly key = 'process-types';
  protected readonly recordClass = ProcessStep;
}
