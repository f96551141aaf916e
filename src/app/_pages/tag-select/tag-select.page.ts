/*
 * Shows one level of the tag tree and leads on from the tag that is tapped. The tags become a map
 * of levels, and `id` picks the level whose rows the list shows. A group opens this kind of page
 * again for the level below it, a leaf opens the photos. Both ways go through `open`, which hands
 * the query parameters on.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { DataListComponent } from '../../_components/data-list/data-list.component';
import { PageHeader } from '../../_components/page-header/page-header.component';
import type { TagTemplateElement } from '../../_model/tag-template-element';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { TagStatesService } from '../../_services/tag-states/tag-states.service';
import { TagTemplatesElementsService } from '../../_services/tag-templates-elements/tag-templates-elements.service';
import { TOP_LEVEL, tagLevels } from './tag-levels';

/** One level of the tags under which the photos of the current job are filed. A tag leads to its photos. */
@Component({
  selector: 'app-tag-select',
  template: `
    <ion-header [pageTitle]="'PAGE.TAGSELECT.TITLE' | translate" withBack />
    <ion-content [scrollY]="false">
      <app-data-list search [items]="items()" />
    </ion-content>
  `,
  imports: [DataListComponent, IonContent, PageHeader, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TagSelectPage {
  /** Of the tag above the level. */
  readonly id = input(TOP_LEVEL, { transform: (id: string | undefined) => (id ? Number(id) : TOP_LEVEL) });

  private readonly elements = inject(TagTemplatesElementsService);
  private readonly navigation = inject(NavController);
  private readonly parameters = inject(AppParameterService).appParameters$;
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  /**
   * Undefined until the tags first arrive; `levels` takes that as an empty list.
   */
  private readonly tags = toSignal(inject(TagStatesService).tagTemplatesWithStateForPhotodocForServiceJob$);

  /**
   * Depends on the tags alone: another `id` is looked up in the same map, while new tags or
   * counters build all the rows again.
   */
  private readonly levels = computed(() =>
    tagLevels(this.tags() ?? [], {
      // The id in the path is also the key of the level below the tag: group 5 leads to
      // `tagselect/5`, whose rows are stored under 5.
      group: (tag) => this.open(`tagselect/${tag.getKezId()}`),
      leaf: (tag) => this.openPhotos(tag),
    }),
  );
  /**
   * A level that is not in the map gives an empty list, as happens before the tags have arrived.
   */
  protected readonly items = computed(() => this.levels().get(this.id()) ?? []);

  private openPhotos(tag: TagTemplateElement): Promise<boolean> {
    // The labels of the hierarchy travel as JSON, since a query parameter can only carry text.
    const path = this.elements.getTagHierarchyForTagId(tag.getKezId());
    // Without this parameter the spread below adds nothing, and `customBackUrl` stays as the page
    // itself was given it, if at all.
    const returnsHere = this.parameters.value?.getBooleanParameter('photodoc.tagselection.gobacktolasttag');
    return this.open('photodocu', {
      tagId: tag.getKezId(),
      tagRequired: tag.required ?? false,
      tagHierarchy: JSON.stringify(path.map(({ displayLabel }) => displayLabel)),
      ...(returnsHere && { customBackUrl: this.router.url }),
    });
  }

  /** What the page was opened with goes on to the photos. */
  private open(screen: string, more: object = {}): Promise<boolean> {
    // The later spread wins: a `tagId` that came with this page gives way to that of the tapped
    // tag.
    const queryParams = { ...this.route.snapshot.queryParams, ...more };
    return this.navigation.navigateForward(`/feature/${screen}`, { queryParams });
  }
}
