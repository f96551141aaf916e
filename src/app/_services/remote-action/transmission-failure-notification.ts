import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { RemoteAction } from '../../_model/remote-action';
import { LocalNotifications } from '../../_platform/local-notifications/local-notifications';
import { LoggingService } from '../logging/logging.service';
import { loadedText } from '../texts/texts';

const NAME = 'TransmissionFailureNotification';
/** One for all: each newer one counts the actions of the earlier ones, too. */
const ID = 1;
const TEXTS = 'SERVICE.CACHED-FIFO-REMOTE-ACTION.LOCAL-NOTIFICATIONS.FAILED-SENDING-REMOTE-ACTIONS';

/** Tells the user, also while the app is in the background, that actions are stuck on the device. */
@Injectable({ providedIn: 'root' })
export class TransmissionFailureNotification {
  constructor(
    private readonly logger: LoggingService,
    private readonly translate: TranslateService,
    private readonly notifications: LocalNotifications,
  ) {}

  /** Only when the oldest action waits longer than `minimumAge` milliseconds. Never fails. */
  async show(waiting: readonly RemoteAction[], minimumAge: number): Promise<void> {
    const [oldest] = waiting;
    if (!oldest || !(Date.now() - oldest.rawRequestTimestamp > minimumAge)) return;
    try {
      await this.sendLocalNotificationForRemainingRar(waiting.length);
    } catch (error) {
      this.logger.warn(NAME, '- could not show the notification', error);
    }
  }

  private async sendLocalNotificationForRemainingRar(count: number): Promise<void> {
    if (!(await this.notifications.isAllowed())) return;
    const title = await loadedText(this.translate, `${TEXTS}.TITLE`);
    const body = await loadedText(this.translate, `${TEXTS}.BODY`, { probablyStuckMessages: count });
    await this.notifications.show(title, body, ID);
    this.logger.log(NAME, '- notified about waiting actions:', count);
  }
}
