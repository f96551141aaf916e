/*
 * Looks up cars by id, once with exact and once with lenient comparison, and checks that lookups
 * follow what is published. Both indexes listen to one subject whose list the last test replaces,
 * so the table of lookups must run first.
 */
import { BehaviorSubject } from 'rxjs';
import { Car } from '../../_model/car';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { ID_MATCH, IdIndex } from './id-index';

const car = (kezId: unknown, secondaryId?: unknown, label = 'first') =>
  new Car({ kezId, secondaryId, objRef: 'kez/Car' } as KEZObjectId, label);

describe('IdIndex', () => {
  const list$ = new BehaviorSubject<Car[] | undefined>([
    car(17),
    car(17, undefined, 'second'),
    car(17, 4, 'both'),
    car(undefined, 4, 'local'),
  ]);
  const strict = new IdIndex(list$);
  const loose = new IdIndex(list$, ID_MATCH.loose);

  // For kezId 4 there is a group: "local" has no kezId and is filed under its secondaryId 4.
  // Comparing both parts then turns it down.
  it.each([
    { id: { kezId: 17 }, strictly: 'first', loosely: 'first' },
    { id: { kezId: '17', secondaryId: null }, strictly: undefined, loosely: 'first' },
    { id: { kezId: 17, secondaryId: 4 }, strictly: 'both', loosely: 'both' },
    { id: { secondaryId: 4 }, strictly: 'local', loosely: 'local' },
    { id: { kezId: 4 }, strictly: undefined, loosely: undefined },
    { id: undefined, strictly: undefined, loosely: undefined },
  ])('finds $strictly strictly and $loosely loosely for $id', ({ id, strictly, loosely }) => {
    const asked = id && ({ ...id, objRef: 'kez/Car' } as KEZObjectId);
    expect(strict.find(asked)?.label).toBe(strictly);
    expect(loose.find(asked)?.label).toBe(loosely);
  });

  it('follows the published list', () => {
    expect(strict.find({ kezId: 5, objRef: '' })).toBeUndefined();
    const list = [car(5)];
    list$.next(list);
    expect(strict.find({ kezId: 5, objRef: '' })).toBeDefined();
    // In place.
    list.push(car(6));
    // The lookup of 5 has built an index without car 6; publishing drops it, even though the array
    // is the same.
    list$.next(list);
    expect(strict.find({ kezId: 6, objRef: '' })).toBeDefined();
    list$.next(undefined);
    expect(strict.find({ kezId: 5, objRef: '' })).toBeUndefined();
  });
});
