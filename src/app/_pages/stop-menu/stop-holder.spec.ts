/*
 * Checks the functions of stop-holder with small stops and jobs built from DTOs: the order of the
 * stops, when a stop is finished, and the new numbers after sorting.
 */
import { Servicejob } from '../../_model/servicejob';
import { TourStop } from '../../_model/tour-stop';
import { isFinished, numberAnew, stopHoldersOf } from './stop-holder';

const stop = (id: number) => TourStop.fromDto({ id, label: `Stop ${id}`, tour: { id: 9, label: 'T9' } });
/**
 * The planned time defaults to the id, so jobs with higher ids are planned later unless a test
 * says otherwise.
 */
const job = (id: number, stopId: number, tourordernumber?: number, status = 30, plannedtime = id) =>
  Servicejob.fromDto({
    id,
    label: `J${id}`,
    tourstop: { id: stopId, label: '' },
    tourordernumber,
    status,
    plannedtime,
  });

describe('The stops of a tour', () => {
  // The lowest numbers are 5 for stop 1 and 3 for stop 2, so stop 2 leads. Stops 3 and 4 have none
  // and keep their given order. Job 12 precedes job 11 because it is planned at 4, not 5.
  it('stand in the order of their jobs', () => {
    const holders = stopHoldersOf([1, 2, 3, 4].map(stop), [
      job(11, 1, 7, 30, 5),
      job(12, 1, 5, 30, 4),
      job(21, 2, 3),
      job(41, 4),
    ]);
    expect(
      holders.map(({ stop: { id }, sjobs }) => [id.kezId, sjobs.map((found) => found.id.kezId)]),
    ).toEqual([
      [2, [21]],
      [1, [12, 11]],
      [3, []],
      [4, [41]],
    ]);
  });

  it.each([
    { statuses: [40, 30], finished: false },
    { statuses: [40, 71], finished: true },
    { statuses: [], finished: true },
  ])('with jobs of status $statuses are finished: $finished', ({ statuses, finished }) => {
    const sjobs = statuses.map((status, index) => job(index + 1, 1, 1, status));
    expect(isFinished({ stop: stop(1), sjobs })).toBe(finished);
  });

  // Stop 5 is put before stop 3. In the second case the lowest number is 10, so job 51 gets 10,
  // and 31 and 32 follow with 11 and 12. Without numbers, counting starts at 1.
  it.each([
    { numbers: [3, 4, 5], expected: { 51: 3, 31: 4, 32: 5 } },
    { numbers: [undefined, 12, 10], expected: { 51: 10, 31: 11, 32: 12 } },
    { numbers: [undefined, undefined, undefined], expected: { 51: 1, 31: 2, 32: 3 } },
  ])('are numbered anew from the lowest of $numbers', ({ numbers: [a, b, c], expected }) => {
    // Given in the wrong order on purpose: the finished jobs must be reported by their numbers, 1
    // before 2.
    const done = [job(2, 8, 2, 40), job(1, 8, 1, 40)];
    const x = { stop: stop(3), sjobs: [job(31, 3, a), job(32, 3, b)] };
    const y = { stop: stop(5), sjobs: [job(51, 5, c)] };
    const { numbers, reported } = numberAnew([y, x], [...done, ...x.sjobs, ...y.sjobs]);
    expect(Object.fromEntries([...numbers].map(([{ id }, place]) => [id.kezId, place]))).toEqual(expected);
    expect(reported.map(({ id }) => id.kezId)).toEqual([1, 2, 51, 31, 32]);
  });
});
