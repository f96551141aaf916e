/*
 * Checks that the filter "type" picks jobs by the ids in its comma-separated text.
 */
import { BehaviorSubject, firstValueFrom } from 'rxjs';
import { Servicejob } from '../../_model/servicejob';
import { type ObjectLists, selectableObjects } from './selectable-objects';

it.each([
  ['3,7', [1, 2]],
  ['7, x', [2]],
  ['x', []],
])('jobs of the types "%s" are %o', async (filterObject, ids) => {
  // The type of job 3 is in no row and job 4 has none, so neither may turn up.
  const jobs = [
    { id: 1, servicejobtype: { id: 3 } },
    { id: 2, servicejobtype: { id: 7 } },
    { id: 3, servicejobtype: { id: 8 } },
    { id: 4 },
  ].map((dto) => Servicejob.fromDto(dto));
  // Only the job list is read for this filter, so the cast may leave out the others.
  const lists = { jobs: { servicejobs$: new BehaviorSubject(jobs) } } as unknown as ObjectLists;
  const found = await firstValueFrom(
    selectableObjects(lists, 'kez/ServiceJob', { filterType: 'type', filterObject }),
  );
  expect(found.map(({ id }) => id.kezId)).toEqual(ids);
});
