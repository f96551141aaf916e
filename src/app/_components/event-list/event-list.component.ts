/*
 * Listens for events from its construction until it is destroyed and turns those that pass the
 * optional filter into rows of a data list. An accepted event is parsed as a barcode, put in front
 * of the other rows and reported as taken.
 */
import { ChangeDetectionStrategy, Component, inject, input, OnDestroy, signal } from '@angular/core';
import type { DataListItem } from '../../_model/data-list-item';
import { BarcodeParserService } from '../../_services/barcode-parser/barcode-parser.service';
import { EventService } from '../../_services/event/event.service';
import type { KEZEvent, KEZEventHandlerListener } from '../../_services/event/kez-event';
import { DataListComponent } from '../data-list/data-list.component';

/** What was scanned since the list was opened, the latest first. No other screen gets these scans. */
@Component({
  selector: 'app-event-list',
  template: `
    <app-data-list [items]="items()" placeholder="COMPONENT.EVENT-LIST.EMPTY" placeholderTranslate />
  `,
  styles: `
    /* It stands below other things in a page that scrolls. */
    :host {
      display: block;
      height: max(50vh, 16rem);
    }
  `,
  imports: [DataListComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EventListComponent implements KEZEventHandlerListener, OnDestroy {
  /** Tells which events the list takes; without it, all. */
  readonly filterFunc = input<(event: KEZEvent) => Promise<boolean>>();

  private readonly barcodeParser = inject(BarcodeParserService);
  private readonly eventService = inject(EventService);
  /**
   * Needs the service from the field above, so the order of these fields matters.
   */
  private readonly eventHandlerId = this.eventService.registerListener(this);
  protected readonly items = signal<readonly DataListItem[]>([]);

  /**
   * Without this a closed list would go on taking events.
   */
  ngOnDestroy(): void {
    this.eventService.removeListener(this.eventHandlerId);
  }

  async processEvent(event: KEZEvent): Promise<boolean> {
    const filter = this.filterFunc();
    // False leaves the event to other listeners.
    if (filter && !(await filter(event))) return false;
    const row = this.toRow(event);
    // A new array, since a signal does not notify when it gets the same one again.
    this.items.update((items) => [row, ...items]);
    return true;
  }

  async notifyProcessedEventByOtherListener(): Promise<void> {
    return;
  }

  private toRow(event: KEZEvent): DataListItem {
    const { codeId } = event.source.contentType;
    const { symbology, syscode, elements } = this.barcodeParser.tryParsingBarcode(codeId, event.message);
    // The event object itself is the id, so two events with the same text remain different rows.
    return {
      id: event,
      title: event.message,
      subtitle: [codeId, symbology, syscode].join(' - '),
      text: JSON.stringify(elements),
      textColor: 'dark',
    };
  }
}
