import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AlertService } from '../alert/alert.service';
import { loadedText } from '../texts/texts';

/** Goes over to a map or a web page after work that a tap has started. */
@Injectable({ providedIn: 'root' })
export class OtherAppService {
  constructor(
    private readonly alertService: AlertService,
    private readonly translate: TranslateService,
  ) {}

  /**
   * Ends when it is open, or when the user is asked for a tap: browsers open nothing without one.
   * @param open gives whether it did, and asks the browser before it waits for anything
   */
  async open(name: string, open: () => Promise<boolean>): Promise<void> {
    if (await open()) return;
    await this.alertService.show({
      title: await loadedText(this.translate, 'SERVICE.OTHER-APP.TITLE', { name }),
      confirm: await loadedText(this.translate, 'SERVICE.OTHER-APP.OPEN'),
      onConfirm: () => void open(),
    });
  }
}
