import { Injectable } from '@angular/core';
import type { ActionSheetOptions } from '@ionic/angular';

/** The toolkit's sheet of choices, loaded with the first one that is shown. */
@Injectable({ providedIn: 'root' })
export class ActionSheetPresenter {
  /** Ends when the sheet is closed, and gives the role of what closed it. */
  async present(options: ActionSheetOptions): Promise<string | undefined> {
    const { ActionSheetController } = await import('@ionic/angular/action-sheet-controller');
    const sheet = await new ActionSheetController().create(options);
    await sheet.present();
    return (await sheet.onDidDismiss()).role;
  }
}
