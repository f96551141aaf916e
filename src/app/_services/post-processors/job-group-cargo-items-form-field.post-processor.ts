import { Injectable } from '@angular/core';
import { CargoItemsFormFieldPostProcessor } from './cargo-items-form-field.post-processor';
import { FORMPI_JOBGROUPCARGOITEMS } from './post-processor';
import type { Row } from './rows-post-processor';

/** The same for a list of jobs, each with its load carriers. */
@Injectable({ providedIn: 'root' })
export class JobGroupCargoItemsFormFieldPostProcessor extends CargoItemsFormFieldPostProcessor {
  override readonly name = FORMPI_JOBGROUPCARGOITEMS;

  protected override rowsOf(value: unknown): Row[] {
    return super.rowsOf(value).flatMap((job) => super.rowsOf(job['cargoitems']));
  }
}
