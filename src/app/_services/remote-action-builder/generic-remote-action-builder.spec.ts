import { BehaviorSubject } from 'rxjs';
import { SilentLogger } from '../../../testing/silent-logger';
import type { AppService } from '../app/app.service';
import type { Credentials } from '../credentials/credentials.service';
import type { LocationService } from '../location/location.service';
import type { RemoteActionClock } from '../remote-action/remote-action-clock';
import { GenericRemoteActionBuilder, type RemoteActionBuilderParts } from './generic-remote-action-builder';
import { RemoteActionBuilderContext } from './remote-action-builder-context';
import type { RemoteActionBuilderUiStep } from './remote-action-builder-ui-step';

/**
 * Stays empty once the test without a user has run; a later test that expects an action key has to
 * set a user again.
 */
const credentials$ = new BehaviorSubject<Credentials | undefined>({ username: 'anna' });

/**
 * The fixed token and the clock's 77 make the action key predictable. The builder works on the
 * passed data object itself and not on a copy.
 */
function builderWith(parts: RemoteActionBuilderParts, data = {}): GenericRemoteActionBuilder {
  const context = new RemoteActionBuilderContext(
    { getTokenId: async () => '-token-' } as AppService,
    { credentials$ },
    { next: async () => 77 } as RemoteActionClock,
    new SilentLogger(),
    {} as LocationService,
  );
  return new GenericRemoteActionBuilder(context, { endpoint: 'test', data }, parts);
}

/** The names of the screens shown; in lower case those that have nothing to ask once A has answered "skip". */
function screensShown(names: string): string {
  // isLast is only a start value that the builder overwrites, and createScreen rejects because no
  // test here opens a screen.
  const step = (name: string): RemoteActionBuilderUiStep => ({
    isLast: false,
    isVisible: (data) => name !== name.toLowerCase() || data['A'] !== 'skip',
    createScreen: () => Promise.reject(new Error(name)),
  });
  const steps = [...names].map(step);
  const builder = builderWith({ uiSteps: steps });
  let shown = '';
  for (;;) {
    const current = builder.currentUIStep();
    // Finds the letter by identity, as the builder hands out the same step objects that it was
    // given.
    const name = current && names[steps.indexOf(current)];
    shown += (name ?? '-') + (current?.isLast ? '.' : '');
    if (!current || current.isLast) return shown;
    // Every screen answers skip for A, so from the second screen on the lower case ones are passed
    // over.
    builder.next([{ key: 'A', value: 'skip' }]);
  }
}

// With AbcD, A is shown, b and c are skipped and D ends the run, giving AD with a dot. In Ab the b
// is shown although it has nothing to ask, because it is last. Without screens there is no current
// step, hence the dash.
it.each([
  ['ABC', 'ABC.'],
  ['AbcD', 'AD.'],
  ['Ab', 'Ab.'],
  ['A', 'A.'],
  ['', '-'],
])('shows of the screens %s those that have something to ask, and always the last one', (names, shown) =>
  expect(screensShown(names)).toBe(shown),
);

// Follows pt from start over entered to device. The ts of the second step loses too, because the
// builder puts its own timestamp step after the given ones.
it('lets the latest value win, and what the device knows over what was entered', async () => {
  const builder = builderWith(
    {
      serviceSteps: [
        { getDataValues: async () => [{ key: 'pt', value: 'device' }] },
        { getDataValues: async () => [{ key: 'ts', value: 'never' }] },
      ],
    },
    { pt: 'start', kept: 1 },
  );
  builder.updateRemoteActionFields([
    { key: 'pageTitel', value: 'Title' },
    { key: 'longLabel', value: 'Label' },
  ]);
  const action = await builder.generateRemoteAction([{ key: 'pt', value: 'entered' }]);
  expect(action.longLabel).toBe('Label');
  expect(builder.customTitle()).toBe('Title');
  const time = expect.any(Number) as number;
  // Compares the whole data, which also proves that title and label did not end up in it.
  expect(action.data).toEqual({ pt: 'device', kept: 1, actionkey: 'anna-token-77', ts: time, curTs: time });
});

it('is sent without a key when nobody is signed in', async () => {
  credentials$.next(undefined);
  expect((await builderWith({}).generateRemoteAction()).data).not.toHaveProperty('actionkey');
});

// The form is changed in place, so the test can look at its own object. Where options hold no
// form, none is created.
it('writes into the form that a request carries, and only there', () => {
  const formdata = {};
  const items = [{ key: 'ticket', value: 3 }];
  builderWith({}, { options: { rawData: { formdata } } }).updateRemoteActioFormDataFields(items);
  expect(formdata).toEqual({ ticket: 3 });
  const without = builderWith({}, { options: {} });
  without.updateRemoteActioFormDataFields(items);
  expect(without.getRemoteActionData()).toEqual({ options: {} });
});
