/*
 * Calculates a crew's working time from begin, end, pause and the number of employees. The
 * controls are shared between named fields, which the methods use, and one matrix group, which the
 * form stores beside the sum. Changed times go through `updateDuration` and changed numbers
 * through `sysempqualcntChanged`; both end in `calcTotalTime`, which multiplies the duration of
 * one employee. With qualification labels the total number is derived from their counts.
 */
import { AbstractFormField, NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { Control } from '../../../../_services/form-engine/controls/control';
import { ControlGroup, ControlList } from '../../../../_services/form-engine/controls/control-group';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import { addAmounts, toAmount } from '../../../../_util/functions/to-amount';
import { isArray, isDict, toText } from '../../../../_util/functions/values';

const SUM = 'systimematrixsum';
const MATRIX = 'sysartimemaxtrix';

/** A crew's begin, end and pause with the time of all together, also for each qualification. */
export class TimeMatrixFormField extends AbstractFormField {
  /**
   * Must stay first: the initializers below read the labels to decide which controls they create.
   */
  readonly splitEmpQualLabels = this.element.list('splitEmpQualLabels');
  readonly sumControl = this.cell('00:00');
  readonly fromControl = this.cell();
  readonly toControl = this.cell();
  /** Of one employee. */
  readonly durationControl = this.cell();
  /** In minutes. */
  readonly pauseControl = this.cell(0);
  /**
   * With labels the number is the total of the counts, which start at 0. Without them the user
   * enters it, starting from one employee.
   */
  readonly empCountControl = this.cell(this.splitEmpQualLabels.length ? 0 : 1);
  readonly empQualCountControl = this.cells(0);
  readonly empQualDurControl = this.cells('00:00');
  private readonly matrix = new ControlGroup([
    ['id', this.cell(0)],
    ['from', this.fromControl],
    ['to', this.toControl],
    ['duration', this.durationControl],
    ['pause', this.pauseControl],
    ...(this.splitEmpQualLabels.length ? this.qualifications() : []),
    ['sysempcnt', this.empCountControl],
  ]);
  /**
   * The form stores a list, but it holds this one block.
   */
  private readonly matrixArray = new ControlList([this.matrix]);

  override generateFormControl(): NamedControl[] {
    // A derived total must not be typed over.
    this.empCountControl.disabled = this.splitEmpQualLabels.length > 0;
    return this.getFormControls();
  }

  override getFormControls(): NamedControl[] {
    return [
      [SUM, this.sumControl],
      [MATRIX, this.matrixArray],
    ];
  }

  override updateValue(values: Values, _restored: boolean): void {
    const stored = valueIn(values, this.name);
    // Takes just the first block. Anything that is no list, or holds no object at its start,
    // leaves the controls as they are.
    const [block] = isArray(stored) ? stored : [];
    if (!isDict(block)) return;
    // The id is forced to 0, whatever was stored, as there is a single block.
    this.matrix.patch({ ...block, id: 0 });
    const sum = valueIn(values, SUM);
    // From another form only the block comes.
    if (this.isRef) this.calcTotalTime();
    else if (sum) this.sumControl.set(sum);
  }

  /** After a change of begin, end or pause. A shift past midnight is negative. */
  updateDuration(): void {
    const [from, to] = [toText(this.fromControl.value), toText(this.toControl.value)];
    // If either time is missing, a duration that came from elsewhere stays and is still multiplied
    // below.
    if (from && to) {
      const pause = (toAmount(this.pauseControl.value) ?? 0) / 60;
      // Counts in hours, so the pause is divided by 60: 16 - 7.25 - 0.75 = 8, which becomes 08:00.
      const duration = this.timeSpanToNumber(to) - this.timeSpanToNumber(from) - pause;
      this.durationControl.set(this.numberToTimespan(duration));
    }
    this.calcTotalTime();
  }

  /** After a change of a number of employees. */
  sysempqualcntChanged(): void {
    const counts = this.splitEmpQualLabels.map((label) => this.countOf(label));
    // Without labels there is nothing to add up, and the number entered by the user must not be
    // overwritten.
    if (counts.length) this.empCountControl.set(addAmounts(...counts));
    this.calcTotalTime();
  }

  /** Without employees the sums stay as they are. */
  private calcTotalTime(): void {
    const duration = toText(this.durationControl.value);
    const count = toAmount(this.empCountControl.value);
    if (!duration || !count) return;
    // With 08:00 and the counts 2 and 1 the qualifications get 16:00 and 08:00, and the sum for 3
    // becomes 24:00.
    const timeOf = (employees: number) => this.numberToTimespan(this.timeSpanToNumber(duration) * employees);
    for (const label of this.splitEmpQualLabels)
      this.empQualDurControl.get(label)?.patch(timeOf(this.countOf(label)));
    this.sumControl.set(timeOf(count));
  }

  /**
   * A count that is empty or no number is taken as 0.
   */
  private countOf(label: string): number {
    return toAmount(this.empQualCountControl.valueAt(label)) ?? 0;
  }

  private cell(value?: unknown): Control<unknown> {
    return new Control(value, this.generateValidators());
  }

  private cells(value: unknown): ControlGroup {
    return new ControlGroup(this.splitEmpQualLabels.map((label) => [label, this.cell(value)]));
  }

  private qualifications(): NamedControl[] {
    return [
      ['sysempqualcnt', this.empQualCountControl],
      ['sysempqualdur', this.empQualDurControl],
    ];
  }
}
