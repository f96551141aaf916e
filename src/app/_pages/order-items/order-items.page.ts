/*
 * Lists what was ordered for the current tour and lets a barcode scan fill the list's search. The
 * order items are filtered down to the tour, turned into list rows and given the article codes of
 * their material as extra keywords. A scan takes the other way in: processEvent gets the article
 * number out of the barcode and hands it to the search of the same list. The page listens to
 * events from its construction until ngOnDestroy.
 */
import { ChangeDetectionStrategy, Component, inject, OnDestroy, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { combineLatest, map } from 'rxjs';
import { DataListComponent } from '../../_components/data-list/data-list.component';
import { PageHeader } from '../../_components/page-header/page-header.component';
import type { DataListItem } from '../../_model/data-list-item';
import { KEZObject } from '../../_model/kez-object';
import { OrderItem, OrderItemType } from '../../_model/order-item';
import { BarcodeApplicationIdentifier } from '../../_services/barcode-parser/barcode-info';
import { BarcodeParserService } from '../../_services/barcode-parser/barcode-parser.service';
import { ClientStateService } from '../../_services/client-state/client-state.service';
import { EventService } from '../../_services/event/event.service';
import { KEZEvent, KEZEventHandlerListener, KEZEventMessageType } from '../../_services/event/kez-event';
import { MaterialsService } from '../../_services/materials/materials.service';
import { OrderItemsService } from '../../_services/order-items/order-items.service';

/** What customers of the tour ordered. A scanned article is searched for. */
@Component({
  selector: 'app-order-items',
  template: `
    <ion-header [pageTitle]="'PAGE.ORDER-ITEMS.TITLE' | translate" withBack />
    <ion-content [scrollY]="false">
      <app-data-list
        search
        [items]="items()"
        placeholder="COMPONENT.ORDER-ITEMS.EMPTY"
        placeholderTranslate
      />
    </ion-content>
  `,
  imports: [DataListComponent, IonContent, PageHeader, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderItemsPage implements OnDestroy, KEZEventHandlerListener {
  private readonly barcodeParser = inject(BarcodeParserService);
  private readonly eventService = inject(EventService);
  private readonly materialsService = inject(MaterialsService);
  /**
   * Undefined until the view exists, hence the optional call in processEvent.
   */
  private readonly list = viewChild(DataListComponent);
  /**
   * Read once, when the page is created: a later change of tour is not followed. Without a tour
   * isDelivered turns down every item.
   */
  private readonly tourId = inject(ClientStateService).theState.value?.tourId;
  private readonly registration = this.eventService.registerListener(this);

  private readonly deliveries = inject(OrderItemsService).orderItems$.pipe(
    map((items) => items.filter((item) => this.isDelivered(item))),
  );
  /**
   * The emitted materials are dropped. They are here to run the mapping again, because
   * withArticleCodes looks materials up in the service. Until both streams have emitted, items()
   * is undefined.
   */
  protected readonly items = toSignal(
    // The catalogue may come after the page.
    combineLatest([
      KEZObject.convertToViewModel(this.deliveries).items,
      this.materialsService.materials$,
    ]).pipe(map(([items]) => items.map((item) => this.withArticleCodes(item)))),
  );

  ngOnDestroy(): void {
    this.eventService.removeListener(this.registration);
  }

  /**
   * Resolves to false for an event that is not a code and for a code without a GTIN, so neither
   * touches the search.
   */
  async processEvent({ message, source }: KEZEvent): Promise<boolean> {
    if (source.contentType.kind !== KEZEventMessageType.CODE) return false;
    const { elements } = this.barcodeParser.tryParsingBarcode(source.contentType.codeId, message);
    const gtin = this.barcodeParser.getBarcodeElementForAI(elements, BarcodeApplicationIdentifier.GTIN);
    if (!gtin) return false;
    // A GTIN may be padded with zeros at the front, so '04012345678901' is searched for as
    // '4012345678901'.
    this.list()?.externalSearch(String(gtin.value).replace(/^0+/, ''));
    return true;
  }

  async notifyProcessedEventByOtherListener(): Promise<void> {
    return;
  }

  private isDelivered({ tour, type }: OrderItem): boolean {
    return (
      type === (OrderItemType.DEFAULT as string) && !!this.tourId && KEZObject.equals(tour?.id, this.tourId)
    );
  }

  private withArticleCodes(item: DataListItem): DataListItem {
    const { material } = item.id as OrderItem;
    // A material that the catalogue does not have adds no codes. The row then keeps the keywords
    // it had.
    const codes = this.materialsService.getMaterialById(material?.id)?.itemIdentifiers ?? [];
    return { ...item, keywords: (item.keywords ?? '') + codes.map(({ label }) => label).join() };
  }
}
