/*
 * Translates branches to table rows and back, while the inherited `DbDaoService` works with the
 * two tables. On the way out, references are spread over several columns and missing texts are
 * filled in. On the way back, only the members whose column form differs from that of the record
 * are converted: the references and the booleans.
 */
import { Injectable } from '@angular/core';
import { Branch } from '../../_model/branch';
import { DbDaoService } from '../data/db-dao.service';
import { Columns, referenceColumns, referenceFrom } from '../data/record-table';
import { RecordTables } from '../data/record-tables';
import { BranchDbTableDefinition, LocalBranchDbTableDefinition } from './branch-db-table-definitions';
import { BranchesDaoService } from './branches-dao.service';

@Injectable({ providedIn: 'root' })
export class BranchesDbDaoService extends DbDaoService<Branch> implements BranchesDaoService {
  readonly recordClass = Branch;

  constructor(
    tables: RecordTables,
    table: BranchDbTableDefinition,
    localTable: LocalBranchDbTableDefinition,
  ) {
    super(tables, { table, localTable, labelsOf: 'kez/Branch' });
  }

  override toColumns(branch: Branch) {
    // A reference fills the columns that begin with its prefix: a location with id 1 and label
    // Basel goes to `locationid` and `locationlabel`. Missing texts become empty ones, so these
    // columns cannot tell a missing email from an empty one; numbers and booleans are passed on as
    // they are.
    return {
      label: branch.label,
      oin: branch.oin || '',
      ...referenceColumns('defaultperson', branch.defaultperson),
      defaultpersonphone: branch.defaultpersonphone || '',
      defaultpersonprimaryphone: branch.defaultpersonprimaryphone || '',
      defaultpersonmobile: branch.defaultpersonmobile || '',
      defaultpersonemail: branch.defaultpersonemail || '',
      defaultpersonfax: branch.defaultpersonfax || '',
      ...referenceColumns('location', branch.location),
      customerid: branch.customerid,
      inetaddress: branch.inetaddress || '',
      validmatchingradius: branch.validmatchingradius,
      extid: branch.extid || '',
      validlongitude: branch.validlongitude,
      validlatitude: branch.validlatitude,
      email: branch.email || '',
      geodataisaddresspreciseormanual: branch.geodataisaddresspreciseormanual,
      geodataismanual: branch.geodataismanual,
      name: branch.name || '',
      shortname: branch.shortname || '',
      phone: branch.phone || '',
      fax: branch.fax || '',
    };
  }

  override fromColumns(columns: Columns) {
    // The database returns booleans as numbers, so only 1 counts as true. A column without a value
    // gives false, not undefined.
    return {
      defaultperson: referenceFrom(columns, 'defaultperson'),
      location: referenceFrom(columns, 'location'),
      geodataisaddresspreciseormanual: columns['geodataisaddresspreciseormanual'] === 1,
      geodataismanual: columns['geodataismanual'] === 1,
    };
  }
}
