import { MaterialDelivery } from '../../_model/material-delivery';
import { MaterialDemand } from '../../_model/material-demand';
import { MaterialDemandPosition } from '../../_model/material-demand-position';
import { deliveriesOfJob } from './deliveries-of-job';

const DAY = 24 * 3_600_000;
const JOB = { kezId: 5, secondaryId: undefined, objRef: 'kez/ServiceJob' };
const ref = (id: number | undefined) => ({ id, label: '' });
const demand = (id: number, jobId: number, demandnumber: string) =>
  MaterialDemand.fromDto({ id, label: '', servicejob: ref(jobId), demandnumber });
const position = (id: number, demandId: number, deliveryId?: number) =>
  MaterialDemandPosition.fromDto({
    id,
    label: '',
    materialdemand: ref(demandId),
    materialdelivery: ref(deliveryId),
  });
const delivery = (id: number, deliverydate?: number) =>
  MaterialDelivery.fromDto({ id, label: '', deliverydate });

const DEMANDS = [demand(2, 5, 'B'), demand(1, 5, 'A'), demand(3, 6, 'C')];
const POSITIONS = [
  position(21, 2, 101),
  position(11, 1, 102),
  position(12, 1, 101),
  position(13, 1),
  position(14, 1, 999),
  position(31, 3, 103),
  position(22, 2, 104),
];
const DELIVERIES = [
  delivery(101, Date.now() + DAY),
  delivery(102, Date.now() - DAY),
  delivery(103),
  delivery(104),
];

it.each([
  { sjobId: JOB, isDescending: false, expected: '102:11 104:22 101:12+21' },
  { sjobId: JOB, isDescending: true, expected: '101:12+21 104:22 102:11' },
  { sjobId: undefined, isDescending: false, expected: '' },
])('lists $expected', ({ sjobId, isDescending, expected }) => {
  const found = deliveriesOfJob(sjobId, DEMANDS, POSITIONS, DELIVERIES, isDescending);
  const shown = found.map(
    ({ delivery: { id }, positions }) => `${id.kezId}:${positions.map((one) => one.id.kezId).join('+')}`,
  );
  expect(shown.join(' ')).toBe(expected);
});
