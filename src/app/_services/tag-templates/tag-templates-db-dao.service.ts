/*
 * Stores tag templates in their table. Having no references to spread over columns, it leaves the
 * column mapping to the base class.
 */
import { Injectable } from '@angular/core';
import { TagTemplate } from '../../_model/tag-template';
import { DbDaoService } from '../data/db-dao.service';
import { RecordTables } from '../data/record-tables';
import { TagTemplateDbTableDefinition } from './tag-template-db-table-definition';

@Injectable({ providedIn: 'root' })
export class TagTemplatesDbDaoService extends DbDaoService<TagTemplate> {
  readonly recordClass = TagTemplate;

  constructor(tables: RecordTables, table: TagTemplateDbTableDefinition) {
    super(tables, { table });
  }
}
