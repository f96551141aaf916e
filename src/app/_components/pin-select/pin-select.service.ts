/*
 * Opens the picker on a set of pins and gives back the one chosen. The rows are computed from the
 * pins and their types together, so a change of either reaches the open picker.
 */
import { computed, inject, Injectable, type Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import type { Pin } from '../../_model/pin';
import { PinTypesService } from '../../_services/pin-types/pin-types.service';
import { loadedText } from '../../_services/texts/texts';
import { PickerService } from '../../_services/picker/picker.service';
import { pinRows } from './pin-rows';

/** Lets the user pick one of the pins of a plan by its name. */
@Injectable({ providedIn: 'root' })
export class PinSelectService {
  private readonly picker = inject(PickerService);
  private readonly translate = inject(TranslateService);
  /**
   * The signal has a value from the start, at the price that creating it throws if pinTypes$ does
   * not emit at once on subscription.
   */
  private readonly types = toSignal(inject(PinTypesService).pinTypes$, { requireSync: true });

  /** @param pins followed while the user looks for one */
  async select(pins: Signal<readonly Pin[]>): Promise<Pin | undefined> {
    const heading = await loadedText(this.translate, 'COMPONENT.PIN-SELECT-MODAL.TITLE');
    const placeholder = await loadedText(this.translate, 'COMPONENTS.PIN-SELECT.PLACEHOLDER');
    const rows = computed(() => pinRows(pins(), this.types()));
    // The id of the picked row is the pin. After a cancel there is no result, and the answer is
    // undefined.
    return (await this.picker.pick<Pin>({ heading, placeholder, rows }))?.id;
  }
}
