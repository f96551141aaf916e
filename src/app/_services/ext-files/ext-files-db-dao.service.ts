import { Injectable } from '@angular/core';
import { ExtFile, ExtFileDownload, ExtFileDownloadStatus } from '../../_model/ext-file';
import { DbDaoService } from '../data/db-dao.service';
import { Columns, referenceColumns, referenceFrom } from '../data/record-table';
import { RecordTables } from '../data/record-tables';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import type { DbTarget } from '../persistence/db-target';
import { ExtFileDbTableDefinition } from './ext-file-db-table-definition';
import { ExtFilesDaoService } from './ext-files-dao.service';

const DEVICE_COLUMNS = ['downloadStatus', 'downloadKey'];

@Injectable({ providedIn: 'root' })
export class ExtFilesDbDaoService extends DbDaoService<ExtFile> implements ExtFilesDaoService {
  readonly recordClass = ExtFile;

  constructor(
    tables: RecordTables,
    private readonly table: ExtFileDbTableDefinition,
    private readonly persistence: DbPersistenceService,
  ) {
    super(tables, { table, labelsOf: 'kez/ExtFile' });
  }

  override save(extFiles: ExtFile[], within?: DbTarget): Promise<void> {
    return this.serverTable.saveAround(DEVICE_COLUMNS, extFiles, within);
  }

  async updateDownloads(downloads: ReadonlyMap<number, ExtFileDownload>): Promise<void> {
    const statement = `UPDATE ${this.table.tableName} SET downloadStatus=?, downloadKey=? WHERE id=?`;
    const updates = Array.from(downloads, ([id, { downloadStatus, downloadKey }]) => ({
      statement,
      parameters: [downloadStatus, downloadKey, id],
    }));
    await this.persistence.executeBatch(await this.persistence.getKezDb(), updates);
  }

  override async reset(): Promise<void> {
    await this.persistence.executeQuery(await this.persistence.getKezDb(), {
      statement: `UPDATE ${this.table.tableName} SET downloadStatus=?, downloadKey=NULL`,
      parameters: [ExtFileDownloadStatus.NOT_DOWNLOADED],
    });
  }

  override toColumns(file: ExtFile) {
    return {
      fid: file.fid,
      fileextension: file.fileextension,
      synctype: file.synctype,
      fileidentifier: file.fileidentifier,
      filecontent: file.filecontent,
      extfiletype: file.extfiletypesyscode,
      filesize: file.filesize,
      ownerid: file.ownerid,
      objref: file.objref,
      version: file.version,
      extfileid: file.extfileid,
      extfiletypeshortname: file.extfiletypeshortname,
      downloadStatus: file.downloadStatus,
      downloadKey: file.downloadKey,
      enableplanmarker: file.enableplanmarker,
      ...referenceColumns('ac', file.activityConfirmation),
      acukey: file.acukey,
    };
  }

  override fromColumns(columns: Columns) {
    return {
      dispname: columns['fileidentifier'],
      extfiletypesyscode: columns['extfiletype'],
      activityconfirmation: referenceFrom(columns, 'ac'),
    };
  }
}
