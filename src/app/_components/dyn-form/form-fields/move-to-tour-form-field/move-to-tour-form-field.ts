import { signal } from '@angular/core';
import { TourStop } from '../../../../_model/tour-stop';
import type { ClientStateService } from '../../../../_services/client-state/client-state.service';
import type { NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import type { FieldOption } from '../../../../_services/form-engine/choice-form-field';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { handOver } from '../../../../_services/form-engine/hand-over';
import { FORMPI_MOVE_TO_TOUR } from '../../../../_services/post-processors/post-processor';
import type { TourStopsService } from '../../../../_services/tour-stop/tour-stops.service';
import type { TourService } from '../../../../_services/tour/tour.service';
import { fromJson } from '../../../../_util/functions/from-json';
import { isArray, isDict, toText } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import { DialogChoiceFormField } from '../select-form-field/dialog-choice-form-field';

/** What the data task brings, whatever the field is called. */
const REPLY = 'movetotourdata';

/** Another tour to which the back end moves the jobs of the current stop. */
export class MoveToTourFormField extends DialogChoiceFormField {
  private readonly offered = signal<readonly FieldOption[]>([]);

  constructor(
    element: XmlElement,
    context: FieldContext,
    private readonly tours: TourService,
    private readonly tourStops: TourStopsService,
    private readonly clientState: ClientStateService,
  ) {
    super(element, context, '');
  }

  override get options(): readonly FieldOption[] {
    return this.offered();
  }

  override get shownValue(): unknown {
    return this.getOptionLabelForValue(this.control?.value);
  }

  override getFormControls(): NamedControl[] {
    return this.control ? [[this.name, this.control], ...handOver(FORMPI_MOVE_TO_TOUR, this)] : [];
  }

  override updateValue(values: Values, restored: boolean): void {
    const tours = valueIn(values, REPLY);
    if (tours && !restored) this.setAvailableTargetTours(tours);
    const value = valueIn(values, this.name);
    if (value && restored) this.control?.set(this.withPresentJobs(value));
  }

  /** Also of a tour that is not offered any more: a choice that nobody sees would move the jobs. */
  override getOptionLabelForValue(value: unknown): string | undefined {
    const [move] = [fromJson(toText(value))].flat();
    return super.getOptionLabelForValue(value) ?? (isDict(move) ? toText(move['targetTourName']) : undefined);
  }

  /** @throws without a current stop, or when the reply is no list */
  setAvailableTargetTours(data: unknown): void {
    const { tourId, tourStopId } = this.clientState.theState.value ?? {};
    const tour = this.tours.getTourById(tourId);
    const stop = this.tourStops.getTourStopById(tourStopId);
    if (!isArray(data) || !tour || !stop?.sjidlist)
      throw new Error('There is no list of tours, or no stop to move');
    const sjobIdList = stop.sjidlist.replaceAll('_', ',');
    const others = data.filter(isDict).filter(({ id }) => id !== tour.id.kezId);
    this.offered.set(
      others.map(({ id, templatetournumber, shortname }) => {
        const label = `(${toText(templatetournumber)}) ${toText(shortname)}`;
        // The back end gets this text as it stands.
        const move = { targetTourId: id, targetTourName: label, sourceTourId: tour.getKezId(), sjobIdList };
        return { label, value: JSON.stringify([move]) };
      }),
    );
  }

  /** A choice names the jobs that the stop had when it was made. */
  private withPresentJobs(choice: unknown): unknown {
    const { object } = this.context;
    const [move] = [fromJson(toText(choice))].flat();
    if (!(object instanceof TourStop) || !isDict(move)) return choice;
    return JSON.stringify([{ ...move, sjobIdList: object.sjidlist?.replaceAll('_', ',') }]);
  }
}
