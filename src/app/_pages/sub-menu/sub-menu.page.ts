import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { JobSectionToolbarComponent } from '../../_components/job-section-toolbar/job-section-toolbar.component';
import { PageHeader } from '../../_components/page-header/page-header.component';
import { MenuEntriesComponent } from '../menu/menu-entries.component';
import { convertStringBool } from '../../_util/functions/convert-string-bool';
import { menuItemsFrom } from '../menu/menu-items-from';

/** The entries below an entry of a menu. They come with the address. */
@Component({
  selector: 'app-sub-menu',
  template: `
    <ion-header [pageTitle]="plaintext() ? name() : ('MENU.' + name() + '.TITLE' | translate)" withBack>
      <app-job-section-toolbar-component />
    </ion-header>
    <ion-content [scrollY]="type() !== 'list'">
      <app-menu-entries [type]="type()" [menuItems]="menuItems()" />
    </ion-content>
  `,
  imports: [IonContent, JobSectionToolbarComponent, MenuEntriesComponent, PageHeader, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SubMenuPage {
  readonly name = input('');
  /** Still a boolean where the menu opened the page, a text after a restart. */
  readonly plaintext = input(false, { transform: convertStringBool });
  readonly type = input<string>();
  readonly menuItems = input([], { transform: menuItemsFrom });
}
