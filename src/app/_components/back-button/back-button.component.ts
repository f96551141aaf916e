import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { Platform } from '@ionic/angular/platform';
import { TranslatePipe } from '@ngx-translate/core';

/** The back button of a page's header: with text on iOS, a plain arrow everywhere else. */
@Component({
  selector: 'app-back-button',
  template: `
    <ion-back-button
      [text]="isIos ? ('COMMON.BACK' | translate) : ''"
      [defaultHref]="menu"
      [attr.aria-label]="'COMMON.BACK' | translate"
    />
  `,
  imports: [IonBackButton, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BackButtonComponent {
  readonly isIos = inject(Platform).is('ios');
  /** From a page without one behind it, such as one that the browser's own Back has opened. Not before the sign-in. */
  readonly menu = inject(ActivatedRoute, { optional: true })?.snapshot.pathFromRoot.some(
    ({ routeConfig }) => routeConfig?.path === 'feature',
  )
    ? '/tabbar'
    : undefined;
}
