import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { Platform } from '@ionic/angular/platform';
import { TranslatePipe } from '@ngx-translate/core';

/** The back button of a page's header: with text on iOS, a plain arrow everywhere else. */
@Component({
  selector: 'app-back-button',
  template: `
    <ion-back-button
      [text]="isIos ? ('COMMON.BACK' | translate) : ''"
      [attr.aria-label]="'COMMON.BACK' | translate"
    />
  `,
  imports: [IonBackButton, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BackButtonComponent {
  readonly isIos = inject(Platform).is('ios');
}
