/*
 * Turns a message code into a translated title and body and shows them as a local notice. The code
 * is checked first, then the permission, and only then are texts loaded. For the files code, the
 * document types in the parameters are first joined into a phrase that fills a placeholder in both
 * texts.
 */
import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { LocalNotifications } from '../../_platform/local-notifications/local-notifications';
import { errorSummary } from '../../_util/functions/error-details';
import { textMember } from '../../_util/functions/values';
import { LoggingService } from '../logging/logging.service';
import { loadedText } from '../texts/texts';

const NAME = 'CodeNotifications';
const TEXTS = 'SERVICE.PUSH-NOTIFICATION.LOCAL-NOTIFICATIONS';
const FILES_CODE = 'snc_extfiles';

/** The notices that stand for the codes in the server's messages, in the user's language. */
@Injectable({ providedIn: 'root' })
export class CodeNotifications {
  constructor(
    private readonly logger: LoggingService,
    private readonly translate: TranslateService,
    private readonly notifications: LocalNotifications,
  ) {}

  /** Shows nothing for a code without texts, nor before the user has allowed notices. */
  async sendLocalNotificationForCode(code: string | undefined, params: unknown): Promise<void> {
    if (!code) {
      this.logger.warn(NAME, '- Cannot send local noticiation for undefined code');
      return;
    }
    if (!(await this.notifications.isAllowed())) {
      this.ask();
      return;
    }
    this.logger.log(NAME, '- Sending local notification for code', code, 'with params', params);
    const placeholders = code === FILES_CODE ? { documentTypes: await this.listOfFiles(params) } : undefined;
    const title = await this.text(`${code}.TITLE`, placeholders);
    const body = await this.text(`${code}.BODY`, placeholders);
    // One of the two texts is enough for a notice; the warning is for a code that has neither.
    if (title || body) await this.notifications.show(title, body);
    else this.logger.warn(NAME, '- Could not find notification body nor title for code', code);
  }

  /** Nobody waits for the answer: it comes too late for this notice. */
  private ask(): void {
    // As the promise is not awaited, its failure must be caught here or it would go unhandled.
    this.notifications
      .askForPermission()
      .catch((error: unknown) => this.logger.warn(NAME, '- could not ask the user', errorSummary(error)));
  }

  private async listOfFiles(params: unknown): Promise<string> {
    // `||` lets an empty list of types fall back to 'EXTFILE' just like a missing one.
    const types = (textMember(params, 'documenttypes') || 'EXTFILE').split(',');
    const names = await Promise.all(
      types.map((type) => this.text(`${FILES_CODE}.DOCUMENTTYPES.${type.trim()}`)),
    );
    // The last name is taken off first, because it follows the joining word and not a comma:
    // 'EXTFILE,PLAN,PHOTODOC' becomes 'Dokumente, Pläne und Fotos' in German. With a single type
    // nothing is left to join and its name is returned alone.
    const last = names.pop() ?? '';
    return names.length ? `${names.join(', ')} ${await this.text(`${FILES_CODE}.JOIN`)} ${last}` : last;
  }

  private text(name: string, placeholders?: Record<string, unknown>): Promise<string> {
    return loadedText(this.translate, `${TEXTS}.${name}`, placeholders);
  }
}
