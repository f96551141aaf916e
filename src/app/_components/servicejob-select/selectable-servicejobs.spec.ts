/*
 * Checks which jobs are offered and in what order, using real `Servicejob` objects built from
 * small records.
 */
import { Servicejob, type ServicejobDto } from '../../_model/servicejob';
import { plannedSelection, selectableServicejobs } from './selectable-servicejobs';

const job = (id: number, more: Partial<ServicejobDto> = {}) =>
  Servicejob.fromDto({ id, label: `Job ${id}`, ispermanentjob: false, ...more });
const idsOf = (jobs: readonly Servicejob[]) => jobs.map(({ id }) => id.kezId);
const favourite = (kezId: number) => ({ kezId, objRef: 'kez/ServiceJob' });

describe('The jobs to pick from', () => {
  it('are, where the day is planned, those of today, the permanent ones and the favourites', () => {
    const [today, permanent, liked, other] = [job(1), job(2, { ispermanentjob: true }), job(3), job(4)];
    const all = [other, liked, permanent, today];
    // Favourite 3 is appended, 1 is there already and not added twice, and 99 matches no job and
    // is skipped. Job 2 is planned and permanent, yet comes once: it is taken from the list of all
    // jobs only.
    const selection = plannedSelection([today, permanent], all, [3, 1, 99].map(favourite));
    expect(idsOf(selection)).toEqual([1, 2, 3]);
  });

  it.each([
    { title: 'by name', filter: {}, ids: [7, 3, 1, 2, 4] },
    {
      title: 'without finished ones, but with those sealed',
      filter: { hideFinished: true },
      ids: [7, 3, 1, 4],
    },
    { title: 'without the current one', filter: { without: favourite(3) }, ids: [7, 1, 2, 4] },
    {
      title: 'with one that has only the server id of the current one',
      filter: { without: { ...favourite(3), secondaryId: 9 } },
      ids: [7, 3, 1, 2, 4],
    },
  ])('are offered $title', ({ filter, ids }) => {
    // By label, "écluse" belongs between "Dach" and "Job 1"; a plain comparison of character codes
    // would put it last. Job 5 came with a deficiency ticket and is missing from each expected
    // list.
    const jobs = [
      job(1),
      job(2, { status: 40 }),
      job(3, { label: 'écluse' }),
      job(4, { status: 70 }),
      job(5, { loadedbydeficiencyticket: true }),
      job(7, { label: 'Dach' }),
    ];
    const shown = selectableServicejobs(jobs, { hideFinished: false, without: undefined, ...filter });
    expect(idsOf(shown)).toEqual(ids);
  });
});
