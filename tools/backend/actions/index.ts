import { documentActions } from './documents.ts';
import { formActions } from './forms.ts';
import { jobActions } from './jobs.ts';
import type { Actions } from './report.ts';
import { tourActions } from './tours.ts';
import { travelActions } from './travel.ts';
import { workingTimeActions } from './working-time.ts';

/** What queued requests change, by their endpoints; any other one is only recorded. */
export const ACTIONS: Actions = {
  ...workingTimeActions,
  ...jobActions,
  ...travelActions,
  ...tourActions,
  ...formActions,
  ...documentActions,
};
