import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { BranchSelectComponent } from '../../_components/branch-select/branch-select.component';
import { PageHeader } from '../../_components/page-header/page-header.component';
import { ServicejobSelectComponent } from '../../_components/servicejob-select/servicejob-select.component';
import type { Branch } from '../../_model/branch';
import type { Servicejob } from '../../_model/servicejob';
import { ClientStateService } from '../../_services/client-state/client-state.service';

const TITLES: Partial<Record<string, string>> = {
  'kez/ServiceJob': 'PAGE.OBJECT-SELECT.SERVICEJOB.TITLE',
  'kez/Branch': 'PAGE.OBJECT-SELECT.BRANCH.TITLE',
};

/** Lets the user pick the object of a menu. It becomes the current one, and its menu opens. */
@Component({
  selector: 'app-object-select',
  template: `
    <ion-header [pageTitle]="title() | translate" withBack />
    <ion-content [scrollY]="false">
      @switch (objecttype()) {
        @case ('kez/ServiceJob') {
          <app-servicejob-select-component (servicejob)="selectServicejob($event)" />
        }
        @case ('kez/Branch') {
          <app-branch-select-component (branch)="selectBranch($event)" />
        }
      }
    </ion-content>
  `,
  imports: [BranchSelectComponent, IonContent, PageHeader, ServicejobSelectComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ObjectSelectPage {
  readonly objecttype = input<string>();
  /** How the object's menu looks. */
  readonly type = input<string>();
  /** The entries of that menu, as JSON. */
  readonly menuItems = input<string>();
  /** Which of the nested menus opens: "" or "lvl2". */
  readonly level = input<string>();

  private readonly clientStateService = inject(ClientStateService);
  private readonly navigation = inject(NavController);

  protected readonly title = computed(() => TITLES[this.objecttype() ?? ''] ?? '');

  protected async selectServicejob(job: Servicejob): Promise<void> {
    await this.clientStateService.setServicejobId(job.id);
    await this.openMenu(job.name);
  }

  protected async selectBranch(branch: Branch): Promise<void> {
    await this.clientStateService.setBranchId(branch.id);
    await this.openMenu(branch.displayLabel);
  }

  private async openMenu(name: string | undefined, more: Record<string, unknown> = {}): Promise<void> {
    await this.navigation.navigateForward(`/feature/objectmenu${this.level() ?? ''}`, {
      queryParams: {
        name,
        type: this.type(),
        menuItems: this.menuItems(),
        objecttype: this.objecttype(),
        ...more,
      },
    });
  }
}
