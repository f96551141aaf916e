/*
 * Declares the SQLite tables behind the forms: dynForms holds the form definitions, dynFormData
 * what was entered into them. Each class pairs the structure of its table with numbered statements
 * that change it. Columns such as formtranslations or stopid stand in those numbered statements
 * and not in the structure.
 */
import { Injectable } from '@angular/core';
import { DbTableDefinition } from '../persistence/db-table-definition';

@Injectable({ providedIn: 'root' })
export class DynFormDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'dynForms';
  readonly tableStructure = `(
  id BIGINT(20) PRIMARY KEY null,
  label TEXT NOT NULL,
  databag LONGTEXT,
  name VARCHAR(45),
  showatfinishdialog BOOLEAN,
  expiration VARCHAR(10),
  extid VARCHAR(45),
  formdata TEXT
);`;
  override readonly updateStatements = new Map([
    [21, ['ALTER TABLE dynForms ADD COLUMN formtranslations TEXT;']],
  ]);
}

/** What was entered into the forms. */
@Injectable({ providedIn: 'root' })
export class DynFormDataDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'dynFormData';
  readonly tableStructure = `(
  id INTEGER PRIMARY KEY,
  formId BIGINT(20) NOT NULL,
  objRef VARCHAR(45),
  objId TEXT,
  isformfinished INTEGER,
  finishRawTstamp LONG,
  formdata TEXT,
  entityCreatedTstamp LONG,
  referenceTs LONG,
  manuallysavedatleastonce BOOLEAN DEFAULT false
);`;
  /**
   * The order inside an entry matters: 25 adds stopid before it fills and indexes that column. Its
   * UPDATE compares objId as text with the sjidlist in a stop's databag. A databag that is not
   * valid JSON yields NULL and matches nothing, where json_extract alone would fail the statement.
   * Rows without a matching stop keep a null stopid. SQLite can use the partial index of 22 just
   * for queries that ask for isformfinished = 0.
   */
  override readonly updateStatements = new Map([
    [6, ['ALTER TABLE dynFormData ADD COLUMN extFileId TEXT;']],
    [
      16,
      [
        'ALTER TABLE dynFormData ADD COLUMN acukey VARCHAR(255);',
        'ALTER TABLE dynFormData ADD COLUMN acid BIGINT(20);',
      ],
    ],
    [20, ['ALTER TABLE dynFormData ADD COLUMN origformdata TEXT;']],
    // What was submitted stays for good, and every save looks for what was not.
    [
      22,
      [
        'CREATE INDEX IF NOT EXISTS dynFormDataByObject ON dynFormData (formId, objRef, objId);',
        'CREATE INDEX IF NOT EXISTS dynFormDataUnfinished ON dynFormData (formId, objRef, objId) WHERE isformfinished = 0;',
      ],
    ],
    [23, ['ALTER TABLE dynFormData ADD COLUMN takenover TEXT;']],
    [24, ['ALTER TABLE dynFormData ADD COLUMN haschanges BOOLEAN;']],
    [
      25,
      [
        'ALTER TABLE dynFormData ADD COLUMN stopid BIGINT(20);',
        'ALTER TABLE dynFormData ADD COLUMN jobids TEXT;',
        `UPDATE dynFormData SET stopid = (
           SELECT id FROM tourstops
           WHERE CASE WHEN json_valid(databag) THEN CAST(json_extract(databag, '$.sjidlist') AS TEXT) END = objId
         ) WHERE objRef = 'kez/TourStop' AND stopid IS NULL;`,
        'CREATE INDEX IF NOT EXISTS dynFormDataByStop ON dynFormData (stopid, formId);',
        'CREATE INDEX IF NOT EXISTS dynFormDataByFinish ON dynFormData (formId, finishRawTstamp);',
      ],
    ],
  ]);
}
