import { ErrorHandler } from '@angular/core';
import { PopoverController } from '@ionic/angular/popover-controller';
import { BehaviorSubject } from 'rxjs';
import { TestForm } from '../../../../../testing/form-fields';
import { KEZObject } from '../../../../_model/kez-object';
import type { KEZObjectId } from '../../../../_model/kez-object-id';
import { Material } from '../../../../_model/material';
import { OrderItem } from '../../../../_model/order-item';
import { Servicejob } from '../../../../_model/servicejob';
import { ActionInterpreterService } from '../../../../_services/action-interpreter/action-interpreter.service';
import { Alert, AlertService } from '../../../../_services/alert/alert.service';
import { AppParameterService } from '../../../../_services/app-parameter/app-parameter.service';
import { BarcodeParser } from '../../../../_services/barcode-parser/barcode-parser';
import { ToastService } from '../../../../_services/toast/toast.service';
import { Choices } from '../../rows/choices';
import { AppService } from '../../../../_services/app/app.service';
import type { Badges, BadgesService } from '../../../../_services/badges/badges.service';
import { ClientStateService } from '../../../../_services/client-state/client-state.service';
import type { Values } from '../../../../_services/form-engine/controls/control-node';
import { HapticsService } from '../../../../_services/haptics/haptics.service';
import { ImageService } from '../../../../_services/image/image.service';
import { MaterialsService } from '../../../../_services/materials/materials.service';
import { OrderItemsService } from '../../../../_services/order-items/order-items.service';
import { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import { OrderItemRowsFormField } from './order-item-rows-form-field';

const APPLES = '4012345678901';
const CHEESE = '4012345678918';
const code = (label: string) => [{ label, syscode: 'NOTHING' }];
const ARTICLES = [
  {
    id: 41,
    label: 'Apples',
    name: 'Apples',
    extid: '20',
    subgroupname: 'Fruit',
    puamount: 2.5,
    itemidentifier: code(APPLES),
  },
  {
    id: 42,
    label: 'Cheese',
    name: 'Cheese',
    extid: '3',
    subgroupname: 'Dairy',
    isweighingmaterial: true,
    puamount: 2.5,
    weighttolerance: 10,
    itemidentifier: code(CHEESE),
  },
  { id: 43, label: 'Pears', name: 'Pears', extid: 'x', subgroupname: 'Fruit' },
];
const UNKNOWN = { id: 99, label: 'Unknown article', name: 'Unknown article', isplaceholdermaterial: true };
const JOB = { id: 500, label: 'J500' };
const article = (id: number) => ({ id, label: String(id) });
const ORDERED = [
  { id: 801, label: 'Apples', material: article(41), servicejob: JOB, posidx: '10', amtord: 3, posvalue: 80 },
  { id: 802, label: 'Cheese', material: article(42), servicejob: JOB, posidx: '20', amtord: 4, posvalue: 12 },
];

interface Given {
  items?: object[];
  articles?: object[];
  stored?: unknown;
  type?: string;
  isAtStop?: boolean;
}

const failures: unknown[] = [];
const sounds: unknown[] = [];
const alerts: Alert[] = [];

async function open(
  attributes: string,
  {
    items = ORDERED,
    articles = [...ARTICLES, UNKNOWN],
    stored,
    type = 'orderitemschecklist',
    isAtStop = true,
  }: Given = {},
) {
  failures.length = sounds.length = alerts.length = 0;
  const used = (provide: unknown, useValue: unknown) => ({ provide, useValue });
  const materials = articles.map((dto) => Material.fromDto(dto));
  const orderItems = items.map((dto) => OrderItem.fromDto(dto));
  const state = {
    tourId: { kezId: 9, objRef: 'kez/Tour' },
    tourStopId: isAtStop ? { kezId: 91, objRef: 'kez/TourStop' } : undefined,
  };
  const form = await TestForm.open(`<field name="items" type="${type}" ${attributes}/>`, {
    stored: stored === undefined ? undefined : { items: stored },
    providers: [
      used(AppService, { getDeviceInfo: async () => ({ operatingSystem: 'android' }) }),
      used(ClientStateService, { theState: new BehaviorSubject(state) }),
      used(ServicejobsService, {
        getServiceJobsForTourStopId: (id: unknown) => (id ? [Servicejob.fromDto(JOB)] : []),
      }),
      used(OrderItemsService, {
        getOrderItemsByServicejobId: () => orderItems,
        getOrderItemsByTourId: () => orderItems,
      }),
      used(MaterialsService, {
        materials$: new BehaviorSubject(materials),
        getMaterialById: (id?: KEZObjectId) => materials.find((each) => each.id.kezId === id?.kezId),
        getUnknownMaterialPlaceholder: () => materials.find((each) => each.isPlaceholderMaterial),
      }),
      used(HapticsService, { playAudioFeedback: async (sound: unknown) => void sounds.push(sound) }),
      used(AlertService, { show: async (alert: Alert) => void alerts.push(alert) }),
      used(AppParameterService, { appParameters$: { value: undefined } }),
      used(BarcodeParser, []),
      used(ToastService, {}),
      used(ImageService, {}),
      used(ActionInterpreterService, {}),
      used(PopoverController, {}),
      used(Choices, { reasonsOf: () => () => [], reasonForId: () => '' }),
      used(ErrorHandler, { handleError: (error: unknown) => void failures.push(error) }),
    ],
  });
  const field = form.field('items', OrderItemRowsFormField);
  const scan = (gtin: string, kilos?: number) =>
    field.itemWithGtinScanned({ gtin, syscode: 'NOTHING', kilos });
  const values = () => field.itemRows.map((row) => row.raw());
  return { form, field, scan, values };
}

const columns = (...list: (readonly [name: string, type: string, required?: boolean])[]) =>
  `fieldNames="${list.map(([name]) => name).join()}" fieldTypes="${list.map(([, type]) => type).join()}"
   fieldRequired="${list.map(([, , required]) => String(required ?? false)).join()}"`;
const FULL = `${columns(
  ['checked', 'checked'],
  ['mat.name', 'label'],
  ['amtord', 'label'],
  ['amtdlv', 'amtdlv', true],
  ['amtbillingdlv', 'amtbillingdlv', true],
  ['posvalue', 'posvalue'],
  ['reclamation', 'reclamation'],
  ['showformular', 'showformular'],
  ['posidx', 'hidden'],
)} reclamationFieldNames="reason,posvaluereduction,info,photo"
  reclamationFieldTypes="selectreason,posvaluereduction,text,photo"
  reclamationFieldRequired="true" reclamationFieldRequiredIfReasonCode=",,3;7"`;

it('hands over the rows of each job of the stop, by group and name', async () => {
  const { form, field } = await open(FULL);
  expect(form.values).toMatchObject({
    formpi_orderitems_checklist: true,
    formpi_orderitems_checklist_key: 'items',
    items: [
      {
        sjob: 'J500',
        sjobid: 500,
        orderitems: [
          { oiid: 802, matid: 42, isweightingarticle: true, amtdlv: 4, amtbillingdlv: null, posidx: '20' },
          {
            oiid: 801,
            kezid: 41,
            name: 'Apples',
            amtdlv: 3,
            amtbillingdlv: 7.5,
            origposvalue: '80.00',
            posvalue: '80.00',
            puamount: 2.5,
            checked: false,
            reason: null,
          },
        ],
      },
    ],
  });
  expect([field.isRequiredAsDependentForm(), form.group.valid()]).toEqual([true, false]);
  expect((await open(FULL, { isAtStop: false })).field.isRequiredAsDependentForm()).toBe(false);
});

const SORTED = ['100', '20', '3'].map((posidx, index) => ({ ...ORDERED[0], id: index + 1, posidx }));
it.each([
  ['sortKey="posidx"', SORTED, [1, 2, 3]],
  ['sortKey="posidx" sortOrder="asc"', SORTED, [3, 2, 1]],
  ['sortKey="mat.unknown" secondarySortKey="posidx" secondarySortOrder="DESC"', SORTED, [3, 2, 1]],
  [
    '',
    [
      { ...ORDERED[0], isalternativearticle: true },
      { ...ORDERED[0], isdrivingsale: true },
      { ...ORDERED[0], type: 'OITRT' },
      { id: 7, label: 'Without an article', amtord: 1 },
    ],
    [7],
  ],
])('lists with %j what was ordered', async (attributes, items, ids) => {
  const { values } = await open(attributes, { items });
  expect(values().map(({ oiid }) => oiid)).toEqual(ids);
});

it('keeps what was entered, but for what the order says now and articles that were unknown', async () => {
  const stored = [
    {
      sjobid: '500',
      orderitems: [
        {
          oiid: 802,
          posidx: '20',
          matid: 99,
          kezid: 99,
          name: 'Unknown article',
          amtdlv: 1,
          amtord: 9,
          isweightingarticle: false,
        },
        { oiid: 801, posidx: '10', matid: 41, name: 'Red apples', posvalue: 60, amtdlv: 2, amtord: 9 },
      ],
    },
    { sjobid: 1, orderitems: [{ oiid: 801, posidx: '10', amtdlv: 77 }] },
  ];
  const { values } = await open(FULL, { stored });
  expect(values()).toMatchObject([
    { oiid: 802, matid: 42, kezid: 42, name: 'Cheese', amtdlv: 1, amtord: 4, isweightingarticle: true },
    { oiid: 801, name: 'Red apples', posvalue: 60, amtdlv: 2, amtord: 3 },
  ]);
});

it.each([
  ['another order item has taken its place', { oiid: 700 }, { oiid: 801, name: 'Apples', amtdlv: 3 }],
  ['the back end has numbered it', { oisid: 7 }, { name: 'Pears', amtdlv: 1 }],
])('tells whether a row is the stored one when %s', async (_, ids, expected) => {
  const row = { ...ids, posidx: '10', matid: 43, name: 'Pears', amtdlv: 1 };
  const { values } = await open(FULL, { stored: [{ sjobid: 500, orderitems: [row] }] });
  expect(values().find(({ posidx }) => posidx === '10')).toMatchObject(expected);
});

it.each([
  ['orderitemschecklist', {}, false],
  ['orderitemschecklist', {}, true],
  ['alternativeorderitems', { isalternativearticle: true }, false],
  ['alternativeorderitems', { isalternativearticle: true }, true],
])(
  'finds the rows of %s again when the items have other positions (%j, booked: %j)',
  async (type, more, isBooked) => {
    const { field, values } = await open(FULL, {
      type,
      items: ORDERED.map((item) => ({ ...item, ...more })),
    });
    const rows = [
      { oiid: 801, posidx: '20', matid: 41, amtord: 5, amtdlv: 1 },
      { oiid: 802, posidx: '30', matid: 42, amtord: 5, amtdlv: 2 },
    ];
    const items = type === 'orderitemschecklist' ? [{ sjobid: 500, orderitems: rows }] : rows;
    if (isBooked) field.booked = { items };
    field.updateValue({ items }, true);
    expect(values()).toHaveLength(2);
    expect(values()).toEqual(
      expect.arrayContaining([
        expect.objectContaining({ oiid: 801, posidx: '10', matid: 41, amtdlv: 1 }),
        expect.objectContaining({ oiid: 802, posidx: '20', matid: 42, amtdlv: 2 }),
      ]),
    );
  },
);

it('bills nothing where nothing is ordered any more, and one unit where the order does not say', async () => {
  const items = [
    { ...ORDERED[0], amtord: 0 },
    { ...ORDERED[0], id: 803, amtord: undefined },
  ];
  const { values } = await open(
    `${columns(['amtdlv', 'amtdlv'], ['amtbillingord', 'amtbillingord'], ['amtbillingdlv', 'amtbillingdlv'])}`,
    { items },
  );
  expect(values()).toMatchObject([
    { oiid: 801, amtdlv: 0, amtbillingord: 0, amtbillingdlv: 0 },
    { oiid: 803, amtbillingord: 2.5, amtbillingdlv: 2.5 },
  ]);
});

it('changes only the delivery that was submitted, at whatever stop the driver is by now', async () => {
  const { field, form, values } = await open(FULL);
  const orderitems = [{ oiid: 900, matid: 41, amtord: 3, amtdlv: 2, posidx: '70' }];
  const items = [{ orderitems, sjob: 'J400', sjobid: 400 }];
  field.booked = { items };
  field.updateValue({ items }, true);
  field.updateValue(form.values, false);
  expect(form.values['items']).toEqual(items);
  field.itemRows[0]?.patch({ amtdlv: null });
  expect([values().length, form.group.valid()]).toEqual([1, false]);
});

it.each([
  [[...ARTICLES.slice(0, 1), UNKNOWN], { matid: 99, name: 'Unknown article' }],
  [[], { matid: 42, name: null }],
])('tells the user once of articles that the device lacks', async (articles, row) => {
  const { form, values } = await open(FULL, { articles });
  const cheese = values().find(({ oiid }) => oiid === 802);
  expect([cheese, failures]).toMatchObject([row, []]);
  form.startEditing();
  expect(failures).toMatchObject([{ message: 'inactivematerialfound' }]);
  const offered = await open(FULL, { articles, items: AVAILABLE, type: 'alternativeorderitems' });
  offered.form.startEditing();
  expect(failures).toMatchObject([{ message: 'inactivematerialfound' }]);
});

it('counts scanned articles until all are there', async () => {
  const { scan, values } = await open(FULL);
  const apples = () => values()[1];
  scan(APPLES);
  expect(apples()).toMatchObject({ amtdlv: 1, amtbillingdlv: 2.5, checked: false, reclamation: true });
  scan(APPLES);
  expect(sounds).toEqual([]);
  expect(scan(APPLES)).toBeDefined();
  expect(apples()).toMatchObject({ amtdlv: 3, amtbillingdlv: 7.5, checked: true, reclamation: false });
  expect([scan(APPLES), sounds]).toEqual([undefined, ['toggle']]);
  scan(CHEESE, 1.2345);
  expect(values()[0]).toMatchObject({ amtdlv: 1, amtbillingdlv: 1.235 });
  scan(CHEESE, 0.5);
  expect(values()[0]).toMatchObject({ amtdlv: 2, amtbillingdlv: 1.735 });
});

it('starts to count anew without a column for complaints, and counts nothing without amounts', async () => {
  const counted = await open(columns(['amtord', 'label'], ['amtdlv', 'amtdlv']));
  counted.scan(APPLES);
  expect(counted.values()[1]?.['amtdlv']).toBe(1);
  expect((await open(columns(['amtord', 'label']))).scan(APPLES)).toBeUndefined();
});

it.each([
  [{ reclamation: true }, ['reason']],
  [{ reclamation: true, reason: 3, reasoncode: '3' }, ['info']],
  [{ reclamation: true, reason: 3, reasoncode: 3, info: 'Bruised' }, []],
  [{ reclamation: true, reason: 4, reasoncode: 4 }, []],
  [{ reclamation: false, reasoncode: 3 }, []],
  [{ amtdlv: null }, ['amtdlv']],
])('asks with %j for %j', async (entered, missing) => {
  const { field } = await open(FULL);
  const row = field.itemRows[1];
  row?.patch(entered);
  expect(row?.names.filter((name) => !row.get(name)?.valid())).toEqual(missing);
});

it('asks whoever complains for another price or amount', async () => {
  const rule = 'useCustomQEVValidator="true" requiredAmountDeliverChangeReasonCodes="8"';
  const { field } = await open(`${FULL} ${rule}`);
  const row = field.itemRows[1];
  const state = (entered: Values) => {
    row?.patch(entered);
    const missing = row?.names.filter((name) => !row.get(name)?.valid());
    return [missing, row && field.isReclamationLocked(row)];
  };
  expect(state({ reclamation: true, reason: 1 })).toEqual([['amtdlv', 'posvalue'], false]);
  expect(state({ amtdlv: 2 })).toEqual([[], true]);
  expect(state({ amtdlv: '3', posvalue: 60, posvaluereduction: 25 })).toEqual([[], false]);
  expect(state({ reasoncode: 8 })).toEqual([['amtdlv'], false]);
});

it.each([
  ['', { amtdlv: null }, 'amtdlvChanged', { amtbillingdlv: 0 }],
  ['calculationDecimalCount="0"', { amtdlv: 1 }, 'amtdlvChanged', { amtbillingdlv: 3 }],
  ['', { posvaluereduction: 25 }, 'posvaluereductionChanged', { posvalue: 60 }],
  ['', { posvaluereduction: 150 }, 'posvaluereductionChanged', { posvalue: 0 }],
  ['', { posvaluereduction: null }, 'posvaluereductionChanged', { posvalue: 80 }],
] as const)('calculates with %j from %j', async (attributes, entered, change, result) => {
  const { field } = await open(`${FULL} ${attributes}`);
  const row = field.itemRows[1];
  row?.patch(entered);
  if (row) field.amounts[change](row);
  expect(row?.raw()).toMatchObject(result);
});

it('weighs with formulas, and warns of weights beyond the tolerance', async () => {
  const { field } = await open(`${FULL} extraKeyMappingFrom="x" extraKeyMappingTo="*"`);
  const [cheese] = field.itemRows;
  const weigh = (formular: string, isFinished = true) => {
    cheese?.patch({ formular });
    if (cheese) field.amounts.formularChanged(cheese, isFinished);
    return cheese?.valueAt('amtbillingdlv');
  };
  expect([weigh('2,5x4'), weigh('3*', false), weigh('1/0'), weigh('5'), weigh('')]).toEqual([
    10,
    10,
    null,
    5,
    null,
  ]);
  const warningFor = (amtbillingdlv: number) => {
    cheese?.patch({ amtbillingdlv });
    return cheese && field.amounts.weightWarning(cheese, 'amtbillingdlv');
  };
  expect([warningFor(11), warningFor(9)]).toEqual([undefined, undefined]);
  expect(warningFor(11.01)).toEqual({ value: 11.01, lowerLimit: 9, upperLimit: 11 });
});

it.each([
  [[false, false], {}],
  [[true, false], { 500: 'STARTED' }],
  [[true, true], { 500: 'FINISHED' }],
])('marks the stop when %j of its goods are checked', async (checked, mark) => {
  const { form, field } = await open(FULL);
  field.itemRows.forEach((row, index) => row.patch({ checked: checked[index] }));
  const former: Badges = { orderitemcheckliststate: { 7: 'STARTED', 500: 'STARTED' } };
  const states: unknown[] = [];
  const badges = {
    badges$: new BehaviorSubject(former),
    setOrderItemsChecklistStateBadge: async (state: unknown) => void states.push(state),
  } as Partial<BadgesService> as BadgesService;
  await form.fields[0]?.updateBadgeService(new KEZObject(500, undefined, 'Stop', 'kez/Tour'), badges);
  expect(states).toEqual([{ 7: 'STARTED', ...mark }]);
});

it.each([
  ['', true, false],
  ['abortDistributionIfNoReclamation="true"', false, true],
  ['abortDistributionIfNoReclamation="true"', true, false],
])('keeps the form with %j from being distributed', async (attributes, reclamation, isKept) => {
  const { field } = await open(`${FULL} ${attributes}`);
  field.itemRows[0]?.patch({ reclamation });
  expect(field.shouldAbortDistribution()).toBe(isKept);
});

const AVAILABLE = [
  { id: 1, label: 'Apples', material: article(41), amtord: 2, isalternativearticle: true, posidx: '1' },
  { id: 2, label: 'Cheese', material: article(42), amtord: 5, isalternativearticle: true, posidx: '2' },
  { id: 3, label: 'Pears', material: article(43), amtord: 1, isalternativearticle: true, posidx: '3' },
  { id: 4, label: 'None left', material: article(43), amtord: 0, isalternativearticle: true },
  { id: 5, label: 'Ordered', material: article(43), amtord: 3 },
];

it('offers articles in place of ordered ones, as many as there are', async () => {
  const stored = [{ oiid: 2, amtord: 9, amtdlv: 1, posidx: '2' }];
  const { form, scan, values } = await open(FULL, {
    items: AVAILABLE,
    type: 'alternativeorderitems',
    stored,
  });
  expect(form.values).toMatchObject({
    formpi_alternative_orderitems: true,
    formpi_alternative_orderitems_key: 'items',
    items: [
      { oiid: 3, amtdlv: null, reason: -1 },
      { oiid: 2, amtdlv: 1, amtord: 5 },
      { oiid: 1, amtdlv: null, amtbillingdlv: null },
    ],
  });
  expect([scan(APPLES), scan(APPLES), scan(APPLES)].map(Boolean)).toEqual([true, true, false]);
  expect(values()[2]).toMatchObject({ amtdlv: 2, checked: false, reclamation: false });
});

it('keeps the articles that the form itself has handed over, when it is changed', async () => {
  const given = { items: AVAILABLE, type: 'alternativeorderitems' };
  const items = [
    { oiid: 4, matid: 43, amtord: 3, amtdlv: 3, posidx: '4' },
    { oiid: 2, amtord: 9, amtdlv: 4, posidx: '2' },
    { oiid: 77, amtord: 1, amtdlv: null, posidx: '77' },
  ];
  const { field, form, values } = await open(FULL, given);
  field.booked = { items };
  field.updateValue({ items }, true);
  field.updateValue(form.values, false);
  expect(values()).toMatchObject([{ oiid: 3 }, items[1], { oiid: 1 }, items[0]]);
  const other = await open(`${FULL} isRef="true"`, { ...given, stored: items });
  expect(other.values()).toMatchObject(items);
});

describe('on the screen', () => {
  const inputs = (element: HTMLElement) =>
    [...element.querySelectorAll<HTMLInputElement>('input[type=number]')].map(({ name }) => name);

  it.each([
    ['', {}, ['amtdlv', 'amtbillingdlv', 'posvalue', 'amtdlv', 'posvalue'], '80.00'],
    ['defValue="#form.OTHER.items"', {}, [], '80,00'],
  ])('shows with %j what can be entered', async (attributes, view, expected, price) => {
    const { form } = await open(`${FULL} ${attributes}`);
    const { element } = await form.show('items', view);
    expect(inputs(element)).toEqual(expected);
    const shown =
      element.textContent + [...element.querySelectorAll('input')].map(({ value }) => value).join();
    expect(shown).toContain(price);
  });

  it.each([
    [1, 'amtdlv', '1', 'amtbillingdlv', 2.5],
    [1, 'posvaluereduction', '10', 'posvalue', 72],
    [0, 'formular', '2*3', 'amtbillingdlv', 6],
  ])(
    'calculates row %i while its %s is typed: the form may be stored',
    async (index, name, text, ...result) => {
      const { form, field, values } = await open(FULL);
      field.itemRows[index]?.patch({ reclamation: true, showformular: true });
      const { element } = await form.show('items');
      const inputs = element.querySelectorAll<HTMLInputElement>(`[name=${name}]`);
      const input = inputs[inputs.length > 1 ? index : 0];
      if (input) input.value = text;
      input?.dispatchEvent(new Event('input', { bubbles: true }));
      expect(values()[index]?.[result[0]]).toBe(result[1]);
    },
  );

  it('locks a checked row, and takes the price back that was emptied', async () => {
    const { form, field, values } = await open(FULL);
    const { element, settled } = await form.show('items');
    const price = element.querySelectorAll<HTMLInputElement>('input[name=posvalue]')[1];
    field.itemRows[1]?.patch({ posvaluereduction: 10 });
    price?.dispatchEvent(new Event('focusin', { bubbles: true }));
    field.itemRows[1]?.patch({ posvalue: null });
    price?.dispatchEvent(new Event('focusout', { bubbles: true }));
    expect(values()[1]).toMatchObject({ posvaluereduction: null, posvalue: '80.00' });
    field.itemRows[1]?.patch({ checked: true });
    await settled();
    expect(inputs(element)).toEqual(['amtdlv', 'amtbillingdlv', 'posvalue']);
  });

  it('asks about a weight beyond the tolerance, and empties it', async () => {
    const { form, values } = await open(FULL);
    const { element } = await form.show('items');
    const weight = element.querySelector<HTMLInputElement>('input[name=amtbillingdlv]');
    if (weight) weight.value = '99';
    for (const event of ['input', 'focusout']) weight?.dispatchEvent(new Event(event, { bubbles: true }));
    await vi.waitFor(() => expect(alerts).toHaveLength(1));
    expect(alerts[0]?.message).toContain('99');
    void alerts[0]?.onConfirm?.(undefined);
    expect(values()[0]).toMatchObject({ amtbillingdlv: null });
  });
});
