import { Injectable, Signal } from '@angular/core';
import type { DataListItem } from '../../_model/data-list-item';
import { BlockingModalService } from '../../_services/blocking-modal/blocking-modal.service';

export interface Choice {
  /** Finished texts. */
  heading: string;
  placeholder?: string;
  rows: Signal<readonly DataListItem[]>;
}

/** Lets the user pick one of many things. */
@Injectable({ providedIn: 'root' })
export class PickerService {
  constructor(private readonly modals: BlockingModalService) {}

  /** Gives the `id` of the picked row, which may itself be absent; nothing when the user picked none. */
  async pick<T>(choice: Choice): Promise<{ id: T } | undefined> {
    const { PickerComponent } = await import('./picker.component');
    const { role, data } = await this.modals.ask<{ id: T }>(PickerComponent, { ...choice });
    return role === 'confirm' ? data : undefined;
  }
}
