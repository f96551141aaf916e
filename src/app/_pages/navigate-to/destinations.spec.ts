/*
 * Checks the address line shown for a job and the target handed to navigation, with jobs built
 * from small DTOs that differ only in their place fields.
 */
import { Servicejob } from '../../_model/servicejob';
import { jobItems, targetOfJob } from './destinations';

const job = (more: object) => Servicejob.fromDto({ id: 1, label: 'J1', ...more });

// The address wins over coordinates, and a latitude of 0 counts as no position, which leaves the
// line empty.
it.each([
  [{ pcdecity: '4051 Basel', fullstreet: 'Spalenberg 41' }, '4051 Basel, Spalenberg 41'],
  [{ fullstreet: 'Spalenberg 41' }, 'Spalenberg 41'],
  [{ validlatitude: 47.5, validlongitude: 7.6 }, '47.5, 7.6'],
  [{ validlatitude: 0, validlongitude: 7.6 }, ''],
])('shows where %j is: %s', (place, address) => {
  expect(jobItems([job(place)])[0]?.subtitle).toBe(address);
});

// Coordinates are used only with the flag and both numbers; null counts as missing. "Basel, "
// keeps its comma because the street is empty.
it.each([
  [{ pcdecity: 'Basel', validlatitude: 47.5, validlongitude: 7.6 }, { addr: 'Basel, ' }],
  [
    { pcdecity: 'Basel', validlatitude: 47.5, validlongitude: 7.6, geodataisaddresspreciseormanual: true },
    { coords: { latitude: 47.5, longitude: 7.6 } },
  ],
  [{ pcdecity: 'Basel', geodataisaddresspreciseormanual: true }, { addr: 'Basel, ' }],
  [
    { pcdecity: 'Basel', geodataisaddresspreciseormanual: true, validlatitude: null, validlongitude: null },
    { addr: 'Basel, ' },
  ],
])('leads to %j by %j', (place, target) => {
  expect(targetOfJob(job(place))).toEqual({ name: 'J1', ...target });
});
