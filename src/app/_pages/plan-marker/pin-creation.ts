import { computed, inject, Injectable, signal } from '@angular/core';
import { PlanMarkerCreateComponent } from '../../_components/plan-marker-create/plan-marker-create.component';
import { Pin, type PinDto } from '../../_model/pin';
import { BlockingModalService } from '../../_services/blocking-modal/blocking-modal.service';
import { LoggingService } from '../../_services/logging/logging.service';
import { PinsService } from '../../_services/pins/pins.service';

/** Where the user has tapped. */
export type MarkedPlace = Required<Pick<PinDto, 'extfileid' | 'page' | 'locationx' | 'locationy'>>;

const PREVIEW_ID = -999;
const PREVIEW_LOOKS = { id: PREVIEW_ID, pintypeid: -1, name: '#Preview', color: '#FF0000' };

type Stage = 'off' | 'waiting' | 'marked' | 'describing';

/** How the user sets a new pin: tap the plan until the place is right, then describe it. */
@Injectable()
export class PinCreation {
  private readonly logger = inject(LoggingService);
  private readonly modals = inject(BlockingModalService);
  private readonly pins = inject(PinsService);

  private readonly stage = signal<Stage>('off');
  private readonly place = signal<MarkedPlace | undefined>(undefined);

  readonly isOn = computed(() => this.stage() !== 'off');
  readonly isWaiting = computed(() => this.stage() === 'waiting');
  readonly isMarked = computed(() => this.stage() === 'marked');
  /** Shows the place until the pin itself is there. */
  readonly preview = computed(() => {
    const place = this.place();
    return place && Pin.fromDto({ ...place, ...PREVIEW_LOOKS });
  });

  start(): void {
    if (!this.isOn()) this.stage.set('waiting');
  }

  mark(place: MarkedPlace): void {
    this.place.set(place);
    this.stage.set('marked');
  }

  cancel(): void {
    this.place.set(undefined);
    this.stage.set('off');
  }

  /** Ends when the pin is stored, or when there will be none. */
  async describe(): Promise<void> {
    const place = this.place();
    if (!place || !this.isMarked()) return;
    this.stage.set('describing');
    const { data } = await this.modals.ask<{ canceled?: boolean; pinData?: PinDto }>(
      PlanMarkerCreateComponent,
      {
        extFileId: place.extfileid,
        locationX: place.locationx,
        locationY: place.locationy,
        page: place.page,
      },
    );
    this.logger.log('PinCreation', data?.pinData ? '- Create Pin with data' : '- Pin creation aborted', data);
    if (data?.pinData) await this.pins.createPin(Pin.fromDto(data.pinData));
    // The form was not closed by the user, who may go on.
    else if (!data?.canceled) return this.stage.set('marked');
    this.cancel();
  }
}
