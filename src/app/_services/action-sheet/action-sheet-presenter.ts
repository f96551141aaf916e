import { Injectable } from '@angular/core';
import type { ActionSheetOptions } from '@ionic/angular';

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
    const sheet = await new ActionSheetController().create(options);
    await sheet.present();
    return sheet;
  }
}
