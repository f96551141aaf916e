/*
 * Renders an Ionic toolbar whose row holds the projected content first and then those of the three
 * texts that are not empty. The row wraps, so long texts move to further lines instead of being
 * cut off.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonToolbar } from '@ionic/angular/ion-toolbar';

/** A coloured line below the title with up to three texts. It stands inside the page's `ion-header`. */
@Component({
  selector: 'app-text-bar',
  template: `
    <ion-toolbar [color]="color()">
      <div class="texts">
        <ng-content />
        @if (start()) {
          <span>{{ start() }}</span>
        }
        @if (center()) {
          <span class="center">{{ center() }}</span>
        }
        @if (end()) {
          <span class="end">{{ end() }}</span>
        }
      </div>
    </ion-toolbar>
  `,
  styles: `
    ion-toolbar {
      --min-height: 40px;
    }
    .texts {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: space-between;
      gap: 0 var(--app-space-3);
      padding: var(--app-space-1) var(--app-space-3);
      font-size: var(--app-text-small);
      font-weight: 600;
      /* Unlike "anywhere", this keeps words whole as long as they fit on a line of their own. */
      overflow-wrap: break-word;
      hyphens: auto;
    }
    span {
      max-width: 100%;
    }
    .center {
      flex: 1;
      text-align: center;
    }
    .end {
      margin-inline-start: auto;
      text-align: end;
    }
  `,
  imports: [IonToolbar],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TextBarComponent {
  /**
   * A colour name of Ionic, handed on to the toolbar.
   */
  readonly color = input('light');
  readonly start = input<string>();
  /**
   * Takes the free width of its line and centres its text in it.
   */
  readonly center = input<string>();
  /**
   * Its automatic margin pushes it to the far edge even when it stands alone on a line, where
   * `space-between` would leave it at the start.
   */
  readonly end = input<string>();
}
