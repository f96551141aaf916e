import { ChangeDetectionStrategy, Component, inject, input, OnDestroy } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { JobSectionToolbarComponent } from '../../_components/job-section-toolbar/job-section-toolbar.component';
import { PageHeader } from '../../_components/page-header/page-header.component';
import { ClientStateService } from '../../_services/client-state/client-state.service';
import { MenuEntriesComponent } from '../menu/menu-entries.component';
import { menuItemsFrom } from '../menu/menu-items-from';

/**
 * The menu of one object, which whoever opens this page has made the current one. When the page is closed, the user is no
 * longer at that object, but where they work.
 */
@Component({
  selector: 'app-object-menu',
  template: `
    <ion-header [pageTitle]="name()" withBack>
      <app-job-section-toolbar-component />
    </ion-header>
    <ion-content [scrollY]="type() !== 'list'">
      <app-menu-entries [type]="type()" [menuItems]="menuItems()" />
    </ion-content>
  `,
  imports: [IonContent, JobSectionToolbarComponent, MenuEntriesComponent, PageHeader],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ObjectMenuPage implements OnDestroy {
  readonly name = input('');
  readonly type = input<string>();
  readonly objecttype = input<string>();
  readonly level = input<string>();
  readonly menuItems = input([], { transform: menuItemsFrom });

  private readonly clientStateService = inject(ClientStateService);

  ngOnDestroy(): void {
    void this.leaveObject();
  }

  private async leaveObject(): Promise<void> {
    const state = this.clientStateService;
    const type = this.objecttype();
    if (type === 'kez/Branch') await state.returnToEnteredBranch();
    if (type === 'kez/DeficiencyTicket') await state.setDeficiencyTicketId(undefined);
    // The job of a ticket that was opened from within the job stays.
    if (type !== 'kez/ServiceJob' && (type !== 'kez/DeficiencyTicket' || this.level())) return;
    await state.returnToJobAtWork();
  }
}
