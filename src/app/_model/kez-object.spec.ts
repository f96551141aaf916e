/*
 * Checks how server objects tell their identity, give out values by key, present themselves in
 * lists and name their form data. Cases go through the public members of KEZObject, with Branch
 * standing in where a record needs properties of its own. Label rendering depends on a resolver
 * shared by the whole module, so it is replaced before each test and put back afterwards. The
 * helpers build an object first and attach the data bag second, because the constructor leaves the
 * bag undefined.
 */
import { firstValueFrom, of } from 'rxjs';
import { ObjectResolver, objectResolver, setObjectResolver } from '../_util/functions/label-format';
import { toText } from '../_util/functions/values';
import { AppParameter } from './app-parameter';
import { Branch } from './branch';
import { Databag, KEZObject } from './kez-object';
import { KEZObjectId } from './kez-object-id';
import { LabelFormatSettings, labelFormatSettingsFrom } from './label-format-settings';

/**
 * Taken before the first replacement, so that afterEach has the original to put back and
 * beforeEach spreads it rather than the stub of an earlier test.
 */
const untouched: ObjectResolver = objectResolver;

beforeEach(() =>
  setObjectResolver({
    ...untouched,
    translate: { instant: (key) => (key === 'KEZOBJECT.LABELS.EMPTY' ? '<none>' : '') },
  }),
);
afterEach(() => setObjectResolver(untouched));

function job(databag: Databag, settings?: LabelFormatSettings): KEZObject {
  const object = new KEZObject(42, undefined, toText(databag['label']), 'kez/ServiceJob', settings);
  object.databag = databag;
  return object;
}

function tourStop(databag: Databag): KEZObject {
  const object = new KEZObject(5, undefined, '', 'kez/TourStop');
  object.databag = databag;
  return object;
}

/**
 * Parsing gets ids past the type check that the interface rules out, such as the text "7" or null,
 * as they can arrive in JSON.
 */
const received = (json: string) => JSON.parse(json) as KEZObjectId;

describe('identity', () => {
  it.each([
    [undefined, undefined, true],
    [null, undefined, true],
    [{ kezId: 7, objRef: 'kez/Branch' }, undefined, false],
    [{ kezId: 7, objRef: 'kez/Branch' }, { kezId: 7, objRef: 'kez/Branch' }, true],
    [{ kezId: 7, objRef: 'kez/Branch' }, { kezId: 7, objRef: 'kez/Car' }, false],
    [{ kezId: 7, objRef: 'kez/Branch' }, received('{"kezId":"7","objRef":"kez/Branch"}'), true],
    [{ kezId: 7, secondaryId: 3, objRef: 'kez/Pin' }, { kezId: 8, secondaryId: 3, objRef: 'kez/Pin' }, true],
    // Two objects that have nothing but null in common are not the same.
    [
      { kezId: 1, objRef: 'kez/Employee' },
      received('{"kezId":2,"secondaryId":null,"objRef":"kez/Employee"}'),
      false,
    ],
    [{ objRef: 'kez/Pin' }, { objRef: 'kez/Pin' }, false],
  ])('of %j and %j: %s', (id1, id2, expected) => {
    // Compared both ways round, since the result must not depend on which side holds the text or
    // the null.
    expect(KEZObject.equals(id1, id2)).toBe(expected);
    expect(KEZObject.equals(id2, id1)).toBe(expected);
  });

  // A kezId of 0 counts as absent, so the row id 9 stands in; with a kezId of 4 the row id is
  // ignored.
  it('takes the row id of an object that the server does not know', () => {
    expect(new KEZObject(0, 9, '', 'kez/Pin').isLocal()).toBe(true);
    expect(new KEZObject(0, 9, '', 'kez/Pin').getKezId()).toBe(9);
    expect(new KEZObject(4, 9, '', 'kez/Pin').getKezId()).toBe(4);
  });
});

describe('values by key', () => {
  const branch = Branch.fromDto({
    id: 3,
    label: 'Depot',
    location: { id: 1, label: 'Here' },
    defaultperson: { id: 8, label: 'Ann' },
    customerid: 0,
    phone: '1',
  });
  // Sets the property alone. The data bag keeps "1", which is what makes the two lookups differ
  // for this key.
  branch.phone = '2';

  // Columns are the key, the value for a label and the value from the record. A reference shows
  // its label "Ann" but is stored as the whole {id, label}. The keys "getKezId" and "constructor"
  // lead to functions, which are dropped; "constructor" is also inherited by the data bag, where
  // own members alone count.
  it.each([
    ['id', 3, 3],
    ['defaultperson', 'Ann', { id: 8, label: 'Ann' }],
    ['customerid', 0, 0],
    // The field was changed on the device, the record is still the server's.
    ['phone', '2', '1'],
    ['objRef', undefined, undefined],
    ['displayLabel', 'Depot', 'Depot'],
    ['getKezId', undefined, undefined],
    ['constructor', undefined, undefined],
  ])('%s', (key, shown, stored) => {
    expect(branch.getValueFromObject(key)).toEqual(shown);
    expect(branch.getValueFromDatabag(key)).toEqual(stored);
  });

  // An empty name is falsy and gives way to "Stored". In the data bag just undefined counts as
  // missing, so a null fax is returned as null.
  it('prefers the record to an empty field, and null to nothing', () => {
    const object = Branch.fromDto({ location: {}, name: '' }, { name: 'Stored', fax: null });
    expect(object.getValueFromObject('name')).toBe('Stored');
    expect(object.getValueFromDatabag('fax')).toBeNull();
  });

  it('updates the record, but gives none to a reference', () => {
    const object = job({ a: 1 });
    object.updateObject(
      new Map<string, unknown>([
        ['a', 2],
        ['b', null],
      ]),
    );
    expect(object.databag).toEqual({ a: 2, b: null });

    // Without a data bag the update is dropped silently; none is created, so the object stays a
    // mere reference.
    const reference = new KEZObject(1, undefined, 'x', 'kez/Car');
    reference.updateObject(new Map([['a', 2]]));
    expect(reference.databag).toBeUndefined();
  });
});

describe('presentation', () => {
  // Writes the keys with the type name in lower case, as labelParameterKey builds them from
  // "kez/ServiceJob".
  const settingsOf = (labels: Record<string, unknown>) =>
    labelFormatSettingsFrom(
      new AppParameter(
        Object.fromEntries(
          Object.entries(labels).map(([key, value]) => [`kezmc.labels.servicejob.${key}`, value]),
        ),
      ),
      'kez/ServiceJob',
    );

  it('follows the parameters of the type', () => {
    const settings = settingsOf({
      format: '{0} {1}',
      keys: 'name,city',
      staticcolor: 'dark',
      'secondary.format': '{0}',
      'secondary.keys': 'info',
      'secondary.staticcolor': 'dark',
      'secondary.dynamiccolor': 'color',
      'tertiary.format': 'a format without keys shows nothing',
      'keywords.format': '{0}',
      'keywords.keys': 'info',
      'grouping.attribute': 'day',
      'grouping.prefix': 'Day ',
      'sorting.attribute': 'rank',
      'sorting.order': 'asc',
      'icon.dynamicicon': 'symbol',
      'icon.size': 'large',
    });
    const object = job(
      { name: 'Move', city: 'Bern', color: 'danger', day: 3, rank: 5, symbol: 'truck' },
      settings,
    );
    expect([object.displayLabel, object.displayColor]).toEqual(['Move Bern', 'dark']);
    // The record has no "info", so the rendered text is empty and gets replaced. The dynamic
    // colour "danger" goes before the static "dark".
    expect([object.secondaryLabel, object.secondaryColor]).toEqual(['<none>', 'danger']);
    // Keywords are rendered without the replacement, otherwise a search would find the placeholder
    // text.
    expect([object.tertiaryLabel, object.keywordsLabel]).toEqual([undefined, '']);
    // The order is compared exactly with "ASC", so the lower-case "asc" sorts descending and gives
    // -1.
    expect([object.groupingLabel, object.sortingAttribute, object.sortingOrder]).toEqual(['Day 3', 5, -1]);
    expect([object.leftIcon, object.leftIconSize, object.leftIconColor]).toEqual([
      'truck',
      'large',
      undefined,
    ]);
  });

  it('is the plain label without parameters', () => {
    expect(settingsOf({ format: '{0}', 'icon.size': 'large', 'grouping.attribute': '' })).toBeUndefined();
    expect(job({ label: '' }).displayLabel).toBe('');
  });
});

describe('list of objects', () => {
  const sorting = (order?: string): LabelFormatSettings => ({ sorting: { attribute: 'rank', order } });

  // A missing rank sorts as empty text. The collator puts "Ä" beside "a", where a comparison of
  // code units would put it after "b".
  it.each([
    [undefined, ['', 'a', 'Ä', 'b']],
    ['ASC', ['', 'a', 'Ä', 'b']],
    ['DESC', ['b', 'Ä', 'a', '']],
  ])('is sorted in place for the order %s', async (order, expected) => {
    const objects = ['b', 'Ä', undefined, 'a'].map((rank) => job({ rank }, sorting(order)));
    // The sorting happens on subscription, so the source array can be checked for its new order
    // after this await and not before.
    const items = await firstValueFrom(KEZObject.convertToViewModel(of(objects)).items);
    expect(objects.map((object) => toText(object.getValueFromDatabag('rank')))).toEqual(expected);
    expect(items.map(({ id }) => id)).toEqual(objects);
  });

  it('reads the sort key of each object once', async () => {
    let reads = 0;
    class Counted extends KEZObject {
      override get sortingAttribute(): unknown {
        reads++;
        return this.id.kezId;
      }
    }
    // Sorting 100 objects takes at least 99 comparisons, so a comparator that read the getter on
    // both sides would count 198 reads or more.
    const objects = Array.from({ length: 100 }, (_, index) => new Counted(100 - index, 0, '', 'kez/Car'));
    await firstValueFrom(KEZObject.convertToViewModel(of(objects)).items);
    expect(reads).toBe(100);
  });
});

describe('form data', () => {
  it('of a job are kept under its id', () => {
    const object = job({});
    expect(object.getDynFormDataKey('_1')).toBe('42_1');
    expect(object.getDynFormDataKey()).toBe('42');
    expect([object.getDynFormRemoteActionRef(), object.getDynFormRemoteActionId()]).toEqual([
      'kez/ServiceJob',
      42,
    ]);
  });

  // The additional key "_1" is ignored here. Of "7_8" the first part becomes the number 7, while
  // an empty list gives undefined rather than 0.
  it('of a tour stop are kept under its jobs and sent for its first branch', () => {
    const stop = tourStop({ sjidlist: '12_34', branchidlist: '7_8' });
    expect(stop.getDynFormDataKey('_1')).toBe('12_34');
    expect([stop.getDynFormRemoteActionRef(), stop.getDynFormRemoteActionId()]).toEqual(['kez/Branch', 7]);
    expect(tourStop({ branchidlist: '' }).getDynFormRemoteActionId()).toBeUndefined();
  });
});
