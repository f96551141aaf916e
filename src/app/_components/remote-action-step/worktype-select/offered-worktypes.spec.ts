/*
 * Checks which worktypes are offered, and in what order, for a list of names with and without a
 * job.
 */
import { SYSCODE_DEFAULT_BAD_WEATHER, Worktype } from '../../../_model/worktype';
import { offeredWorktypes } from './offered-worktypes';

const worktype = (shortname: string, iskezappenabled: boolean, syscode?: string) =>
  Worktype.fromDto({ id: 1, label: shortname, shortname, iskezappenabled, syscode });
const ALL = [
  worktype('A', true),
  worktype('B', false),
  worktype('C', true),
  worktype('BW', true, SYSCODE_DEFAULT_BAD_WEATHER),
  worktype('', false),
];

// In 'C, A' the blank stays part of the second name, so A is not found. 'C,' must yield no empty
// name, which would match the worktype whose shortname is empty.
it.each([
  { names: '', hasJob: false, offered: 'A C' },
  { names: '', hasJob: true, offered: 'A C BW' },
  { names: 'C,BW,B,A', hasJob: false, offered: 'C B A' },
  { names: 'C,', hasJob: false, offered: 'C' },
  { names: 'C, A', hasJob: true, offered: 'C' },
])('offers $offered for "$names"', ({ names, hasJob, offered }) => {
  expect(
    offeredWorktypes(ALL, names, hasJob)
      .map(({ shortname }) => shortname)
      .join(' '),
  ).toBe(offered);
});
