import { Injectable } from '@angular/core';
import type { ActionSheetButton, ActionSheetOptions } from '@ionic/angular';
import { textOfMarkup } from '../../_util/functions/text-of-markup';

/** The toolkit's sheet of choices, loaded with the first one that is shown. */
@Injectable({ providedIn: 'root' })
export class ActionSheetPresenter {
  private isOpening = false;

  /**
   * Ends when the sheet is closed, and gives the role of what closed it. A second tap while a sheet is still on its way
   * opens no other one: it counts as cancelled.
   */
  async present(options: ActionSheetOptions): Promise<string | undefined> {
    if (this.isOpening) return 'cancel';
    this.isOpening = true;
    const sheet = await this.open(options).finally(() => (this.isOpening = false));
    return (await sheet.onDidDismiss()).role;
  }

  private async open(options: ActionSheetOptions): Promise<HTMLIonActionSheetElement> {
    const { ActionSheetController } = await import('@ionic/angular/action-sheet-controller');
    const sheet = await new ActionSheetController().create({
      ...options,
      header: options.header && textOfMarkup(options.header),
      buttons: options.buttons.map(withPlainText),
    });
    await sheet.present();
    return sheet;
  }
}

/** The sheet shows no markup, which the texts of menus may hold. */
function withPlainText(button: ActionSheetButton | string): ActionSheetButton | string {
  if (typeof button === 'string') return textOfMarkup(button);
  return { ...button, text: button.text && textOfMarkup(button.text) };
}
