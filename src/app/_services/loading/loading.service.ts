import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { NOXUtils } from '../../_util/nox-utils';
import { LoggingService } from '../logging/logging.service';
import { loadedText } from '../texts/texts';
import { LoadingIndicator, LoadingPresenter } from './loading-presenter';

const NAME = 'LoadingService';
const RETRY_AFTER_MS = 300;

/**
 * The one loading indicator of the app. Await `showLoading` and call `dismissLoading` in a `finally`: a dismissal
 * that comes while the indicator is still being created finds nothing, and the indicator stays.
 */
@Injectable({ providedIn: 'root' })
export class LoadingService {
  /** Taken before the indicator exists, so that two calls at the same moment cannot both create one. */
  private taken = false;
  private indicator: LoadingIndicator | undefined;

  constructor(
    private readonly logger: LoggingService,
    private readonly presenter: LoadingPresenter,
    private readonly translate: TranslateService,
  ) {}

  async showLoading(customText?: string): Promise<void> {
    while (this.taken) {
      this.logger.log(NAME, 'wait for loading do be shown while a loading is currently shown');
      await NOXUtils.wait(RETRY_AFTER_MS);
    }
    this.taken = true;
    try {
      this.logger.log(NAME, '- Show Loading Indicatior.');
      const title = await loadedText(this.translate, 'COMMON.LOADING-INDICATOR.TITLE');
      this.indicator = await this.presenter.create(customText ? `${title} - ${customText}` : title);
      await this.indicator.present();
    } catch (error) {
      this.release();
      throw error;
    }
  }

  async dismissLoading(): Promise<void> {
    this.logger.log(NAME, '- Dismiss Loading Indicatior if available.');
    const indicator = this.indicator;
    if (!indicator) return;
    this.logger.log(NAME, '- Found a Loading Indicator to dismiss.');
    try {
      await indicator.dismiss();
    } finally {
      // A second dismissal may end when the next indicator is already held.
      if (this.indicator === indicator) this.release();
    }
  }

  /** For what the user must answer in the middle of work that runs under the indicator. */
  async hideDuring<T>(work: () => Promise<T>): Promise<T> {
    const wasShown = this.indicator !== undefined;
    await this.dismissLoading();
    try {
      return await work();
    } finally {
      // Work that nobody waits for runs without one, and nobody would take it away again.
      if (wasShown) await this.showLoading();
    }
  }

  private release(): void {
    this.indicator = undefined;
    this.taken = false;
  }
}
