/*
 * Tests the three lists of goods in a vehicle, from the markup of a field to the values of the
 * form and the rendered rows. For each form, open() builds a catalogue and order items, has the
 * real stockOfTour turn them into a stock, and replaces the other services with small fakes. Tests
 * then scan, patch or click, and read the values afresh through rows(). The arrays failures and
 * sounds are shared by all tests and emptied by each open(), so they must be read before the next
 * one.
 */
import { ErrorHandler } from '@angular/core';
import { PopoverController } from '@ionic/angular/popover-controller';
import { BehaviorSubject } from 'rxjs';
import { TestForm } from '../../../../../testing/form-fields';
import type { KEZObject } from '../../../../_model/kez-object';
import type { KEZObjectId } from '../../../../_model/kez-object-id';
import { Material } from '../../../../_model/material';
import { OrderItem } from '../../../../_model/order-item';
import { Tour } from '../../../../_model/tour';
import { ActionInterpreterService } from '../../../../_services/action-interpreter/action-interpreter.service';
import { AppParameterService } from '../../../../_services/app-parameter/app-parameter.service';
import { BarcodeParser } from '../../../../_services/barcode-parser/barcode-parser';
import { BranchTypesService } from '../../../../_services/branch-types/branch-types.service';
import { BranchesService } from '../../../../_services/branches/branches.service';
import { ClientStateService } from '../../../../_services/client-state/client-state.service';
import type { Values } from '../../../../_services/form-engine/controls/control-node';
import { DynFormStateKeys } from '../../../../_services/form-engine/dyn-form-state';
import { HapticsService } from '../../../../_services/haptics/haptics.service';
import { MaterialsService } from '../../../../_services/materials/materials.service';
import { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import { stockOfTour } from '../../../../_services/stock/stock-of-tour';
import { StockService } from '../../../../_services/stock/stock.service';
import { ToastService } from '../../../../_services/toast/toast.service';
import { Choices } from '../../rows/choices';
import { StockRowsFormField } from './stock-rows-form-field';

const [CRATE, CHEESE, WINE] = ['4006381333931', '4012345678918', '4012345678901'];
/**
 * The articles differ in what the lists depend on. Crate has a factor, so 3 pieces are billed as 3
 * × 0.333 = 0.999; Cheese is weighed; Wine has neither a factor nor a subgroup. Article 99 is the
 * placeholder for ids that the catalogue lacks, such as 77.
 */
const ARTICLES = [
  {
    id: 1,
    label: 'Crate',
    subgroupname: 'drinks',
    groupid: 'B',
    puamount: 0.333,
    puinfo: 'crate',
    ean: CRATE,
  },
  { id: 2, label: 'Cheese', subgroupname: 'Dairy', groupid: 'B', isweighingmaterial: 'true', ean: CHEESE },
  { id: 3, label: 'Wine', groupid: 'A', unit: 'l', ean: WINE },
  { id: 99, label: 'Unknown article', subgroupname: 'Others', isplaceholdermaterial: true },
];

/** An order item: its article and what is ordered of it. */
type Ordered = [article: number, amtord: number, more?: object];
/**
 * Used by each test that gives no load of its own. In the lists the order becomes another one,
 * since the rows are sorted by group.
 */
const LOAD: readonly Ordered[] = [
  [1, 3],
  [2, 4],
  [3, 2],
];

/**
 * The client state names this tour as the running one, so a form about a tour with another id
 * belongs to an earlier one.
 */
const CURRENT_TOUR = Tour.fromDto({ id: 9, label: 'T9' });

interface Given {
  load?: readonly Ordered[];
  /**
   * Undefined opens the form without stored values. Anything else becomes the value of rows, along
   * with a rows_filter of true.
   */
  stored?: unknown;
  /**
   * False takes article 99 out of the catalogue, so that an unknown article can't fall back on it.
   */
  hasPlaceholder?: boolean;
  /** What the form is about. */
  object?: KEZObject;
}

const failures: unknown[] = [];
const sounds: unknown[] = [];

async function open(xml: string, { load = LOAD, stored, hasPlaceholder = true, object }: Given = {}) {
  // Emptied in place, because the fakes push into these same two arrays.
  failures.length = sounds.length = 0;
  const used = (provide: unknown, useValue: unknown) => ({ provide, useValue });
  // The ean becomes an identifier with the syscode that scan() sends too; the placeholder has none
  // and can't be scanned.
  const materials = ARTICLES.filter(({ id }) => id !== 99 || hasPlaceholder).map(({ ean, ...article }) => {
    const record = { ...article, itemidentifier: ean ? [{ label: ean, syscode: 'NOTHING' }] : [] };
    return Material.fromDto(record);
  });
  // Serves both the making of the stock and MaterialsService, so that rows and scans meet the same
  // Material objects.
  const catalogue = {
    getMaterialById: (id?: KEZObjectId) => materials.find((each) => each.id.kezId === id?.kezId),
    getUnknownMaterialPlaceholder: () => materials.find((each) => each.isPlaceholderMaterial),
  };
  // Ids count up from 700 and positions in steps of ten: the second item is 701 at '10'. The
  // order's own names, 'Item 77' and 'Article 77', differ so that a test can tell which of them a
  // row shows. What more holds is spread last and wins over the defaults.
  const items = load.map(([article, amtord, more], index) =>
    OrderItem.fromDto({
      id: 700 + index,
      label: `Item ${article}`,
      material: { id: article, label: `Article ${article}` },
      posidx: String(index * 10),
      amtord,
      posvalue: 12.5,
      ...more,
    }),
  );
  const form = await TestForm.open(xml, {
    stored: stored === undefined ? undefined : { rows: stored, rows_filter: true },
    object,
    providers: [
      used(ClientStateService, { theState: new BehaviorSubject({ tourId: CURRENT_TOUR.id }) }),
      used(StockService, { stock$: new BehaviorSubject(stockOfTour(items, [], catalogue)) }),
      used(MaterialsService, catalogue),
      used(ServicejobsService, {
        // The id of the job is passed on as that of its branch and of the branch type, where 1
        // alone is a VIP. An item with job 1 is thus for a VIP customer.
        getServiceJobById: ({ kezId }: KEZObjectId) => ({ leadingBranch: { id: { kezId } } }),
      }),
      used(BranchesService, { getBranchById: (id: KEZObjectId) => ({ branchType: { id } }) }),
      used(BranchTypesService, { getBranchTypeById: (id?: KEZObjectId) => ({ isVip: id?.kezId === 1 }) }),
      used(HapticsService, { playAudioFeedback: async (sound: unknown) => void sounds.push(sound) }),
      used(ErrorHandler, { handleError: (error: unknown) => void failures.push(error) }),
      used(AppParameterService, { appParameters$: { value: undefined } }),
      used(ToastService, {}),
      used(BarcodeParser, []),
      used(ActionInterpreterService, {}),
      used(PopoverController, {}),
      used(Choices, {
        // The label repeats the reason type asked for, which lets a test see which type the field
        // has used.
        reasonsOf: (type: string) => () => [{ value: 5, label: type }],
        reasonForId: (id: unknown) => `reason ${String(id)}`,
      }),
    ],
  });
  const field = form.field('rows', StockRowsFormField);
  // Gives whether a row has taken the article. Weighed goods bring their kilos along.
  const scan = (gtin: string | undefined, kilos?: number) =>
    field.itemWithGtinScanned({ gtin: gtin ?? '', syscode: 'NOTHING', kilos }) !== undefined;
  // A function, so that each call sees the values of that moment and not those at opening.
  return { form, field, scan, rows: () => form.values['rows'] as Values[] };
}

const headings = (element: HTMLElement) =>
  [...element.querySelectorAll('h3')].map(({ textContent }) => textContent.trim());

describe('the check of the load', () => {
  const check = (attributes = '') => `<field name="rows" type="stockchecklist" ${attributes}/>`;
  // Puts the rows of all groups into one list in the order of the groups, so that index 3 below is
  // the Wine and the last one the Crate.
  const itemsIn = (groups: Values[]) => groups.flatMap(({ items }) => items as Values[]);

  it('has what was loaded, in groups, and hands it over', async () => {
    // The item of type OITRT must not count: Wine stays at 2 and doesn't become 6. The two items
    // of article 77 both turn into placeholders, yet remain two rows.
    const ordered: Ordered[] = [...LOAD, [3, 4, { type: 'OITRT' }], [77, 1], [77, 2]];
    const { form, rows } = await open(check(), { load: ordered });
    // Capital letters sort before small ones, which puts 'drinks' behind 'Unbekannt'. Wine has no
    // subgroup and gets that heading.
    expect(rows().map(({ groupName, items }) => [groupName, (items as Values[]).length])).toEqual([
      ['Dairy', 1],
      ['Others', 2],
      ['Unbekannt', 1],
      ['drinks', 1],
    ]);
    // The amount billed is rounded: 3 × 0.333 = 0.999 becomes 1.
    expect(itemsIn(rows()).at(-1)).toMatchObject({
      ...{ matid: 1, kezid: 1, puamount: 0.333, puinfo: 'crate', amt: 3, amtbilling: 1 },
      ...{ checked: false, correction: null, label: 'Crate' },
    });
    // Without a factor nobody knows what is billed.
    expect(itemsIn(rows())[3]).toMatchObject({ matid: 3, amt: 2, amtbilling: null });
    expect(form.values).toMatchObject({
      ...{ formpi_stock_checklist: true, formpi_stock_checklist_key: 'rows', rows_filter: false },
    });
    // Nothing is ticked yet, so the form can't be complete.
    expect(form.group.valid()).toBe(false);
  });

  it.each([
    ['vip', [1]],
    ['nonvip', [2, 3]],
    ['other', [1, 2, 3]],
  ])('of %s customers has only their goods', async (source, articles) => {
    // Each item gets a job with the id of its article, which makes the Crate the one thing ordered
    // by a VIP.
    const load = LOAD.map(([id, amount]): Ordered => [id, amount, { servicejob: { id, label: 'Job' } }]);
    const { rows } = await open(check(`source="${source}"`), { load });
    expect(itemsIn(rows()).map(({ matid }) => matid)).toEqual(expect.arrayContaining(articles));
    // arrayContaining accepts additional entries, so the length has to rule them out.
    expect(itemsIn(rows())).toHaveLength(articles.length);
  });

  it('lists articles that nobody knows under what the order says', async () => {
    // With neither the article nor a placeholder in the catalogue, id and label come from the
    // material in the order, hence 'Article 77' and not 'Item 77'.
    const { rows } = await open(check(), { load: [[77, 1]], hasPlaceholder: false });
    expect(itemsIn(rows())).toMatchObject([{ matid: 77, label: 'Article 77', amt: 1 }]);
  });

  it('counts scans down to a checked row', async () => {
    const { scan, rows } = await open(check());
    const crate = () => itemsIn(rows()).find(({ matid }) => matid === 1);
    const seen = [];
    // One scan more than the 3 crates loaded. The missing amount goes from 2 to 1 to null, the
    // third scan ticks the row, and the fourth is refused and changes nothing.
    for (let count = 0; count < 4; count++) {
      const isTaken = scan(CRATE);
      seen.push([isTaken, crate()?.['correction'], crate()?.['checked']]);
    }
    expect(seen).toEqual([
      [true, 2, false],
      [true, 1, false],
      [true, null, true],
      [false, null, true],
    ]);
    // An unknown code is refused without a sound, so the one sound is from ticking the row. This
    // has to be read before the next open() empties the array.
    expect([scan('1'), sounds]).toEqual([false, ['toggle']]);
    // Without columns for the tick and the missing amount there is nothing to count in, and the
    // scan isn't taken.
    expect((await open(check('fieldNames="label" fieldTypes="label"'))).scan(CRATE)).toBe(false);
  });

  it('keeps what was entered, each for one row, and takes the amounts of now', async () => {
    // Three stored rows share the id of the placeholder, but the load has two such rows. They are
    // given out in order, one each, and the third with its 7 is left over.
    const stored = [
      {
        groupName: 'Others',
        items: [
          { matid: 99, correction: 2, checked: true, amt: 9 },
          { matid: 99, correction: 1, checked: false },
          { matid: 99, correction: 7 },
        ],
      },
      { groupName: 'gone', items: [{ matid: 1, checked: true }] },
    ];
    // Articles 77 and 78 are both unknown and become 99, so their id can't tell them apart. The
    // amounts 3 and 4 show which row is which.
    const load: Ordered[] = [
      [77, 3],
      [78, 4],
      [1, 1],
    ];
    const { form, rows } = await open(check(), { load, stored });
    // The amt of 9 gives way to the current 3. The Crate stays unticked, because its stored row is
    // in the group 'gone', which the load doesn't have.
    expect(itemsIn(rows())).toMatchObject([
      { amt: 3, correction: 2, checked: true },
      { amt: 4, correction: 1, checked: false },
      { amt: 1, correction: null, checked: false },
    ]);
    // The stored filter survives; without stored values it starts as false, as the first test
    // shows.
    expect(form.values['rows_filter']).toBe(true);
  });

  it('still has the goods of its own tour when another one has begun', async () => {
    const stored = [{ groupName: 'Dairy', items: [{ matid: 2, checked: true, amt: 4, correction: 1 }] }];
    const load: Ordered[] = [[2, 7]];
    // Tour 8 isn't the running one, so the stored 4 stays although the stock now has 7. With tour
    // 9 the same values give 7, and the tick and the correction are kept in both cases.
    const earlier = await open(check(), { load, stored, object: Tour.fromDto({ id: 8, label: 'T8' }) });
    expect(itemsIn(earlier.rows())).toMatchObject([{ matid: 2, checked: true, amt: 4, correction: 1 }]);
    const current = await open(check(), { load, stored, object: CURRENT_TOUR });
    expect(itemsIn(current.rows())).toMatchObject([{ matid: 2, checked: true, amt: 7, correction: 1 }]);
  });

  // Each case gives the missing amount, whether the distribution is to be aborted and whether a
  // signature is needed. 0 is the borderline: it asks for a signature as 2 does, but aborts as
  // null does.
  it.each([
    [null, true, false],
    [0, true, true],
    [2, false, true],
  ])('with %s missing', async (correction, aborts, needsSignature) => {
    const { form, field, rows } = await open(check('notifyIfCorrection="true"'));
    const { settled } = await form.show('rows');
    // Patches by position and names just one value, so the other rows and columns stay as they
    // were.
    form.group.patch({ rows: [{ items: [{ correction }] }] });
    await settled();
    expect([field.shouldAbortDistribution(), form.state.get(DynFormStateKeys.NEEDS_SIGNATURE)]).toEqual([
      aborts,
      needsSignature,
    ]);
    expect(itemsIn(rows())[0]).toMatchObject({ correction });
  });

  it('shows its groups as the user opens them, and hides what is checked', async () => {
    const { form } = await open(check('openGroups="true"'));
    const { element, settled } = await form.show('rows', { showValidationErrors: true });
    expect(element.querySelectorAll('h3 small')).toHaveLength(3);
    expect(headings(element)).toHaveLength(3);
    // Closes the first group, Dairy. Its single row disappears, which leaves 2 of 3.
    element.querySelector<HTMLElement>('h3 button')?.click();
    await settled();
    expect(element.querySelectorAll('app-row')).toHaveLength(2);
    // Ticks the only row of Dairy. With the filter on, the group has nothing left to show and its
    // heading goes as well.
    form.group.patch({ rows_filter: true, rows: [{ items: [{ checked: true }] }] });
    await settled();
    expect(headings(element).join()).toMatch(/^Unbekannt.*,drinks/);
  });

  // 'Crate' is the label and 'crate' the unit beside the amount. With multipleFieldsForCheck at 1,
  // a tap on the label ticks the row and one on the amount doesn't. A finished form and one that
  // shows another form's values ignore the tap.
  it.each([
    ['', {}, 'Crate', true],
    ['', {}, 'crate', false],
    ['', { isFormFinished: true }, 'Crate', false],
    ['isRef="true"', {}, 'Crate', false],
  ])('checks a row %s %j by a tap on "%s": %s', async (attributes, inputs, text, isChecked) => {
    const columns = 'fieldNames="checked,label,amt" fieldTypes="checked,label,amt"';
    const xml = check(`openGroups="true" multipleFieldsForCheck="1" ${columns} ${attributes}`);
    const { form, rows } = await open(xml, { load: [[1, 3]] });
    const { element } = await form.show('rows', inputs);
    // Compares the whole text with its case, since the two spans differ in nothing else.
    [...element.querySelectorAll('span')].find(({ textContent }) => textContent.trim() === text)?.click();
    expect(itemsIn(rows())).toMatchObject([{ checked: isChecked }]);
  });
});

describe('the list of what is left', () => {
  const left = (attributes = '') => `<field name="rows" type="stockunloadlist" ${attributes}/>`;

  it('has what remains, in the order of the groups', async () => {
    // Crate has 5 − 2 = 3 left and Cheese 1 − 1 = 0, so Cheese is not listed. The OITRT item adds
    // nothing to the 4 of Wine.
    const load: Ordered[] = [
      [1, 5, { amtdlv: 2 }],
      [2, 1, { amtdlv: 1 }],
      [3, 2, { amtdlv: 1, type: 'OITRT' }],
      [3, 4],
      [77, 1],
    ];
    const { form, rows, scan } = await open(left(), { load });
    // The placeholder has no group and comes first, then group A and group B. Its label is taken
    // from the order item, as 'Unknown article' would tell the user nothing.
    expect(rows()).toMatchObject([
      { matid: 99, label: 'Item 77', amt: 1 },
      { matid: 3, amt: 4 },
      { matid: 1, kezid: 1, amt: 3, checked: false, correction: null },
    ]);
    expect([scan(CRATE), scan(CRATE), scan(CRATE), scan(CRATE)]).toEqual([true, true, true, false]);
    expect(rows()[2]).toMatchObject({ correction: null, checked: true });
    // Unlike the check of the load, this list adds no values of its own beside its rows.
    expect(Object.keys(form.values).some((name) => name.startsWith('formpi'))).toBe(false);
  });

  it('wants each article to be checked with a reason, which it stores with its name', async () => {
    // The stored tick alone doesn't suffice: the reason is required too.
    const { form, rows } = await open(left(), { load: [[1, 1]], stored: [{ matid: 1, checked: true }] });
    expect(form.group.valid()).toBe(false);
    const { element, settled } = await form.show('rows');
    expect(element.querySelector('ion-select')).toHaveProperty('disabled', true);
    // A ticked row is locked, so the tick has to go before a reason can be chosen, and it is set
    // again afterwards.
    form.group.patch({ rows: [{ checked: false }] });
    await settled();
    element
      .querySelector('ion-select')
      ?.dispatchEvent(new CustomEvent('ionChange', { detail: { value: 5 } }));
    form.group.patch({ rows: [{ checked: true }] });
    // One choice fills two columns: the id 5 and its label, which in the fake is the default
    // reason type.
    expect(rows()).toMatchObject([{ reasonid: 5, reason: 'orderitemmanipulation' }]);
    expect(form.group.valid()).toBe(true);
    // A finished form has no list to choose from and shows the text found for the id.
    const finished = await form.show('rows', { isFormFinished: true });
    expect(finished.element.textContent).toContain('reason 5');
  });

  it('keeps whatever was entered, and what remains as it is now', async () => {
    // None of the entered columns has its default name, so this passes only if values are kept by
    // column type. The stored amt of 9 still gives way to 1.
    const columns = 'fieldNames="ok,amt,why,note,count" fieldTypes="checked,amt,selectreason,text,number"';
    const entered = { ok: true, why: 5, note: 'Shelf 3', count: 2 };
    const stored = [{ matid: 1, amt: 9, ...entered }];
    const { rows } = await open(left(columns), { load: [[1, 1]], stored });
    expect(rows()).toMatchObject([{ ...entered, amt: 1 }]);
  });

  it('names the reasons that another form gives', async () => {
    // The lookup would give 'reason 5'. Finding 'Broken' proves that the stored name is shown.
    const stored = [{ matid: 1, checked: true, reasonid: 5, reason: 'Broken' }];
    const { form } = await open(left('isRef="true"'), { load: [[1, 1]], stored });
    expect((await form.show('rows')).element.textContent).toContain('Broken');
  });

  it('says so when nothing is left', async () => {
    // Without rows there are no checks that could fail, so the form is valid at once.
    const { form } = await open(left(), { load: [] });
    const { element } = await form.show('rows');
    expect(element.textContent).toContain('Keine Artikel mehr geladen.');
    expect(form.group.valid()).toBe(true);
  });
});

describe('sales from the vehicle', () => {
  const NAMES = 'oi.posidx,label,amtavail,drivingsale,drivingsalebilling,oi.posvalue,checked';
  const TYPES = 'hidden,label,amtavail,drivingsale,drivingsalebilling,label,checked';
  // The fifth flag belongs to drivingsalebilling. It applies to rows with a sale: the form becomes
  // valid while unsold rows still have nothing billed.
  const sales = (attributes = '') =>
    `<field name="rows" type="drivingsales" fieldNames="${NAMES}" fieldTypes="${TYPES}"
      fieldRequired="false,false,false,false,true" ${attributes}/>`;

  it('offers what is free of each order item, and hands it over', async () => {
    // These become the order items 700 to 704. Of the two with a job, 702 has nothing delivered
    // and isn't offered, while 703 has 4 − 3 = 1 free. Item 704 is an alternative article, which
    // the attribute filters out.
    const load: Ordered[] = [
      [1, 5],
      [3, 2],
      [1, 4, { servicejob: { id: 5, label: 'Job' } }],
      [1, 4, { servicejob: { id: 5, label: 'Job' }, amtdlv: 3 }],
      [2, 3, { isalternativearticle: true }],
    ];
    const { form, rows } = await open(sales('filterAlternativeArticle="true"'), { load });
    expect(form.values).toMatchObject({
      ...{ formpi_drivingsales: true, formpi_drivingsales_key: 'rows' },
      rows: [
        { oiid: 701, matid: 3, amtavail: 2 },
        { ...{ oiid: 700, matid: 1, kezid: 1, puamount: 0.333, isweightingarticle: false }, posidx: '0' },
        { oiid: 703, amtavail: 1, posvalue: '12.50', drivingsale: null },
      ],
    });
    expect(rows()).toHaveLength(3);
    // Without configured names and types the default columns apply, and they include posvalue as
    // well.
    expect((await open('<field name="rows" type="drivingsales"/>')).rows()[0]).toMatchObject({
      posvalue: '12.50',
    });
  });

  it('bills typed and scanned amounts, and weights as they are scanned', async () => {
    // Cheese comes first in the sorted list, so the first input belongs to it. The two items of
    // Crate show whether a scan moves on to the next one.
    const { form, scan, rows } = await open(sales('calculationDecimalCount="2"'), {
      load: [
        [1, 3],
        [1, 9],
        [2, 2],
      ],
    });
    const { element, settled } = await form.show('rows');
    const [sold] = element.querySelectorAll<HTMLInputElement>('input[name=drivingsale]');
    const row = () => rows().find(({ matid }) => matid === 1);
    // A browser sends input while the user types and change on leaving the field, so both are
    // needed to imitate a finished entry.
    const type = async (text: string) => {
      if (!sold) throw new Error('There is no input');
      sold.value = text;
      for (const event of ['input', 'change']) sold.dispatchEvent(new Event(event, { bubbles: true }));
      await settled();
    };
    await type('1');
    // Cheese is billed by weight, which a typed number of pieces can't give. The amount billed
    // stays null and the form invalid until a weight is scanned.
    expect(rows()[0]).toMatchObject({ matid: 2, drivingsale: 1, drivingsalebilling: null });
    expect(form.group.valid()).toBe(false);
    // The first scan raises the sale from 1 to 2, all that is available, so the second is refused.
    // The weight 0.4565 is billed as 0.457, with three decimals in spite of the setting of 2.
    expect([scan(CHEESE, 0.4565), scan(CHEESE, 1)]).toEqual([true, false]);
    expect(rows()[0]).toMatchObject({ drivingsale: 2, drivingsalebilling: 0.457 });
    expect(form.group.valid()).toBe(true);
    // The fourth scan is refused although the other item of Crate has 9 pieces. The 3 sold give
    // 0.999, which is 1 with two decimals.
    expect([scan(CRATE), scan(CRATE), scan(CRATE), scan(CRATE)]).toEqual([true, true, true, false]);
    expect(row()).toMatchObject({ drivingsale: 3, drivingsalebilling: 1 });
  });

  it('bills what is sold while it is typed: the form may be stored', async () => {
    const { form, rows } = await open(sales(), { load: [[1, 9]] });
    const { element } = await form.show('rows');
    const sold = element.querySelector<HTMLInputElement>('input[name=drivingsale]');
    // Sends input without change, as if the user were still in the field. 3 × 0.333 gives 0.999,
    // unrounded because no number of decimals is set, and clearing the field takes the amount back
    // to null.
    for (const text of ['3', '']) {
      if (sold) sold.value = text;
      sold?.dispatchEvent(new Event('input', { bubbles: true }));
      expect(rows()[0]?.['drivingsalebilling']).toBe(text ? 0.999 : null);
    }
  });

  it('lets the user say what is billed when the catalogue cannot', async () => {
    const { form, field, rows } = await open(sales(), { load: LOAD });
    const { element } = await form.show('rows');
    const locked = [...element.querySelectorAll<HTMLInputElement>('input[name=drivingsalebilling]')].map(
      ({ readOnly }) => readOnly,
    );
    // Crate is the last row and the one with a factor, so its amount is calculated and locked.
    // Cheese and Wine leave it to the user.
    expect(locked).toEqual([false, false, true]);
    const wine = rows().findIndex(({ matid }) => matid === 3);
    field.rows[wine]?.patch({ drivingsale: 1, drivingsalebilling: 7 });
    const sold = element.querySelectorAll<HTMLInputElement>('input[name=drivingsale]')[wine];
    if (sold) sold.value = '';
    sold?.dispatchEvent(new Event('input', { bubbles: true }));
    // Clearing the sale leaves the 7 in place, since without a factor it is the user's own entry
    // and not a result.
    expect(rows()[wine]).toMatchObject({ drivingsale: null, drivingsalebilling: 7 });
  });

  describe('with goods that are gone meanwhile', () => {
    // Compared with the load below, the Crate still exists with fewer pieces, the Cheese is gone
    // with a sale on it, and the Wine is gone without one.
    const stored = [
      { oiid: 700, posidx: '0', matid: 1, amtavail: 5, drivingsale: 3, label: 'Crate' },
      { oiid: 800, posidx: '8', matid: 2, amtavail: 4, drivingsale: 4, label: 'Cheese' },
      { oiid: 801, posidx: '9', matid: 3, amtavail: 1, drivingsale: null, label: 'Wine' },
    ];
    const load: Ordered[] = [[1, 2]];

    it('loses the sale of a draft', async () => {
      const { rows } = await open(sales(), { load, stored });
      // The amount available falls to the current 2, while the entered sale of 3 stays as it is,
      // even though it exceeds it.
      expect(rows()).toMatchObject([{ oiid: 700, amtavail: 2, drivingsale: 3 }]);
    });

    it('gives the sale of a draft to no article that has taken the place of the sold one', async () => {
      // The stored Cheese has the position of the current Crate but another oiid and matid. The
      // position alone must not carry the sale over.
      const { rows } = await open(sales(), { load, stored: [{ ...stored[1], posidx: '0' }] });
      expect(rows()).toMatchObject([{ oiid: 700, matid: 1, drivingsale: null }]);
    });

    it('keeps a sale that the form itself has booked', async () => {
      const { field, rows } = await open(sales(), { load });
      // Has to be set before updateValue, which treats booked rows differently from a draft.
      field.booked = { rows: stored };
      field.updateValue({ rows: stored }, true);
      // Feeds the field its own values once more, which must not lose the rows that the stock no
      // longer has.
      field.updateValue({ rows: rows() }, false);
      // The Wine is missing because nothing of it was sold.
      expect(rows()).toMatchObject(stored.slice(0, 2));
      expect(rows()).toHaveLength(2);
    });

    it('keeps a sale of goods that the back end has numbered since', async () => {
      const { field, rows } = await open(sales(), { load });
      // Has neither oiid nor matid, so the position is what connects it with the current row. The
      // 5 stays although 2 are free now.
      const sold = [{ oisid: 7, posidx: '0', amtavail: 5, drivingsale: 3 }];
      field.booked = { rows: sold };
      field.updateValue({ rows: sold }, true);
      expect(rows()).toMatchObject([{ posidx: '0', amtavail: 5, drivingsale: 3 }]);
      expect(rows()).toHaveLength(1);
    });

    it.each([false, true])(
      'keeps the sale of goods that have another position since (booked: %j)',
      async (isBooked) => {
        const { field, rows } = await open(sales(), {
          load: [
            [1, 2],
            [3, 2],
          ],
        });
        // The positions are swapped against the load, where 700 is at '0' and 701 at '10'.
        // Matching by position would give the sale of the Crate to the Wine.
        const sold = [
          { oiid: 700, posidx: '10', matid: 1, amtavail: 5, drivingsale: 3 },
          { oiid: 701, posidx: '0', matid: 3, amtavail: 2, drivingsale: null },
        ];
        if (isBooked) field.booked = { rows: sold };
        field.updateValue({ rows: sold }, true);
        // Positions come from the load and sales follow the oiid. The amount available is the
        // stored 5 for a booked sale, and the current 2 for a draft.
        expect(rows()).toMatchObject([
          { oiid: 701, posidx: '10', matid: 3, amtavail: 2, drivingsale: null },
          { oiid: 700, posidx: '0', matid: 1, amtavail: isBooked ? 5 : 2, drivingsale: 3 },
        ]);
      },
    );

    it('shows the sales of another form', async () => {
      const { form } = await open(sales('isRef="true"'), { load, stored });
      const { element } = await form.show('rows');
      // The Wine has no sale and isn't shown, yet the values of the form keep all three stored
      // rows.
      expect(element.querySelectorAll('app-row')).toHaveLength(2);
      expect(element.querySelectorAll('input:not([type=checkbox])')).toHaveLength(0);
      expect(form.values['rows']).toMatchObject(stored);
    });
  });

  it('tells once that the catalogue lacks articles', async () => {
    const { form } = await open(sales(), {
      load: [
        [77, 1],
        [78, 1],
      ],
    });
    // Opening the form reports nothing; the message waits until editing starts, and two missing
    // articles give a single one.
    expect(failures).toEqual([]);
    form.startEditing();
    expect(failures).toMatchObject([{ message: 'inactivematerialfound' }]);
  });
});
