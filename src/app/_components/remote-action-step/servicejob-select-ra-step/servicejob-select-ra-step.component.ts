/*
 * Lets the user pick a job, a branch or a place, either from lists or by confirming the last known
 * one. With preselection allowed, `offered` derives that last destination from the client state;
 * if there is none with a label, or after `selectOtherSjob`, it is undefined and the list takes
 * over. Both ways end in `choose`, which stores the destination and ends the screen, and
 * `getDataValues` turns the stored one into request values.
 */
import { ChangeDetectionStrategy, Component, computed, inject, OnInit, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { Branch } from '../../../_model/branch';
import { Place, PlaceType } from '../../../_model/place';
import { Servicejob } from '../../../_model/servicejob';
import { BranchesService } from '../../../_services/branches/branches.service';
import { injectClientState } from '../../../_services/client-state/inject-client-state';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';
import { ServicejobsService } from '../../../_services/servicejobs/servicejobs.service';
import { instantText } from '../../../_services/texts/texts';
import { BranchSelectComponent } from '../../branch-select/branch-select.component';
import { SegmentsComponent } from '../../segments/segments.component';
import { ServicejobSelectComponent } from '../../servicejob-select/servicejob-select.component';
import { RemoteActionStepComponent } from '../remote-action-step.component';
import { StepFormComponent } from '../step-form.component';
import { Destination, lastDestination, valuesOf } from './last-known-place';

/** Where the user works or travels to: a job, a customer or a place of another kind. */
@Component({
  selector: 'app-servicejob-select-ra-step',
  templateUrl: './servicejob-select-ra-step.component.html',
  styleUrl: '../step-list.css',
  imports: [
    BranchSelectComponent,
    IonButton,
    SegmentsComponent,
    ServicejobSelectComponent,
    StepFormComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ServicejobSelectRaStepComponent extends RemoteActionStepComponent implements OnInit {
  hideFinishedServicejobs = false;
  showPlacetypes = false;
  hideServicejobs = false;
  allowPreselection = false;
  allowGpTarget = false;
  isTravelSelector = false;
  /**
   * Start of the first two keys that a job is reported under, see `valuesOf`.
   */
  requestParamName = 'selected_sjob';

  private readonly branchesService = inject(BranchesService);
  private readonly servicejobsService = inject(ServicejobsService);
  private readonly state = injectClientState();

  protected readonly segment = signal('servicejobs');
  /**
   * The labels are translated once, at construction, hence no `labelTranslate` on these segments.
   */
  protected readonly segments = [
    { value: 'servicejobs', icon: 'hammer', label: this.text('COMPONENT.SERVICEJOB-SELECT.SERVICEJOBS') },
    { value: 'branches', icon: 'people', label: this.text('COMPONENT.SERVICEJOB-SELECT.BRANCHES') },
  ];
  /**
   * Kept apart from `allowPreselection`, so that turning the offer down leaves the builder's
   * setting as it is.
   */
  private readonly isOffered = signal(false);
  /** Absent where the list is shown. */
  protected readonly offered = computed(() => {
    if (!this.isOffered()) return undefined;
    const { lastKnownPlace } = this.state() ?? {};
    const destination = lastDestination(lastKnownPlace, this.servicejobsService, this.branchesService);
    // A destination that `labelOf` has no text for counts as none.
    const label = destination && this.labelOf(destination);
    return destination && label ? { destination, label } : undefined;
  });
  /**
   * While this is undefined, `getDataValues` gives an empty list.
   */
  private chosen: Destination | undefined;

  ngOnInit(): void {
    // Field initialisers run before the builder sets `allowPreselection` and would see its
    // default, so it is copied here.
    this.isOffered.set(this.allowPreselection);
  }

  async getDataValues(): Promise<RemoteActionDataValue[]> {
    return valuesOf(this.chosen, this.requestParamName);
  }

  /** The button below the last place. */
  override confirm(): void {
    // With nothing offered `choose` gets undefined and returns, so the screen stays open.
    this.choose(this.offered()?.destination);
  }

  protected choose(destination: Destination | undefined): void {
    if (!destination) return;
    // Must be set first: `super.confirm` emits at once, and the values are read from this field
    // afterwards.
    this.chosen = destination;
    const isPlace = destination instanceof Place;
    // Not `this.confirm`, since the override above would call `choose` again without end. A
    // place's title is a text key, so the flag asks for its translation; labels of jobs and
    // branches go out as they are.
    super.confirm([
      { key: 'longLabel', value: isPlace ? destination.title : destination.label },
      { key: 'longLabelTranslate', value: isPlace },
    ]);
  }

  protected selectOtherSjob(): void {
    this.isOffered.set(false);
  }

  private labelOf(destination: Destination): string | undefined {
    if (destination instanceof Servicejob) return destination.label;
    if (destination instanceof Branch) return destination.displayLabel;
    const { placeType, otherText, title } = destination;
    // A title that reads 'Other' with the text 'Depot' gives 'Other - Depot'; without a text the
    // dash is dropped too.
    if (placeType === PlaceType.PLACE_TEXT) return [this.text(title), otherText].filter(Boolean).join(' - ');
    // Place types other than these two and the free text get no label, which leads to the list.
    const isKnown = placeType === PlaceType.EMP_HOME || placeType === PlaceType.EMP_WORKPLACE;
    return isKnown ? this.text(title) : undefined;
  }

  private text(key: string): string {
    return instantText(this.translate, key);
  }
}
