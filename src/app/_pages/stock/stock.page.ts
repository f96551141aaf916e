/*
 * Lists the label and the remaining amount of the items in the app's own stock place, and shows a
 * progress bar until the stock has been loaded.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, map } from 'rxjs';
import { DataListComponent } from '../../_components/data-list/data-list.component';
import { PageHeader } from '../../_components/page-header/page-header.component';
import { StockService } from '../../_services/stock/stock.service';

/** What is left in the vehicle. */
@Component({
  selector: 'app-stock',
  template: `
    <ion-header [pageTitle]="'PAGE.STOCK.TITLE' | translate" withBack />
    <ion-content [scrollY]="false">
      @if (items(); as items) {
        <app-data-list [items]="items" placeholder="COMPONENT.STOCK.EMPTY" placeholderTranslate />
      } @else {
        <ion-progress-bar type="indeterminate" />
      }
    </ion-content>
  `,
  imports: [DataListComponent, IonContent, IonProgressBar, PageHeader, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StockPage {
  protected readonly items = toSignal(
    inject(StockService).stock$.pipe(
      filter((stock) => stock !== undefined),
      map((stock) =>
        (stock.getAppStockPlace()?.stockItems ?? []).map((item) => ({
          id: item,
          title: item.label,
          note: String(item.amtRemaining),
        })),
      ),
    ),
  );
}
