import { BehaviorSubject } from 'rxjs';
import { TestForm } from '../../../../../testing/form-fields';
import { Tour } from '../../../../_model/tour';
import { TourStop } from '../../../../_model/tour-stop';
import { ClientStateService } from '../../../../_services/client-state/client-state.service';
import { TourStopsService } from '../../../../_services/tour-stop/tour-stops.service';
import { TourService } from '../../../../_services/tour/tour.service';
import { MoveToTourFormField } from './move-to-tour-form-field';

const TOURS = [
  { id: 1009, templatetournumber: 3, shortname: 'T9' },
  { id: 1010, templatetournumber: 4, shortname: 'North' },
];
const TO_NORTH =
  '[{"targetTourId":1010,"targetTourName":"(4) North","sourceTourId":1009,"sjobIdList":"1500,1501"}]';

async function open(stored?: string, sjidlist = '1500_1501') {
  const form = await TestForm.open(
    '<field name="tour" type="movetotour" label="Tour" interface="popover"/>',
    {
      stored: { tour: stored },
      object: TourStop.fromDto({ id: 91 }, { sjidlist }),
      providers: [
        { provide: ClientStateService, useValue: { theState: new BehaviorSubject({}) } },
        { provide: TourService, useValue: { getTourById: () => Tour.fromDto({ id: 1009, label: 'T9' }) } },
        { provide: TourStopsService, useValue: { getTourStopById: () => ({ sjidlist }) } },
      ],
    },
  );
  return { form, field: form.field('tour', MoveToTourFormField) };
}

it('offers all tours but the present one', async () => {
  const { form, field } = await open();
  field.updateValue({ ...form.values, movetotourdata: TOURS }, false);
  expect(field.options).toEqual([{ label: '(4) North', value: TO_NORTH }]);
  expect(form.values).toMatchObject({ tour: '', formpi_move_to_tour: true, formpi_move_to_tour_key: 'tour' });
});

it('tells the chosen tour by its name, also when it is not offered any more', async () => {
  const { form } = await open(TO_NORTH);
  expect(form.values['tour']).toBe(TO_NORTH);
  for (const inputs of [{}, { isPreview: true }, { isFormFinished: true }]) {
    const { element } = await form.show('tour', inputs);
    const select = element.querySelector('ion-select');
    expect(select ? Reflect.get(select, 'selectedText') : element.textContent).toContain('(4) North');
  }
});

it('moves the jobs that the stop has now, though the tour was chosen before', async () => {
  const { form } = await open(TO_NORTH, '1501_1502');
  expect(form.values['tour']).toBe(TO_NORTH.replace('1500,1501', '1501,1502'));
});

it.each([
  [{}, '1500'],
  [TOURS, ''],
])('fails with the reply %j for the jobs "%s"', async (movetotourdata, jobs) => {
  const { field } = await open(undefined, jobs);
  expect(() => field.updateValue({ movetotourdata }, false)).toThrow('no list of tours');
});
