import { Injectable } from '@angular/core';
import { FileManagerService } from '../file-manager/file-manager.service';
import { RemoteActionDaoService } from '../remote-action/remote-action-dao.service';
import { DynFormDataDaoService } from './dyn-form-data-dao.service';

/** The photos that users take out of forms. */
@Injectable({ providedIn: 'root' })
export class FormFiles {
  constructor(
    private readonly formData: DynFormDataDaoService,
    private readonly outbox: RemoteActionDaoService,
    private readonly files: FileManagerService,
  ) {}

  /**
   * Gives whether the file is gone. It stays while an action that waits needs it, or another form: one that is reworked, or
   * begun with the values of the last one, has the same photos.
   */
  async deleteUnused(path: string): Promise<boolean> {
    if (await this.formData.isAnywhere(path)) return false;
    const waiting = await this.outbox.getRemoteActions();
    if (waiting.some(({ data }) => JSON.stringify(data ?? {}).includes(JSON.stringify(path).slice(1, -1))))
      return false;
    await this.files.deleteDataFile(path);
    return true;
  }
}
