/*
 * Unless the action is silent, a question is shown first and the export starts from its confirm
 * button. The export puts up a loading indicator, reads the log chunk by chunk from the logging
 * service and sends each chunk as one remote action before it reads the next. The number of parts
 * is fixed from the entry count before the first read, so every part carries the same total. A
 * success message follows if the app is still active.
 */
import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { RemoteAction } from '../../../_model/remote-action';
import { AppState } from '../../../_platform/app-state/app-state';
import { AlertService } from '../../alert/alert.service';
import { AppParameterService } from '../../app-parameter/app-parameter.service';
import { LoadingService } from '../../loading/loading.service';
import { LoggingService } from '../../logging/logging.service';
import { RemoteActionService } from '../../remote-action/remote-action.service';
import { loadedText } from '../../texts/texts';
import { ActionHandler, ActionParams, isSilent } from '../action-handler';

const NAME = 'ExportLogActionHandler';
const DEFAULT_CHUNK_SIZE = 10_000;

/** Sends the log to the back end, in parts, so that it is never in memory as a whole. */
@Injectable({ providedIn: 'root' })
export class ExportLogActionHandler implements ActionHandler {
  constructor(
    private readonly logger: LoggingService,
    private readonly remoteActionService: RemoteActionService,
    private readonly appParameterService: AppParameterService,
    private readonly alertService: AlertService,
    private readonly loadingService: LoadingService,
    private readonly appState: AppState,
    private readonly translate: TranslateService,
  ) {}

  /** Ends when the log is sent, or when the question before it is shown. */
  async executeAction(params: ActionParams): Promise<void> {
    this.logger.log(NAME, '- Exporting logs requested');
    // A silent call hands back the export's own promise, so its caller waits for the sending and
    // gets a failure as a rejection.
    if (isSilent(params)) return this.export();
    await this.alertService.show({
      title: await this.text('CONFIRMATION.TITLE'),
      message: await this.text('CONFIRMATION.MESSAGE'),
      confirm: await this.text('CONFIRMATION.TRANSMIT'),
      // A failure has no caller any more: the global error handler shows it.
      onConfirm: () => void this.export(),
    });
  }

  private async export(): Promise<void> {
    try {
      await this.loadingService.dismissLoading();
      await this.loadingService.showLoading(await this.text('LOADING.MESSAGE'));
      await this.sendParts();
      this.logger.log(NAME, '- logs exported');
    } catch (error) {
      this.logger.error(NAME, '- Error exporting logs', error);
      throw error;
    } finally {
      // Runs after success and after a failure alike, so the rethrown error does not leave the
      // indicator on the screen.
      await this.loadingService.dismissLoading();
    }
    if (!this.appState.isActive) return;
    await this.alertService.show({
      title: await this.text('ALERT.SUCCESS.HEADER'),
      message: await this.text('ALERT.SUCCESS.MESSAGE'),
    });
  }

  private async sendParts(): Promise<void> {
    const chunkSize = this.chunkSize();
    const { amount, firstId } = readable(await this.logger.exportLogsInfo());
    // Rounded up so that the rest gets a part of its own: 25,000 entries in chunks of 10,000 make
    // 3 parts.
    const totalparts = Math.ceil(amount / chunkSize);
    // The ids have gaps.
    let nextId = firstId ?? 0;
    for (let part = 1; part <= totalparts; part++) {
      const logs = readable(await this.logger.exportLogChunk(nextId, chunkSize));
      // Reading goes on after the last id seen, not after a fixed step: a chunk that ends with id
      // 10,250 is followed by one from 10,251. An empty chunk moves the start by one id only.
      nextId = (logs.at(-1)?.id ?? nextId) + 1;
      await this.remoteActionService.sendRemoteAction(
        new RemoteAction({
          endpoint: 'exportlog',
          data: { part, totalparts, logs },
          cachable: false,
          fifo: false,
          forceDisableTimeout: true,
        }),
      );
    }
  }

  private chunkSize(): number {
    // A missing parameter or one that is no number becomes NaN, and NaN > 0 is false, so the
    // default applies as it does for 0 and negative values.
    const size = Number(this.appParameterService.appParameters$.value?.['kezmc.logexport.chunksize']);
    return size > 0 ? size : DEFAULT_CHUNK_SIZE;
  }

  private text(name: string): Promise<string> {
    return loadedText(this.translate, `EXPORTLOG.${name}`);
  }
}

/** The log answers with nothing when it cannot be read: an export without entries must not count as sent. */
function readable<T>(read: T | undefined): T {
  if (read === undefined) throw new Error('The log on this device could not be read.');
  return read;
}
