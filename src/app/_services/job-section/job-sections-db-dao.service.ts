/*
 * Maps job sections to rows of their table and back. The label and the reference to the job go
 * into columns of their own, and reading rebuilds the reference from them.
 */
import { Injectable } from '@angular/core';
import { JobSection } from '../../_model/job-section';
import { DbDaoService } from '../data/db-dao.service';
import { Columns, referenceColumns, referenceFrom } from '../data/record-table';
import { RecordTables } from '../data/record-tables';
import { JobSectionDbTableDefinition } from './job-section-db-table-definition';

@Injectable({ providedIn: 'root' })
export class JobSectionsDbDaoService extends DbDaoService<JobSection> {
  readonly recordClass = JobSection;

  constructor(tables: RecordTables, table: JobSectionDbTableDefinition) {
    super(tables, { table });
  }

  /**
   * Writing and reading must use the same prefix, 'sjob', with which the table's columns sjobid
   * and sjoblabel begin.
   */
  override toColumns(section: JobSection) {
    return { label: section.label, ...referenceColumns('sjob', section.servicejob) };
  }

  override fromColumns(columns: Columns) {
    return { servicejob: referenceFrom(columns, 'sjob') };
  }
}
