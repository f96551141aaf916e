/*
 * Shows the selection list that fits the requested object type and opens the menu of whatever is
 * picked. Each pick first becomes the current object in the client state; only then does the page
 * navigate to the object menu. The look and entries of that menu arrive as inputs and are passed
 * on unchanged as query parameters.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { BranchSelectComponent } from '../../_components/branch-select/branch-select.component';
import {
  DeficiencyTicketSelectComponent,
  DeficiencyTicketSelectFilter,
} from '../../_components/deficiency-ticket-select/deficiency-ticket-select.component';
import type { TicketReference } from '../../_components/deficiency-ticket-select/selectable-tickets';
import { PageHeader } from '../../_components/page-header/page-header.component';
import { SegmentsComponent } from '../../_components/segments/segments.component';
import { ServicejobSelectComponent } from '../../_components/servicejob-select/servicejob-select.component';
import type { Branch } from '../../_model/branch';
import type { DeficiencyTicket } from '../../_model/deficiency-ticket';
import type { Servicejob } from '../../_model/servicejob';
import { ClientStateService } from '../../_services/client-state/client-state.service';
import { recordsFromJson } from '../../_util/functions/from-json';

/**
 * The keys match the cases in the template. Any other type gets an empty title and no list.
 */
const TITLES: Partial<Record<string, string>> = {
  'kez/ServiceJob': 'PAGE.OBJECT-SELECT.SERVICEJOB.TITLE',
  'kez/Branch': 'PAGE.OBJECT-SELECT.BRANCH.TITLE',
  'kez/DeficiencyTicket': 'PAGE.OBJECT-SELECT.DEFICIENCY-TICKET.TITLE',
};

/** Lets the user pick the object of a menu. It becomes the current one, and its menu opens. */
@Component({
  selector: 'app-object-select',
  template: `
    <ion-header [pageTitle]="title() | translate" withBack>
      @if (objecttype() === 'kez/DeficiencyTicket') {
        <app-segments [segments]="segments" [(value)]="selectedSegment" />
      }
    </ion-header>
    <ion-content [scrollY]="false">
      @switch (objecttype()) {
        @case ('kez/ServiceJob') {
          <app-servicejob-select-component (servicejob)="selectServicejob($event)" />
        }
        @case ('kez/Branch') {
          <app-branch-select-component (branch)="selectBranch($event)" />
        }
        @case ('kez/DeficiencyTicket') {
          <app-deficiency-ticket-select-component
            [filter]="deficiencyTicketsFilter()"
            [prefilteredDeficiencyTicketsDto]="prefilteredObjects()"
            (deficiencyTicket)="selectTicket($event)"
          />
        }
      }
    </ion-content>
  `,
  imports: [
    BranchSelectComponent,
    DeficiencyTicketSelectComponent,
    IonContent,
    PageHeader,
    SegmentsComponent,
    ServicejobSelectComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ObjectSelectPage {
  /**
   * Decides on the title and the list, and goes on to the menu, which uses it on closing to know
   * what to leave.
   */
  readonly objecttype = input<string>();
  /** How the object's menu looks. */
  readonly type = input<string>();
  /** The entries of that menu, as JSON. */
  readonly menuItems = input<string>();
  /** Which of the nested menus opens: "" or "lvl2". */
  readonly level = input<string>();
  /** The tickets to choose from, as JSON. */
  readonly prefilteredObjects = input([], {
    transform: recordsFromJson<TicketReference>,
  });

  private readonly clientStateService = inject(ClientStateService);
  private readonly navigation = inject(NavController);

  protected readonly title = computed(() => TITLES[this.objecttype() ?? ''] ?? '');
  /**
   * Only tickets show the segment bar; for jobs and branches this value has no effect.
   */
  protected readonly selectedSegment = signal('open');
  protected readonly segments = [
    { value: 'open', label: 'PAGE.OBJECT-SELECT.SEGMENTS.OPEN', labelTranslate: true },
    { value: 'finished', label: 'PAGE.OBJECT-SELECT.SEGMENTS.FINISHED', labelTranslate: true },
  ];
  /**
   * Everything but "open" counts as finished, so a further segment would need its own case here.
   */
  protected readonly deficiencyTicketsFilter = computed(() =>
    this.selectedSegment() === 'open'
      ? DeficiencyTicketSelectFilter.OPEN
      : DeficiencyTicketSelectFilter.FINISHED,
  );

  protected async selectServicejob(job: Servicejob): Promise<void> {
    // Awaited before navigating, because the menu works on the current object and must not open
    // while the previous one is still set.
    await this.clientStateService.setServicejobId(job.id);
    await this.openMenu(job.name);
  }

  /**
   * Same order as for a job: first the state, then the menu. The branch's displayLabel becomes the
   * menu's title.
   */
  protected async selectBranch(branch: Branch): Promise<void> {
    await this.clientStateService.setBranchId(branch.id);
    await this.openMenu(branch.displayLabel);
  }

  protected async selectTicket(ticket: DeficiencyTicket): Promise<void> {
    // A ticket brings its job along: the owner becomes the current job, then the ticket itself is
    // set. Without an owner, undefined is passed as the job.
    await this.clientStateService.setServicejobId(ticket.owner?.id);
    await this.clientStateService.setDeficiencyTicketId(ticket.id);
    // Only there does it matter whether the user came from the job's own menu, to which that job must stay.
    await this.openMenu(ticket.displayLabel, { level: this.level() });
  }

  /**
   * Builds the address of the menu from the page's own inputs. Entries in "more" are spread last
   * and would replace those of the same name.
   */
  private async openMenu(name: string | undefined, more: Record<string, unknown> = {}): Promise<void> {
    // The level is part of the path: "lvl2" leads to /feature/objectmenulvl2, while an empty or
    // missing one leads to /feature/objectmenu.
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
