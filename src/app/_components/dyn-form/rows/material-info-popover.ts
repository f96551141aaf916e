import { Injectable } from '@angular/core';
import { PopoverController } from '@ionic/angular/popover-controller';
import { MaterialInfoService, MaterialRow } from '../../../_services/materials/material-info.service';
import { oneAtATime } from '../../../_util/functions/one-at-a-time';
import type { CellView } from './table-rules';

/** The information on articles that cells of the type "popovermaterialinfo" open. */
@Injectable({ providedIn: 'root' })
export class MaterialInfoPopover {
  constructor(
    private readonly info: MaterialInfoService,
    private readonly popovers: PopoverController,
  ) {}

  /** Empty when there is nothing to tell. */
  view(row: MaterialRow): CellView {
    return this.info.matHasInfoHTML(row) ? { kind: 'info' } : { kind: 'text', text: '' };
  }

  /** @param canTakePhotos for a field that does not offer them together with the article's images */
  readonly open = oneAtATime(
    async (row: MaterialRow, event: Event, canTakePhotos = this.info.showMatInfoArticleImages()) => {
      const { MaterialInfoComponent } = await import('./material-info.component');
      const popover = await this.popovers.create({
        component: MaterialInfoComponent,
        componentProps: { row, canTakePhotos },
        event,
        cssClass: 'wide-popover',
      });
      await popover.present();
    },
  );
}
