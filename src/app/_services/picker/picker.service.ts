import { Injectable, Signal, WritableSignal } from '@angular/core';
import type { DataListItem } from '../../_model/data-list-item';
import { BlockingModalService } from '../blocking-modal/blocking-modal.service';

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
    const { role, data } = await this.open<T>({ ...choice });
    return role === 'confirm' ? data : undefined;
  }

  /**
   * Shows what is selected with a check mark, lets the user change it, and gives it when the user confirms.
   * @param choice.selected the `id` of the marked row; it stays changed also when the user cancels
   */
  async choose<T>(choice: Choice & { selected: WritableSignal<T | undefined> }): Promise<T | undefined> {
    const { role } = await this.open({ ...choice });
    return role === 'confirm' ? choice.selected() : undefined;
  }

  private async open<T>(inputs: Record<string, unknown>) {
    const { PickerComponent } = await import('../../_components/picker/picker.component');
    return this.modals.ask<{ id: T }>(PickerComponent, inputs);
  }
}
