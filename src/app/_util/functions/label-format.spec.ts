/*
 * Checks how labels are rendered from a format, a list of keys and an object's data. Small fakes
 * stand in for server objects and for the resolver, whose texts come from two tables: one keyed by
 * type, id and label, the other by text key. The tests go from single formats to paths that follow
 * references from object to object.
 */
import type { KEZObjectId } from '../../_model/kez-object-id';
import { formatLabelString, LabelObject, ObjectResolver, replaceFormatPlaceholder } from './label-format';
import { toText } from './values';

function thing(id: KEZObjectId, databag: Record<string, unknown>): LabelObject {
  return {
    id,
    label: toText(databag['label']),
    getValueFromObject: (key) => databag[key],
    getValueFromDatabag: (key) => databag[key],
  };
}

const SERVER_TEXTS: Record<string, string> = {
  'kez/Branch.7.Depot': 'Dépôt',
  'kez/ServiceJob.1.Umzug': 'Move',
};
const APP_TEXTS: Record<string, string> = {
  'KEZOBJECT.LABELS.EMPTY': '<none>',
  'STATUS.OPEN': 'open',
};

/**
 * Compares all three parts of an id, so a number given by the server never matches an object that
 * has only a secondary id.
 */
function resolverOver(...objects: LabelObject[]): ObjectResolver {
  return {
    getObject: ({ kezId, secondaryId, objRef }) =>
      objects.find(({ id }) => id.kezId === kezId && id.secondaryId === secondaryId && id.objRef === objRef),
    translate: { instant: (key) => APP_TEXTS[key] ?? '' },
    nlsPipe: {
      transform: (label, kezId, objRef) =>
        SERVER_TEXTS[`${objRef}.${kezId}.${String(label)}`] ?? String(label),
    },
  };
}

describe('formatLabelString', () => {
  // The id matches the "kez/ServiceJob.1.Umzug" entry above, which is why "Umzug" is rendered as
  // "Move".
  const job = (databag: Record<string, unknown>) => thing({ kezId: 1, objRef: 'kez/ServiceJob' }, databag);

  // The format is split at "%" and just the first two pieces are used, so "{0}%{1}%{2}" gives
  // "xy". A zero counts as a value and keeps the optional part, an empty text drops it. One key
  // fills one placeholder once, which leaves the second "{0}" standing.
  it.each([
    ['{0} {1}%, {2}', ['a', 'b', 'c'], { a: 'Baker', b: 'Tom', c: '' }, 'Baker Tom'],
    ['{0} {1}%, {2}', ['a', 'b', 'c'], { a: 'Baker', b: 'Tom', c: 'Hilltown' }, 'Baker Tom, Hilltown'],
    ['{0}%: {1}', ['a', 'b'], { a: 'Boxes', b: 0 }, 'Boxes: 0'],
    ['{0}', ['a'], { a: '' }, '<none>'],
    ['{0} - {1}', ['a', 'b'], {}, ' - '],
    ['{0}', ['a', 'b'], { a: 'x', b: 'y' }, 'x'],
    ['{0}%{1}%{2}', ['a', 'b', 'c'], { a: 'x', b: 'y', c: 'z' }, 'xy'],
    ['{0} {0}', ['a'], { a: 'x' }, 'x {0}'],
    ['{0} {2}', ['a', 'b'], { a: 'x' }, 'x {2}'],
    ['{0}', [' a'], { a: 'x' }, '<none>'],
    ['{0}', ['a'], { a: "$& $1 $'" }, "$& $1 $'"],
    ['{0}', ['a'], { a: 'Umzug' }, 'Move'],
    ['{0}', ['translatekeyStatus'], { translatekeyStatus: 'STATUS.OPEN' }, 'open'],
    ['{0}!', ['translatekeyStatus'], {}, '!'],
    ['{0}', ['a'], { a: { id: 3, label: 'Van' } }, 'Van'],
  ])('renders %s over %j of %j', (format, keys, databag, expected) => {
    expect(formatLabelString(format, keys, job(databag), resolverOver())).toBe(expected);
  });

  it('keeps an empty text when told so', () => {
    expect(formatLabelString('{0}', ['a'], job({}), resolverOver(), false)).toBe('');
  });

  it('follows references to objects of the server and of this device', () => {
    const fromServer = thing({ kezId: 7, objRef: 'kez/Branch' }, { label: 'Depot', name: 'Depot' });
    const createdHere = thing(
      { secondaryId: 8, objRef: 'kez/Branch' },
      { name: 'New yard', car: { id: '4' } },
    );
    // The reference to this car holds the text "4", which has to become a number before the strict
    // comparison finds it.
    const car = thing({ kezId: 4, objRef: 'kez/Car' }, { plate: 'ZH 1' });
    const resolver = resolverOver(fromServer, createdHere, car);
    const render = (key: string, databag: Record<string, unknown>) =>
      formatLabelString('{0}', [key], job(databag), resolver, false);

    // A text at the end of a path is not translated, so this stays "Depot" although the table has
    // "Dépôt" for that branch.
    expect(render('customerbranch.name', { customerbranch: { id: 7 } })).toBe('Depot');
    // No object has the kezId 8, so the second try, by secondaryId, finds the yard.
    expect(render('branch.name', { branch: { id: 8 } })).toBe('New yard');
    expect(render('branch.car.plate', { branch: { id: 8 } })).toBe('ZH 1');
    expect(render('branch.name', { branch: { id: 99 } })).toBe('');
    // A path that ends on the object itself shows its label in the user's language.
    expect(
      formatLabelString('{0}', ['branch.owner'], job({ branch: { id: 9 } }), {
        ...resolver,
        // The first step yields a branch whose owner refers to id 7; the second yields
        // `fromServer`, whose label is then translated.
        getObject: ({ objRef }) =>
          objRef === 'kez/Branch' ? thing({ kezId: 9, objRef }, { owner: { id: 7 } }) : fromServer,
      }),
    ).toBe('Dépôt');
  });
});

it('inserts a value literally and nothing for an absent one', () => {
  expect(replaceFormatPlaceholder('{1}-{0}', 0, null)).toBe('{1}-');
});
