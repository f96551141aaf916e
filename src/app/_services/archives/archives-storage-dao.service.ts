/*
 * Keeps the list of archives under one key of the key-value storage, with Archive as the class of
 * its records.
 */
import { Injectable } from '@angular/core';
import { Archive } from '../../_model/archive';
import { KeyValueListDaoService } from '../data/key-value-dao.service';

@Injectable({ providedIn: 'root' })
export class ArchivesStorageDaoService extends KeyValueListDaoService<Archive> {
  protected readonly key = 'archives';
  protected readonly recordClass = Archive;
}
