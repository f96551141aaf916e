/*
 * Shows the details of one object as labelled lines and, when that object is a Servicejob, adds
 * the extra details of the job below them. The inputs feed a chain of computed signals: mask id,
 * reference and subtype select the field masks, and these together with the object give the rows.
 * The template then draws a row as a link, as a button that opens the map, or as plain text.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe } from '@ngx-translate/core';
import type { KEZObject } from '../../_model/kez-object';
import { Servicejob } from '../../_model/servicejob';
import { LoggingService } from '../../_services/logging/logging.service';
import { MaskDefinitionService } from '../../_services/mask-definition/mask-definition.service';
import { MarkupDirective } from '../../_util/markup.directive';
import { ServicejobExtraDetailComponent } from '../servicejob-extra-detail/servicejob-extra-detail.component';
import { DetailLineComponent } from './detail-line.component';
import { detailRows } from './detail-rows';

/** What the server wants to be seen of an object. */
@Component({
  selector: 'app-object-detail-component',
  template: `
    <h2 class="app-section-title">{{ 'PAGE.OBJECT-DETAIL.BASIC-DATA' | translate }}</h2>
    @for (row of rows(); track row.labelKey) {
      @let text = row.isKey ? (row.text | translate) : row.text;
      <app-detail-line [label]="row.labelKey | translate">
        @if (row.link) {
          <a [href]="row.link" [appMarkup]="text"></a>
        } @else if (row.opensMap) {
          <a
            role="button"
            tabindex="0"
            [appMarkup]="text"
            (click)="openMap()"
            (keydown.enter)="openMap()"
          ></a>
        } @else {
          <span [appMarkup]="text"></span>
        }
      </app-detail-line>
    }
    @if (job(); as job) {
      <app-servicejob-extra-detail-component [serviceJob]="job" [subtype]="subtype()" />
    }
  `,
  styles: `
    a {
      display: block;
      padding-block: var(--app-space-2);
      cursor: pointer;
    }
    span {
      white-space: pre-line;
    }
  `,
  imports: [DetailLineComponent, MarkupDirective, ServicejobExtraDetailComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ObjectDetailComponent {
  readonly object = input.required<KEZObject>();
  readonly objRef = input.required<string>();
  readonly maskid = input<string>();
  /** A variant of the mask. */
  readonly subtype = input<string>();

  private readonly logger = inject(LoggingService);
  private readonly masksService = inject(MaskDefinitionService);
  private readonly navigation = inject(NavController);

  /** Not followed: what the user reads stays as it is while new masks are downloaded. */
  private readonly masks = computed(() => {
    const maskid = this.maskid();
    const definition = this.masksService.maskDefinitions$.value;
    // Without a mask id, without definitions, or when no masks are found, an empty object takes
    // their place, so that `detailRows` gets an object in these cases too.
    return (maskid && definition?.getFieldMasks(maskid, this.objRef(), this.subtype())) || {};
  });
  protected readonly rows = computed(() =>
    detailRows(this.object(), this.objRef(), this.masks(), this.logger),
  );

  /**
   * The check is on the class: an object that merely has the same fields does not count. With
   * undefined the template leaves the extra details out.
   */
  protected readonly job = computed(() => {
    const object = this.object();
    return object instanceof Servicejob ? object : undefined;
  });

  /**
   * Called by a click and by the Enter key. The template has to bind both, because a browser does
   * not turn Enter into a click on an `a` without `href`.
   */
  protected async openMap(): Promise<void> {
    await this.navigation.navigateForward('/feature/map');
  }
}
