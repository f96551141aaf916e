/*
 * Maps form definitions to rows of their table and back. On the way out the translations become
 * JSON text, and a form without translations passes its empty value on unchanged. On the way in
 * only the boolean is converted here.
 */
import { Injectable } from '@angular/core';
import { DynForm } from '../../_model/dyn-form';
import { DbDaoService } from '../data/db-dao.service';
import type { Columns } from '../data/record-table';
import { RecordTables } from '../data/record-tables';
import { DynFormDbTableDefinition } from './dyn-form-db-table-definitions';

@Injectable({ providedIn: 'root' })
export class DynFormsDbDaoService extends DbDaoService<DynForm> {
  readonly recordClass = DynForm;

  constructor(tables: RecordTables, table: DynFormDbTableDefinition) {
    super(tables, { table });
  }

  override toColumns(form: DynForm): Columns {
    return {
      label: form.label,
      name: form.name,
      showatfinishdialog: form.showatfinishdialog,
      expiration: form.expiration,
      extid: form.extid,
      formdata: form.formdata,
      formtranslations: form.formTranslations && JSON.stringify(form.formTranslations),
    };
  }

  /**
   * SQLite stores booleans as 1 or 0, so the comparison restores a real boolean; null becomes
   * false.
   */
  override fromColumns(columns: Columns) {
    return { showatfinishdialog: columns['showatfinishdialog'] === 1 };
  }
}
