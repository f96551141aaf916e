import { computed, signal } from '@angular/core';
import type { TourStop } from '../../../../_model/tour-stop';
import type { BranchesService } from '../../../../_services/branches/branches.service';
import type { ClientStateService } from '../../../../_services/client-state/client-state.service';
import { AbstractFormField, NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { Control } from '../../../../_services/form-engine/controls/control';
import { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import type { PlaceholderParserService } from '../../../../_services/placeholder-parser/placeholder-parser.service';
import type { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import type { TourStopsService } from '../../../../_services/tour-stop/tour-stops.service';
import { isValueSet, toText } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import { AvisoOption, readAvisoOption, TemplateParam } from './aviso-options';

/** A line break, as definitions write it. */
const NEW_LINE = '\\n';

export interface Recipient {
  readonly name: string;
  /** The ids of the stop's jobs, joined by "_". */
  readonly jobs: string;
  /** Has jobs that are still to be done, or is the current stop. */
  readonly isOffered: boolean;
}

/** A message to the customers of stops, made of the template for a reason. The back end sends it. */
export class AvisoFormField extends AbstractFormField {
  /** "current" or "select". Without one nobody is named. */
  readonly mode = this.element.attribute('mode');
  readonly options = this.element.children('options').map(readAvisoOption);
  readonly sjobsControl = new Control<unknown>(undefined, this.generateValidators());
  readonly messageControl = new Control<unknown>(undefined, this.generateValidators());
  readonly subjectControl = new Control<unknown>(undefined, this.generateValidators());
  /** Nothing while the message is one that was stored. */
  readonly chosen = signal<AvisoOption | undefined>(undefined);
  /** Also one that was chosen and is done by now: else nobody saw who gets the message. */
  readonly recipients = computed(() =>
    this.stops().filter((recipient) => recipient.isOffered || this.isTicked(recipient)),
  );

  private readonly group = new ControlGroup([
    ['jobids', this.sjobsControl],
    ['message', this.messageControl],
    ['subject', this.subjectControl],
  ]);
  private readonly stops = signal<readonly Recipient[]>([]);
  private readonly typed = new Map<TemplateParam, string>();

  constructor(
    element: XmlElement,
    context: FieldContext,
    private readonly clientState: ClientStateService,
    private readonly tourStops: TourStopsService,
    private readonly servicejobs: ServicejobsService,
    private readonly branches: BranchesService,
    private readonly placeholders: PlaceholderParserService,
  ) {
    super(element, context);
  }

  override generateFormControl(): NamedControl[] {
    this.stops.set(this.findRecipients());
    return this.getFormControls();
  }

  override getFormControls(): NamedControl[] {
    return [[this.name, this.group]];
  }

  override updateValue(values: Values, _restored: boolean): void {
    this.group.patch(valueIn(values, this.name));
  }

  /**
   * What was stored stays as it is: the customer may have seen it already. But the current stop may be another one by now, and
   * nobody would see that the message still went to the former one.
   */
  override startEditing(): void {
    if (this.isRef) return;
    const [current] = this.recipients();
    if (this.mode === 'current' && current && !this.isTicked(current)) this.sjobsControl.set(current.jobs);
    if (!isValueSet(this.messageControl.value)) this.choose(this.options[0]);
  }

  isTicked({ jobs }: Recipient): boolean {
    return this.ticked.some((each) => isSameStop(each, jobs));
  }

  tick({ jobs }: Recipient, isTicked: boolean): void {
    const others = this.ticked.filter((each) => !isSameStop(each, jobs));
    this.sjobsControl.set((isTicked ? [...others, jobs] : others).join(',') || undefined);
  }

  choose(option: AvisoOption | undefined): void {
    this.chosen.set(option);
    this.fillMessageTemplate();
  }

  /** An emptied value counts; the default stands for one that was never typed. */
  textFor(param: TemplateParam): string {
    if (param.type === 'placeholder') return toText(this.placeholders.parseValue(param.placeholderkey));
    return this.typed.get(param) ?? param.defValue;
  }

  setValue(param: TemplateParam, value: string): void {
    this.typed.set(param, value);
    this.fillMessageTemplate();
  }

  private get ticked(): string[] {
    const text = toText(this.sjobsControl.value);
    return text ? text.split(',') : [];
  }

  private fillMessageTemplate(): void {
    const option = this.chosen();
    if (!option) return;
    const filled = option.templateParams
      .filter(({ placeholder }) => placeholder)
      .reduce(
        (text, param) => text.replace(param.placeholder, () => this.textFor(param)),
        option.message.body,
      );
    this.messageControl.set(filled.replaceAll(NEW_LINE, '\n'));
    this.subjectControl.set(option.message.subject);
  }

  private findRecipients(): Recipient[] {
    const { tourId, tourStopId } = this.clientState.theState.value ?? {};
    if (this.mode === 'current') {
      const stop = this.tourStops.getTourStopById(tourStopId);
      return stop ? [this.recipientAt(stop, true)] : [];
    }
    if (this.mode !== 'select') return [];
    const stops = this.tourStops.getTourStopsByTourId(tourId).map((stop) => {
      const jobs = this.servicejobs.getServiceJobsForTourStopId(stop.id);
      const isOpen = jobs.some(({ isJobFinished }) => !isJobFinished);
      const place = Math.min(...jobs.map(({ tourordernumber }) => tourordernumber ?? Infinity));
      return { stop, place, isOpen };
    });
    return stops
      .sort((a, b) => (a.place === b.place ? 0 : a.place - b.place))
      .map(({ stop, isOpen }) => this.recipientAt(stop, isOpen));
  }

  private recipientAt(stop: TourStop, isOffered: boolean): Recipient {
    const branch = this.branches.getBranchById(stop.branchIds[0]);
    return { name: branch?.displayLabel ?? stop.displayLabel, jobs: stop.sjidlist ?? '', isOffered };
  }
}

/** Whether they have a job in common: a stop may have got others since the advice was stored. */
function isSameStop(jobs: string, others: string): boolean {
  const ids = others.split('_');
  return jobs.split('_').some((id) => id && ids.includes(id));
}
