import { SYSCODE_DEFAULT_BAD_WEATHER, type Worktype } from '../../../_model/worktype';

/**
 * Those that the company names, in its order, or else all that are meant for the app. Only a job can be interrupted by bad
 * weather.
 * @param shortnames separated by commas
 */
export function offeredWorktypes(
  worktypes: readonly Worktype[],
  shortnames: string,
  hasJob: boolean,
): Worktype[] {
  const names = shortnames.split(',').filter(Boolean);
  const place = ({ shortname }: Worktype) => names.indexOf(shortname ?? '');
  return worktypes
    .filter((worktype) => (names.length ? place(worktype) >= 0 : worktype.iskezappenabled))
    .filter(({ syscode }) => hasJob || syscode !== SYSCODE_DEFAULT_BAD_WEATHER)
    .sort((a, b) => place(a) - place(b));
}
