import { SilentLogger } from '../../../../testing/silent-logger';
import type { RemoteActionBuilderContext } from '../remote-action-builder-context';
import { QueryRemoteActionBuilder, type ServerQuery } from './query.remote-action-builder';

const position = { latitude: 47.5, longitude: 7.5, accuracy: 5, timestamp: 1 };
const context = {
  logger: new SilentLogger(),
  appService: { getTokenId: async () => 'token' },
  credentialsService: { credentials$: { value: undefined } },
  clock: { now: () => 1 },
  locationService: { providerName: 'test', getCurrentLocation: async () => position },
} as unknown as RemoteActionBuilderContext;

it.each<[string, Partial<ServerQuery>, boolean]>([
  ['a zip code', { zipCode: 4057, radius: undefined }, false],
  ['a radius', { radius: 5, term: 'pump' }, true],
  ['nothing', { term: '' }, true],
  ['a text', { term: 'pump' }, false],
  ['blanks', { term: '  ' }, false],
  ['a text and branches', { term: 'pump', branches: true }, true],
  ['a negative radius', { radius: -1 }, false],
])('a search with %s tells where the device is: %#', async (_, more, hasPosition) => {
  const query: ServerQuery = {
    servicejobs: true,
    branches: false,
    branchTypeIds: [],
    zipCode: 0,
    radius: 0,
    permanentJobs: false,
    poolJobs: false,
    ...more,
  };
  const { data } = await new QueryRemoteActionBuilder(context, query).generateRemoteAction();
  expect(data).toMatchObject({ sjobs: true, branchtypidstr: '', pcde: query.zipCode });
  expect(data?.['jobsearch']).toBe(query.term?.trim());
  expect('latitude' in (data ?? {})).toBe(hasPosition);
});
