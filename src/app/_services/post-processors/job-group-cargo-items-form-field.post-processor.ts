import { Injectable } from '@angular/core';
import { isDict } from '../../_util/functions/values';
import { CargoItemsFormFieldPostProcessor } from './cargo-items-form-field.post-processor';
import { FORMPI_JOBGROUPCARGOITEMS } from './post-processor';

/** The same for a list of jobs, each with its load carriers. */
@Injectable({ providedIn: 'root' })
export class JobGroupCargoItemsFormFieldPostProcessor extends CargoItemsFormFieldPostProcessor {
  override readonly name = FORMPI_JOBGROUPCARGOITEMS;

  protected override rowsIn(value: unknown): unknown[] {
    return super.rowsIn(value).flatMap((job) => (isDict(job) ? super.rowsIn(job['cargoitems']) : []));
  }
}
