import { AppParameter } from './app-parameter';
import { getEndpointForJobSource, JobSource } from './job-source';

it('lays the server’s values over the defaults', () => {
  const parameters = new AppParameter({
    'kezmc.connection.timeout': null,
    'kezmc.map.show-car': 'true',
    'kezmc.map.show-branch': null,
    'kezmc.new': 'yes',
  });
  expect(parameters['kezmc.remoteaction.maxtransmission']).toBe(15);
  expect(parameters['kezmc.connection.timeout']).toBeNull();
  expect(parameters['kezmc.new']).toBe('yes');
  expect(parameters.getBooleanParameter('kezmc.map.show-car')).toBe(true);
  expect(parameters.getBooleanParameter('kezmc.map.show-tour')).toBe(true);
  // The built-in default is true, but null replaced it.
  expect(parameters.getBooleanParameter('kezmc.map.show-branch')).toBe(false);
  expect(parameters.getBooleanParameter('kezmc.new', true)).toBe(true);
});

it('is the same after it was stored', () => {
  const parameters = new AppParameter({ 'kezmc.new': 1 });
  expect(new AppParameter(JSON.parse(JSON.stringify(parameters)) as object)).toEqual(parameters);
});

it.each([
  [JobSource.syncNoTourJobs, 'syncnotourjobs'],
  [11, 'synctourstimelimited'],
  ['4', 'synctourjobswithbranches'],
  [12, undefined],
  ['', undefined],
  [undefined, undefined],
])('the job source %j is downloaded from %s', (source, endpoint) => {
  expect(getEndpointForJobSource(source)).toBe(endpoint);
});
