import type { NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { Control } from '../../../../_services/form-engine/controls/control';
import { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { SearchableAbstractFormField } from '../../../../_services/form-engine/searchable-abstract-form-field';
import { isArray, isDict, isValueSet, toText } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';

export interface DayColumn {
  readonly name: string;
  readonly label: string;
  /** Shown only on demand, such as the weekend. */
  readonly optional: boolean;
}

const WORKING_DAYS = { colNames: 'mo,di,mi,do,fr', colLabels: 'Mo,Di,Mi,Do,Fr' };
export const POSTFIX_OPTIONALS_VISIBLE = '_optionals_visible';

/** A field with a row for each person or article and a column for each day. */
export abstract class WeekFormField extends SearchableAbstractFormField {
  readonly colMatrix: readonly DayColumn[];
  readonly rowLabel = this.element.attribute('rowLabel') ?? 'Mitarbeiter';
  /** Both in pixels. Without them the table fits itself to the screen. */
  readonly rowLabelWidth = this.element.number('rowLabelWidth');
  readonly cellWidth = this.element.number('cellWidth');
  readonly allowCompletionAid = this.element.flag('allowCompletionAid');
  readonly completionAidIcon = toText(this.element.value('completionAidIcon') ?? 'sparkles');
  readonly optionalsVisibileControl = new Control<unknown>(false);
  /** What the completion aid copies; everything when it is empty. */
  protected readonly completionAidAttributes = this.element.list('completionAidCopyAttributes');
  private readonly externalOptionalReference = this.element.attribute('externalOptionalReference');
  /** Only the first rows that reach the field count. */
  private hasTakenRows = false;
  /** The stem of the field's texts. */
  abstract readonly texts: string;
  /** The control with the name of each row. */
  abstract readonly nameControl: string;

  constructor(element: XmlElement, context: FieldContext) {
    super(element, context);
    this.colMatrix = readDays(element);
  }

  get hasOptionalColumns(): boolean {
    return this.colMatrix.some(({ optional }) => optional);
  }

  /** The control that says whether the optional days are shown. Several fields may share one. */
  getOptionalVisibileName(): string {
    return this.externalOptionalReference ?? this.name.replace(/^sysar/, '') + POSTFIX_OPTIONALS_VISIBLE;
  }

  override updateValue(values: Values, restored: boolean): void {
    if (restored) {
      this.list.replace([]);
      this.hasTakenRows = false;
    }
    const rows = valueIn(values, this.name);
    if (isArray(rows) && rows.length && this.takesRows() && !this.isOwn(rows)) {
      this.hasTakenRows = true;
      const taken = rows.filter(isDict).map((row) => this.row(restored ? row : this.delivered(row)));
      this.list.push(...taken);
    }
    const areOptionalsVisible = valueIn(values, this.getOptionalVisibileName());
    if (areOptionalsVisible) this.optionalsVisibileControl.set(areOptionalsVisible);
  }

  /** An entered 0 comes back empty only for whoever goes on filling in the form. */
  override takeAsEntered(values: Values): void {
    this.list.patch(valueIn(values, this.name));
  }

  dayOf(row: ControlGroup, { name }: DayColumn): ControlGroup {
    const days = row.get('days');
    const day = days instanceof ControlGroup ? days.get(name) : undefined;
    return day instanceof ControlGroup ? day : new ControlGroup();
  }

  /** The completion aid: a day of the first row goes into all rows, emptied values included. */
  copyFirstRow(day: DayColumn): void {
    const [first] = this.rows;
    if (!first) return;
    const values = Object.entries(this.dayOf(first, day).raw());
    const names = this.completionAidAttributes;
    const copied = names.length ? values.filter(([name]) => names.includes(name)) : values;
    this.context.logger.log(
      'WeekFormField',
      `- copies ${names.length ? 'some' : 'all'} values of a day`,
      copied,
    );
    for (const row of this.rows) this.dayOf(row, day).patch(Object.fromEntries(copied));
  }

  /** As it stands in the question before the row goes. */
  abstract describe(row: ControlGroup): string;
  /** Whose row it is. */
  protected abstract ownControls(row: Values): NamedControl[];
  protected abstract day(values: Values): NamedControl[];
  /** What is taken of a row that a data task brings. */
  protected abstract delivered(row: Values): Values;

  protected takesRows(): boolean {
    return !this.hasTakenRows;
  }

  protected override row(values: Values): ControlGroup {
    const kezId = valueIn(values, 'kezid');
    return new ControlGroup([
      ...(isValueSet(kezId) ? [['kezid', new Control(kezId)] as const] : []),
      ...this.ownControls(values),
      ['days', new ControlGroup(this.daysOf(values, (day) => new ControlGroup(this.day(day))))],
    ]);
  }

  /** With each of the columns, also where the values lack it. */
  protected daysOf<T>(row: Values, make: (day: Values) => T): (readonly [string, T])[] {
    const days = valueIn(row, 'days');
    return this.colMatrix.map(({ name }) => {
      const day = isDict(days) ? valueIn(days, name) : undefined;
      return [name, make(isDict(day) ? day : {})] as const;
    });
  }

  protected override furtherControls(): NamedControl[] {
    return this.externalOptionalReference
      ? []
      : [[this.getOptionalVisibileName(), this.optionalsVisibileControl]];
  }
}

/** "mo,di#sa": those after the "#" are optional. */
function readDays(element: XmlElement): DayColumn[] {
  const read = (name: keyof typeof WORKING_DAYS) =>
    (element.attribute(name) ?? WORKING_DAYS[name]).split('#').map((part) => part.split(','));
  const labels = read('colLabels');
  return read('colNames')
    .slice(0, 2)
    .flatMap((names, part) =>
      names.map((name, index) => ({ name, label: labels[part]?.[index] ?? '', optional: part === 1 })),
    );
}
