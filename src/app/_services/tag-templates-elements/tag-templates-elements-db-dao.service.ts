/*
 * Maps tag template elements to rows of their table and back. `toColumns` spreads each reference
 * over columns, and `fromColumns` rebuilds it from them.
 */
import { Injectable } from '@angular/core';
import { TagTemplateElement } from '../../_model/tag-template-element';
import { DbDaoService } from '../data/db-dao.service';
import { Columns, referenceColumns, referenceFrom } from '../data/record-table';
import { RecordTables } from '../data/record-tables';
import { TagTemplatesElementDbTableDefinition } from './tag-templates-element-db-table-definition';

@Injectable({ providedIn: 'root' })
export class TagTemplatesElementsDbDaoService extends DbDaoService<TagTemplateElement> {
  readonly recordClass = TagTemplateElement;

  constructor(tables: RecordTables, table: TagTemplatesElementDbTableDefinition) {
    super(tables, { table });
  }

  override toColumns(element: TagTemplateElement) {
    // The prefixes `parent` and `tagtemplate` must be the same here, in `fromColumns` and in the
    // column names of the table definition.
    return {
      label: element.label,
      ...referenceColumns('parent', element.parent),
      ...referenceColumns('tagtemplate', element.tagtemplate),
    };
  }

  override fromColumns(columns: Columns) {
    return {
      parent: referenceFrom(columns, 'parent'),
      tagtemplate: referenceFrom(columns, 'tagtemplate'),
    };
  }
}
