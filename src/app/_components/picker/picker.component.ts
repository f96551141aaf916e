/*
 * Shows rows in a list with a search and closes the modal with the id of one. Without a selected
 * signal a tap confirms at once. With one, a tap only writes the id into that signal and moves the
 * mark, and the OK button confirms. The role of the dismissal tells the opener a pick from a
 * cancel.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  Signal,
  untracked,
  WritableSignal,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { ModalController } from '@ionic/angular/modal-controller';
import { TranslatePipe } from '@ngx-translate/core';
import type { DataListItem } from '../../_model/data-list-item';
import { DataListComponent } from '../data-list/data-list.component';
import { PageHeader } from '../page-header/page-header.component';

const MARKED = 'checkbox-outline';
const UNMARKED = 'square-outline';

/** A list with a search bar over the whole screen, from which one row is picked. Opened by `PickerService`. */
@Component({
  selector: 'app-picker',
  template: `
    <ion-header [pageTitle]="heading()">
      <ion-buttons [slot]="selected() ? 'start' : 'end'">
        <ion-button (click)="close()">{{ 'COMMON.CANCEL' | translate }}</ion-button>
      </ion-buttons>
      @if (selected()) {
        <ion-buttons slot="end">
          <ion-button class="confirm" (click)="confirm()">{{ 'COMMON.OK' | translate }}</ion-button>
        </ion-buttons>
      }
    </ion-header>
    <ion-content [scrollY]="false">
      <app-data-list search [items]="shownRows()" [placeholder]="placeholder()" [onClick]="pick" />
    </ion-content>
  `,
  styles: `
    /* Large type must leave the title some room. */
    ion-button {
      font-size: min(1em, 5vw);
    }
    .confirm {
      font-weight: 700;
    }
  `,
  imports: [DataListComponent, IonButton, IonButtons, IonContent, PageHeader, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PickerComponent {
  readonly heading = input.required<string>();
  /** Followed while the picker is open. */
  readonly rows = input.required<Signal<readonly DataListItem[]>>();
  readonly placeholder = input<string>();
  /** A tap marks the row whose `id` this holds from then on, and the user confirms it. */
  readonly selected = input<WritableSignal<unknown>>();

  private readonly modalController = inject(ModalController);

  protected readonly shownRows = computed(() => {
    const selected = this.selected();
    // The first call reads the input, which itself holds a signal, and the second reads the rows
    // in it, so a change of either is followed.
    if (!selected) return this.rows()();
    // A tap writes this signal. If it were tracked, each tap would build all rows anew instead of
    // changing two icons.
    const marked = untracked(selected);
    // These are copies, so the icons that pick writes later do not end up in the opener's own
    // rows.
    return this.rows()().map((row) => ({ ...row, leftIcon: row.id === marked ? MARKED : UNMARKED }));
  });

  /**
   * An arrow function, because the list receives it as a value and would otherwise call it without
   * this component as its "this".
   */
  protected readonly pick = async (id: unknown): Promise<void> => {
    const selected = this.selected();
    if (!selected) return this.confirm(id);
    selected.set(id);
    // In place: only two of the rows look different.
    for (const row of this.shownRows()) {
      // With row 3 marked, a tap on row 5 writes the icons of these two and leaves the others
      // untouched.
      const icon = row.id === id ? MARKED : UNMARKED;
      if (row.leftIcon !== icon) row.leftIcon = icon;
    }
  };

  /**
   * The OK button passes no id and so gets the marked one, while a direct pick passes its own. The
   * id travels inside an object, so that an absent id still differs from a cancel, which sends no
   * data.
   */
  protected async confirm(id = this.selected()?.()): Promise<void> {
    await this.modalController.dismiss({ id }, 'confirm');
  }

  protected async close(): Promise<void> {
    await this.modalController.dismiss(undefined, 'cancel');
  }
}
