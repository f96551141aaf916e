/*
 * Opens a real form with a drive log field, feeds it four entries and reads the rendered text
 * back. Work types, cars and the document service are replaced, the last by one that just collects
 * the ids it is asked to show. The first test checks grouping and sums with the default
 * attributes, the second the attributes that hide or rename things, the document items and the
 * flattened values of the form.
 */
import { TestForm } from '../../../../../testing/form-fields';
import { Car } from '../../../../_model/car';
import { Worktype } from '../../../../_model/worktype';
import { CarsService } from '../../../../_services/cars/cars.service';
import { WorktypesService } from '../../../../_services/worktypes/worktypes.service';
import { DriveLogFormField } from './drive-log-form-field';
import { DriveLogDocumentService } from './drive-log-document.service';

/**
 * Months count from 0, so these are days in January 2026, in local time like the display.
 */
const at = (day: number, hour: number, minute = 0) => new Date(2026, 0, day, hour, minute).getTime();
const HOUR = 3_600_000;
/**
 * The extra values are spread last and therefore replace the defaults of the same name.
 */
const entry = (tstamp: number, businesstripid: number, more: object = {}) => ({
  ...{ tstamp, businesstripid, worktype: { id: 21, label: 'Fahrt' }, car: { id: 4, label: 'HH-K 4' } },
  ...{ place: 4, submittedcarkmvalue: 1200, kmchange: 0, isconfirmedbyemployee: true, ...more },
});

const DRIVE = { durdrive: HOUR, kmchange: 10, drivelogprotocolreportextfileid: 900 };
/**
 * They make three trips out of two ids: trip 7 on the 5th with two entries, trip 8 on the 5th, and
 * trip 7 again on the 6th.
 */
const ENTRIES = [
  entry(at(5, 7), 7, DRIVE),
  entry(at(5, 9), 8, { ...DRIVE, isprivate: true, isconfirmedbyemployee: false, car: null }),
  entry(at(5, 17), 7, { worktype: { id: 22, label: 'Pause' }, durstop: HOUR, place: 'Depot', iseot: true }),
  entry(at(6, 8), 7, { ...DRIVE, worktype: null, submittedcarkmvalue: 1250.5 }),
];

async function open(attributes = '') {
  const types = [
    Worktype.fromDto({ id: 21, label: 'Reise', syscode: 'TRAVEL' }),
    Worktype.fromDto({ id: 22, label: 'Mittag', syscode: 'PSEHME' }),
  ];
  const shown: number[] = [];
  const form = await TestForm.open(`<field name="log" type="drivelog" ${attributes}/>`, {
    providers: [
      {
        provide: WorktypesService,
        useValue: {
          getWorktypeById: ({ kezId }: { kezId: number }) => types.find(({ id }) => id.kezId === kezId),
        },
      },
      {
        provide: CarsService,
        useValue: {
          // Any other id gives false, which makes the component fall back to the label in the
          // entry.
          getCarById: ({ kezId }: { kezId: number }) => kezId === 4 && Car.fromDto({ id: 4, label: 'Van' }),
        },
      },
      { provide: DriveLogDocumentService, useValue: { show: (id: number) => shown.push(id) } },
    ],
  });
  // The entries come under "drivelog" although the field is called "log".
  form.field('log', DriveLogFormField).updateValue({ drivelog: ENTRIES }, false);
  const { element } = await form.show('log');
  const texts = (selector: string) =>
    [...element.querySelectorAll(selector)].map(({ textContent }) => textContent.replace(/\s+/g, ' ').trim());
  return { form, element, texts, shown };
}

it('groups drives by day and trip, with their sums', async () => {
  const { texts } = await open();
  // On the 5th two drives of one hour give 02:00. The entry of the 6th has a durdrive too, but no
  // work type, so it does not count as driving.
  expect(texts('section > p')).toEqual([
    'Einsatzzeit: 07:00 - 09:00',
    'Lenkzeit: 02:00',
    'Einsatzzeit: 08:00 - 08:00',
    'Lenkzeit: 00:00',
  ]);
  expect(texts('summary')).toHaveLength(3);
  expect(texts('summary')[0]).toMatch(/^Van 7:00 - 17:00 .*KM Summe: 10 km davon privat: 0 km$/);
  expect(texts('summary')[1]).toMatch(/davon privat: 10 km$/);
  // Entries are listed trip by trip, so 17:00 of trip 7 comes before 09:00 of trip 8.
  expect(texts('li')).toEqual([
    '07:00 - 08:00 Lenkzeit Dienstort',
    '17:00 - 18:00 Ruhepause Depot',
    '09:00 - 10:00 Lenkzeit Dienstort',
    '08:00 - 09:00 Dienstort',
  ]);
});

it('follows its definition, and offers each signed document once', async () => {
  const { texts, element, shown, form } = await open(
    'useGovernmentLabels="false" hideEndOfTrip="true" showPlaceInfo="false" showKmOnTrip="false"',
  );
  // "Reise" is the label of the work type found by id 21; the entry itself says "Fahrt".
  expect(texts('li')[0]).toBe('07:00 - 08:00 Reise');
  // The entry with iseot is left out by hideEndOfTrip.
  expect(texts('li')).toHaveLength(3);
  expect(texts('summary').join()).not.toMatch(/Summe|privat/);
  element.querySelectorAll('ion-item').forEach((item) => item.dispatchEvent(new Event('click')));
  // Three entries carry the id 900, yet clicking every item asks for it once.
  expect(shown).toEqual([900]);
  // A car of null is split into two empty texts, and a kmchange of 0 is stored as an empty text as
  // well.
  expect(form.values['log']).toMatchObject([
    {},
    { carid: '', carlabel: '', kmchange: 10 },
    { kmchange: '' },
    {},
  ]);
});
