/*
 * Builds one group for each job of a stop, holding a list with one row for each order item, and
 * lays the stored values over these rows. Amounts start as ordered, so the driver only enters
 * differences; scanning instead counts the goods up from zero and marks the row as checked or as a
 * complaint. The columns named by toggle and delivered steer the checks, the lock on the complaint
 * and the decision to abort the distribution. The number of checked rows also sets the badge of
 * the stop.
 */
import type { KEZObject } from '../../../../_model/kez-object';
import type { Material } from '../../../../_model/material';
import { OrderItem, OrderItemType } from '../../../../_model/order-item';
import type { Servicejob } from '../../../../_model/servicejob';
import { hasGainedJob, TourStop } from '../../../../_model/tour-stop';
import type { BadgesService } from '../../../../_services/badges/badges.service';
import type { ClientStateService } from '../../../../_services/client-state/client-state.service';
import { CompletionSound } from '../../../../_services/form-engine/completion-sound';
import type { Check } from '../../../../_services/form-engine/controls/control';
import { Control } from '../../../../_services/form-engine/controls/control';
import {
  ControlGroup,
  ControlList,
  groupsIn,
} from '../../../../_services/form-engine/controls/control-group';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { jobGroup, jobOf, submittedJobGroup } from '../../../../_services/form-engine/job-group';
import { storedRows } from '../../../../_services/form-engine/stored-rows';
import type { HapticsService } from '../../../../_services/haptics/haptics.service';
import type { MaterialsService } from '../../../../_services/materials/materials.service';
import type { OrderItemsService } from '../../../../_services/order-items/order-items.service';
import type { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import { convertStringBool } from '../../../../_util/functions/convert-string-bool';
import { sortedByText } from '../../../../_util/functions/sorted-by-text';
import { toAmount } from '../../../../_util/functions/to-amount';
import { dictsIn, isValueSet, toText } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import type { ScannedArticle } from '../../rows/scanned-rows-view';
import { isSameAmount } from '../order-items/order-item-amounts';
import {
  createCustomQEVChangedValidator,
  createNeedsChangeBasedOnReasonValidator,
  createRequiredBasedOnReasonValidator,
} from '../order-items/order-item-checks';
import {
  MATERIAL_PREFIX,
  OrderItemColumn,
  readCodes,
  ReclamationColumn,
} from '../order-items/order-item-columns';
import { OrderItemRowsFormField } from '../order-items/order-item-rows-form-field';

/**
 * Key of the list of rows within a job's group. Building, reading and restoring share it, and it
 * is also the key in stored forms.
 */
const ROWS = 'orderitems';

/** The delivery to the jobs of a stop: the driver checks off what was ordered, and notes what differs. */
export class OrderItemsFormField extends OrderItemRowsFormField {
  readonly showSjobGroupHeader = this.element.flag('showSjobGroupHeader');
  readonly showCheckAllButton = this.element.flag('showCheckAllButton');
  readonly showUncheckAllButton = this.element.flag('showUncheckAllButton');
  private readonly filterForType = this.element.attribute('filterForType') ?? OrderItemType.DEFAULT;
  private readonly useCustomQEVValidator = this.element.flag('useCustomQEVValidator');
  private readonly abortDistributionIfNoReclamation = this.element.flag('abortDistributionIfNoReclamation');
  /**
   * If this is empty, checksOf adds no check that ties the amount to the reason.
   */
  private readonly codesForOtherAmount = readCodes(
    this.element.attribute('requiredAmountDeliverChangeReasonCodes'),
    ',',
  );
  /** Of several columns of a type the last counts. */
  private readonly toggle = this.fieldMatrix.findLast(({ type }) => type === 'reclamation')?.name;
  /**
   * Like the other fields here it is set only after super() has returned. If the base constructor
   * called checksOf, it would find undefined and leave out the checks below.
   */
  private readonly delivered = this.fieldMatrix.findLast(({ type }) => type === 'amtdlv')?.name;
  private readonly sound: CompletionSound;

  constructor(
    element: XmlElement,
    context: FieldContext,
    private readonly clientState: ClientStateService,
    private readonly servicejobs: ServicejobsService,
    private readonly orderItems: OrderItemsService,
    materials: MaterialsService,
    haptics: HapticsService,
  ) {
    super(
      element,
      context,
      { flag: 'formpi_orderitems_checklist', amountLabel: 'Bestellmenge', noReason: null },
      materials,
    );
    this.sound = new CompletionSound(element, haptics, context.logger);
  }

  override get itemRows(): readonly ControlGroup[] {
    return this.rows.flatMap((job) => this.rowsOf(job));
  }

  rowsOf(job: ControlGroup): readonly ControlGroup[] {
    return groupsIn(job, ROWS);
  }

  override updateValue(values: Values, _restored: boolean): void {
    const groups = dictsIn(valueIn(values, this.name));
    // Pairs the present jobs with their stored groups by job. The rows are taken out of each group
    // and restored one by one, while the other details are patched into the job directly.
    const pairs = storedRows(this.rows, groups, jobOf);
    for (const [job, { [ROWS]: rows, ...details }] of pairs) {
      job.patch(details);
      this.restoreRows(this.rowsOf(job), rows);
    }
    if (!this.booked) return;
    // The driver may be at another stop by now, whose goods are no part of what is changed.
    const present = new Map([...pairs].map(([job, group]) => [group, job]));
    // The list takes the stored order and extent. If A and B are stored and B and C are present, A
    // is built from its stored data, B keeps its present group and C drops out.
    this.list.replace(
      groups.map((group) => present.get(group) ?? submittedJobGroup(ROWS, group, (row) => this.row(row))),
    );
  }

  override isRequiredAsDependentForm(): boolean {
    return this.itemRows.length > 0;
  }

  /**
   * With the setting on, the distribution is aborted if no row is marked as a complaint, and also
   * if there is no complaint column at all.
   */
  override shouldAbortDistribution(): boolean {
    if (!this.abortDistributionIfNoReclamation) return false;
    const { toggle } = this;
    return toggle === undefined || !this.itemRows.some((row) => convertStringBool(row.valueAt(toggle)));
  }

  override async updateBadgeService(object: KEZObject, badges: BadgesService): Promise<void> {
    const rows = this.itemRows;
    const checked = rows.filter((row) => row.valueAt('checked') === true).length;
    // The office may have changed the stop, and with it its key, since the form was opened.
    const present =
      object instanceof TourStop ? this.clientState.getKezObjectForForm(object.id.objRef, object.id) : object;
    // A stop that can no longer be found leaves the badges as they are.
    if (!present) return;
    const key = present.getDynFormDataKey();
    // A job gained since the form was opened has no rows here, so even a fully checked list does
    // not count as finished.
    const isFinished = checked === rows.length && !hasGainedJob(object, present);
    // Copies the other entries without the one of this stop, so the current state of the badges is
    // not changed in place.
    const { [key]: _former, ...others } = badges.badges$.value.orderitemcheckliststate ?? {};
    // With five rows, none checked removes the entry, two give STARTED, and five give FINISHED
    // unless a job was gained.
    await badges.setOrderItemsChecklistStateBadge(
      checked ? { ...others, [key]: isFinished ? 'FINISHED' : 'STARTED' } : others,
    );
  }

  checkAll(isChecked: boolean): void {
    for (const row of this.itemRows) row.get('checked')?.patch(isChecked);
  }

  /** A row is a complaint until all of its goods are scanned. */
  override itemWithGtinScanned(code: ScannedArticle): ControlGroup | undefined {
    const row = this.rowOf(code);
    // The scan is refused for an unknown article, for a row without both amounts and for one
    // already checked, so a complete row is not counted further.
    if (!row?.get('amtord') || !row.get('amtdlv') || row.valueAt('checked') === true) return undefined;
    const [ordered, delivered = 0, weight = 0] = ['amtord', 'amtdlv', 'amtbillingdlv'].map((name) =>
      toAmount(row.valueAt(name)),
    );
    const reclamation = row.get('reclamation');
    // The delivered amount starts as the ordered one, so with 3 ordered the first scan would count
    // on top of 3 unless it began at 0. The first scan is recognised by a complaint that is still
    // false, or without that control by equal amounts. An incomplete count sets the complaint to
    // true below, so the next scan adds to it.
    const isFirst = reclamation ? reclamation.raw() === false : delivered === ordered;
    this.count(row, isFirst ? { delivered: 0, weight: 0 } : { delivered, weight }, code);
    // Read again from the row, since count has just changed it.
    const isComplete = isSameAmount(row.valueAt('amtdlv'), ordered);
    row.get('checked')?.patch(isComplete);
    reclamation?.patch(!isComplete);
    if (isComplete) void this.sound.play();
    return row;
  }

  /** Once the price or the amount differs, whether that is a complaint is settled. */
  override isReclamationLocked(row: ControlGroup): boolean {
    const { delivered } = this;
    if (!this.useCustomQEVValidator || !delivered || !this.hasPriceAndAmount(row)) return false;
    // A price changed through a reduction does not lock the complaint: 8 instead of 10 leaves it
    // open if posvaluereduction is set. A differing amount, such as 4 of 5, locks it in either
    // case.
    const isReduced = isValueSet(row.valueAt('posvaluereduction'));
    return (
      (!isReduced && !isSameAmount(row.valueAt('posvalue'), row.valueAt('origposvalue'))) ||
      !isSameAmount(row.valueAt(delivered), row.valueAt('amtord'))
    );
  }

  /** A value that the order item has lost stays as it was stored. */
  protected override isPresentValue(name: string, row: ControlGroup, stored: Values): boolean {
    return super.isPresentValue(name, row, stored) && isValueSet(row.valueAt(name));
  }

  protected override firstRows(): ControlGroup[] {
    // The due jobs of the context come first, even if that list is empty. The jobs of the current
    // tour stop are looked up only if the context has none to give.
    const jobs =
      this.context.stopJobs?.due ??
      this.servicejobs.getServiceJobsForTourStopId(this.clientState.theState.value?.tourStopId);
    return jobs.map((job) => {
      const rows = this.itemsOf(job).map((item) => this.generateOrderItemGroup(item));
      return jobGroup(job, [ROWS, new ControlList(rows)]);
    });
  }

  protected override generateOrderItemGroup(item: OrderItem): ControlGroup {
    const row = super.generateOrderItemGroup(item);
    // Only the controls of the configured columns are disabled, and only if the field is a
    // reference; otherwise the loop runs over an empty list.
    for (const { name } of this.isRef ? this.fieldMatrix : []) {
      const control = row.get(name);
      if (control) control.disabled = true;
    }
    return row;
  }

  protected override fixedValues(item: OrderItem, article: Material | undefined): Values {
    return {
      ...super.fixedValues(item, article),
      weighttolerance: article?.weightTolerance,
      puamount: article?.puamount,
    };
  }

  /** Unless the driver says otherwise, everything is delivered as it was ordered. */
  protected override firstValue(
    column: OrderItemColumn,
    item: OrderItem,
    article: Material | undefined,
  ): unknown {
    if (column.type === 'amtdlv') return item.amtord;
    if (column.type !== 'amtbillingdlv') return super.firstValue(column, item, article);
    // Goods that are weighed start without a billing amount, to be entered later. For others it is
    // calculated from the amount per unit in the article and the ordered amount.
    return convertStringBool(article?.isweighingmaterial)
      ? null
      : this.amounts.orderedBillingAmount(article?.puamount, item.amtord);
  }

  protected override checksOf(column: OrderItemColumn): Check[] {
    const checks = super.checksOf(column);
    const { toggle, delivered } = this;
    // The checks below compare the delivered amount with the ordered one depending on the
    // complaint, so without these three columns only the inherited checks apply.
    if (!toggle || !delivered || !this.hasColumn('amtord')) return checks;
    // Price and amount check each other: each control gets its own original value to compare with,
    // followed by the names of the other pair. That way a check can take both differences into
    // account.
    if (this.useCustomQEVValidator && this.hasColumn('posvalue')) {
      const price = ['posvalue', 'origposvalue'] as const;
      const amount = [delivered, 'amtord'] as const;
      if (column.name === 'posvalue')
        checks.push(createCustomQEVChangedValidator(toggle, 'origposvalue', ...amount));
      if (column.name === delivered) checks.push(createCustomQEVChangedValidator(toggle, 'amtord', ...price));
    }
    if (column.name === delivered && this.codesForOtherAmount.length)
      checks.push(createNeedsChangeBasedOnReasonValidator(toggle, 'amtord', this.codesForOtherAmount));
    return checks;
  }

  protected override checksOfReclamation(column: ReclamationColumn): Check[] {
    const { toggle } = this;
    if (!toggle) return [];
    const { required, requiredIfReasonCode: codes } = column;
    // Looked up through the parent at the time of the check, because the checks are created per
    // column, before there is a row to refer to.
    const isComplaint = (control: Control) => control.parent?.get(toggle);
    return [
      ...(required
        ? [
            (control: Control) => {
              const complaint = isComplaint(control);
              // A row without a complaint control yields no error here.
              return complaint instanceof Control
                ? this.customRequiredIfValidator(complaint)(control)
                : undefined;
            },
          ]
        : []),
      ...(codes.length ? [createRequiredBasedOnReasonValidator(toggle, codes)] : []),
    ];
  }

  private itemsOf(job: Servicejob): OrderItem[] {
    // Alternative articles and driving sales are left out, and of the rest only the configured
    // type remains.
    const items = this.orderItems
      .getOrderItemsByServicejobId(job.id)
      .filter(({ isAlternativeArticle, isDrivingSale }) => !isAlternativeArticle && !isDrivingSale);
    return this.sorted(items).filter(({ type }) => type === this.filterForType);
  }

  private sorted(items: readonly OrderItem[]): OrderItem[] {
    const { element } = this;
    const sortKey = element.attribute('sortKey');
    if (!sortKey) {
      // The later sort weighs more: items end up by subgroup, and by name within the same
      // subgroup. This needs a sort that keeps equal items in their order.
      const byName = sortedByText(items, (item) => this.articleOf(item)?.name);
      return sortedByText(byName, (item) => this.articleOf(item)?.subgroupname);
    }
    // A missing order counts as ascending; any value other than ASC sorts descending.
    const by = (list: readonly OrderItem[], key: string, order: string | undefined) =>
      sortedByText(list, (item) => this.sortText(item, key), order === undefined || order === 'ASC' ? 1 : -1);
    const secondary = element.attribute('secondarySortKey');
    // The secondary key has to be sorted first, so that its order survives among items that are
    // equal in the main key.
    const inner = secondary ? by(items, secondary, element.attribute('secondarySortOrder')) : items;
    return by(inner, sortKey, element.attribute('sortOrder'));
  }

  private sortText(item: OrderItem, key: string): string {
    // A key with the material prefix is read from the article's data, without the prefix; any
    // other key comes from the order item itself.
    return toText(
      key.startsWith(MATERIAL_PREFIX)
        ? this.materials
            .getMaterialById(item.material?.id)
            ?.getValueFromDatabag(key.slice(MATERIAL_PREFIX.length))
        : item.getValueFromDatabag(key),
    );
  }

  private hasPriceAndAmount(row: ControlGroup): boolean {
    // Without an original price, or without either column, there is nothing to compare and the
    // complaint stays unlocked.
    return isValueSet(row.valueAt('origposvalue')) && this.hasColumn('posvalue') && this.hasColumn('amtord');
  }

  private hasColumn(wanted: string): boolean {
    return this.fieldMatrix.some(({ name }) => name === wanted);
  }
}
