/*
 * Checks the rows of the load carrier field: how they are built from the known kinds, how stored
 * amounts find their row again, and what is displayed. Each test opens a form with this single
 * field through open(), which puts two fixed kinds in place of the service.
 */
import { BehaviorSubject } from 'rxjs';
import { TestForm } from '../../../../../testing/form-fields';
import { CargoItemType } from '../../../../_model/cargo-item-type';
import { CargoItemTypesService } from '../../../../_services/cargo-item-types/cargo-item-types.service';

/**
 * The pallet lacks unit, price and tax code, so that the tests also cover a kind with gaps.
 */
const TYPES = [
  { id: 1, label: 'Roll cage', extid: 'RC', unit: 'pc', itemvalue: 12.5, taxcode: '20' },
  { id: 2, label: 'Pallet', extid: 'P' },
];

/**
 * Without a stored value the form gets undefined and not an empty record, so it opens as a new
 * one.
 */
const open = (attributes = '', stored?: unknown) =>
  TestForm.open(`<field name="load" type="loadcargoitem" ${attributes}/>`, {
    stored: stored === undefined ? undefined : { load: stored },
    providers: [
      {
        provide: CargoItemTypesService,
        useValue: { cargoItemTypes$: new BehaviorSubject(TYPES.map((type) => CargoItemType.fromDto(type))) },
      },
    ],
  });

it('has a row for each kind of carrier, and hands them over', async () => {
  // These rows name no kind and go by place: 3 to the roll cage, 0 to the pallet. The 9 has no
  // third row to go to and is dropped.
  const form = await open('', [{ amtloaded: 3 }, { amtloaded: 0 }, { amtloaded: 9 }]);
  const { load, ...handedOver } = form.values;
  expect(load).toMatchObject([
    {
      kezid: 1,
      id: 1,
      extid: 'RC',
      label: 'Roll cage',
      amtloaded: 3,
      unit: 'pc',
      itemvalue: 12.5,
      taxcode: '20',
    },
    { kezid: 2, id: 2, extid: 'P', label: 'Pallet', amtloaded: 0, unit: null },
  ]);
  expect(handedOver).toMatchObject({ formpi_loadcargoitems: true, formpi_loadcargoitems_key: 'load' });
});

it('keeps what was entered with its kind of carrier when the list of kinds has changed', async () => {
  // Box is no longer among the kinds and vanishes. The pallet gets its 4 although it was stored
  // second behind another kind, and the roll cage stays null.
  const { values } = await open('', [
    { kezid: 3, label: 'Box', amtloaded: 7 },
    { kezid: 2, label: 'Pallet', amtloaded: 4 },
  ]);
  expect(values['load']).toMatchObject([
    { kezid: 1, label: 'Roll cage', amtloaded: null },
    { kezid: 2, label: 'Pallet', amtloaded: 4 },
  ]);
});

// Headings are given as texts or just as their number. By default six of the seven columns are
// visible, and two rows with one amount each make two inputs.
it.each([
  ['', {}, ['ArtNr.', 'Bezeichnuzng', 'eingeladen', 'Einheit', 'Preis', 'MwSt.'], 2],
  ['showHeader="false" fieldNames="label,amtloaded" fieldTypes="label,amtloaded"', {}, [], 2],
  ['', { isPreview: true }, 6, 0],
  ['isRef="true"', {}, 6, 0],
])('shows %s %j with its headings and inputs', async (attributes, inputs, headings, count) => {
  const { element } = await (await open(attributes)).show('load', inputs);
  const shown = [...element.querySelectorAll('[role=columnheader]')].map(({ textContent }) =>
    textContent.trim(),
  );
  expect(typeof headings === 'number' ? shown.length : shown).toEqual(headings);
  expect(element.querySelectorAll('input:not([readonly])')).toHaveLength(count);
});
