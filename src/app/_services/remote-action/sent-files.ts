import { Injectable } from '@angular/core';
import { NOXUtils } from '../../_util/nox-utils';
import { DynFormDataDaoService } from '../dyn-forms/dyn-form-data-dao.service';
import { FileManagerService } from '../file-manager/file-manager.service';
import { LoggingService } from '../logging/logging.service';
import { PreferencesService } from '../preferences/preferences.service';
import { RemoteActionDaoService } from './remote-action-dao.service';

const NAME = 'SentFiles';

/** Deletes the device files whose contents the server has received, once no waiting action can need them. */
@Injectable({ providedIn: 'root' })
export class SentFiles {
  /** How the files of each folder are deleted. Others stay: a signature may be used again. */
  private readonly folders: Readonly<Record<string, (path: string) => Promise<void>>>;

  constructor(
    private readonly logger: LoggingService,
    private readonly preferences: PreferencesService,
    files: FileManagerService,
    private readonly outbox: RemoteActionDaoService,
    private readonly formData: DynFormDataDaoService,
  ) {
    this.folders = {
      formscreenshots: (path) => files.deleteFile(path),
      datafiles: (path) => files.deleteDataFile(path),
    };
  }

  /** Never fails. */
  async addToDeleteFiles(paths: readonly string[], delayed: boolean): Promise<void> {
    if (!paths.length) return;
    try {
      if (delayed) await this.preferences.addDelayedFilesToDelete(paths);
      else await this.preferences.addFilesToDelete(paths);
    } catch (error) {
      const hint = 'does not influence performance - surpress warning';
      this.logger.warn(NAME, '- could not delete files from request', paths, hint, error);
    }
  }

  /** Never fails. */
  async cleanUp(holdBackDays: number): Promise<void> {
    try {
      if (await this.outbox.isEmpty()) await this.deleteAll(holdBackDays);
    } catch (error) {
      this.logger.warn(NAME, '- could not clean up the files of sent actions', error);
    }
  }

  private async deleteAll(holdBackDays: number): Promise<void> {
    const dueBefore = Date.now() - NOXUtils.daysToMilliseconds(holdBackDays);
    // Handed over only once, so they must be written down again before anything can interrupt.
    await this.preferences.addFilesToDelete(await this.preferences.getDelayedFilesToDelete(dueBefore));
    const finished: string[] = [];
    for (const path of new Set(await this.preferences.getFilesToDelete())) {
      // An action queued meanwhile may name the file.
      if (!(await this.outbox.isEmpty())) break;
      // One that was begun with the values of the last form has its photos, too.
      if (await this.formData.isOpenWith(path)) continue;
      await this.delete(path);
      finished.push(path);
    }
    if (finished.length) await this.preferences.removeFilesToDelete(finished);
  }

  private async delete(path: string): Promise<void> {
    const [folder = ''] = path.split('/');
    if (!Object.hasOwn(this.folders, folder)) return;
    try {
      await this.folders[folder]?.(path);
    } catch (error) {
      this.logger.warn(NAME, 'Could not delete file', path, 'skip as it is only a cleanup call', error);
    }
  }
}
