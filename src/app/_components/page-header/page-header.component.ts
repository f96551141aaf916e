import {
  booleanAttribute,
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  NgZone,
} from '@angular/core';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { textOfMarkup } from '../../_util/functions/text-of-markup';
import { BackButtonComponent } from '../back-button/back-button.component';

/**
 * The header of every page: `<ion-header [pageTitle]="'PAGE.NOTE.TITLE' | translate" withBack />`. Inside it may stand
 * `ion-buttons` with the slot "end", and toolbars of its own that come below the title.
 *
 * It is the toolkit's header itself and not an element around it, since the change from page to page moves only an
 * `ion-header` that is the page's own child.
 */
@Component({
  selector: 'ion-header[pageTitle]',
  template: `
    <ion-toolbar>
      @if (withBack()) {
        <ion-buttons slot="start"><app-back-button /></ion-buttons>
      }
      <h1 class="app-page-title">{{ title() }}</h1>
      <ng-content select="ion-buttons" />
    </ion-toolbar>
    <ng-content />
  `,
  imports: [BackButtonComponent, IonButtons, IonToolbar],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageHeader extends IonHeader {
  /** May hold markup: the names of menus and objects do. */
  readonly pageTitle = input.required<string>();
  readonly withBack = input(false, { transform: booleanAttribute });

  protected readonly title = computed(() => textOfMarkup(this.pageTitle()));

  constructor() {
    const changes = inject(ChangeDetectorRef);
    super(changes, inject<ElementRef<HTMLElement>>(ElementRef), inject(NgZone));
    // The toolkit's own header has nothing to draw and stops looking for changes.
    changes.reattach();
  }
}
