import { ClientState, SystemState } from './client-state';
import { Place, PlaceType } from './place';

const TOUR = { kezId: 9, objRef: 'kez/Tour' };
const stored = (state: ClientState) => JSON.parse(JSON.stringify(state)) as object;

describe('the working state', () => {
  afterEach(() => vi.useRealTimers());

  it('begins with nothing', () => {
    const state = new ClientState();
    expect(state.birthTstamp).toBe(state.stateLastEdited);
    expect(state.birthTstamp).toBeGreaterThan(0);
    expect(state.getSystemState()).toBe(SystemState.NONE);
    expect([state.steeringBreakActive, state.tourId, state.activeTrackedTours.size]).toEqual([
      false,
      undefined,
      0,
    ]);
  });

  it('is the same when it is read back', () => {
    const state = new ClientState({ birthTstamp: 1, stateLastEdited: 2 });
    state.place = new Place({ placeType: PlaceType.EMP_HOME });
    state.lastKnownPlace = { place: state.place };
    state.targetPlace = { placeType: PlaceType.PLACE_TEXT, otherText: 'Fair' };
    state.tourId = TOUR;
    state.activeTrackedTours = new Set([12, 15]);
    expect(stored(state)).toMatchObject({ _tourId: TOUR, activeTrackedToursStr: '12,15' });
    const read = new ClientState(stored(state));
    expect(read).toEqual(state);
    expect(read.lastKnownPlace?.place?.icon).toBe('home');
  });

  it('has the picked tour only while no other is under way', () => {
    const state = new ClientState({ temporarySelectedTourId: TOUR });
    expect(state.getKezIdForObjRef('kez/Tour')).toBe(TOUR);
    state.tourId = { ...TOUR, kezId: 8 };
    expect(state.tourId.kezId).toBe(8);
    expect(state.getKezIdForObjRef('kez/Employee')).toBeNull();
  });

  it('notices another day', () => {
    vi.useFakeTimers({ now: new Date('2024-03-05T00:05') });
    const state = new ClientState();
    vi.setSystemTime(new Date('2024-03-05T23:55'));
    expect(state.isEditedLastDay()).toBe(false);
    vi.setSystemTime(new Date('2024-03-06T00:01'));
    expect(state.isEditedLastDay()).toBe(true);
    state.setSystemState(SystemState.WORKSTARTED);
    expect(state.isEditedLastDay()).toBe(false);
  });
});

it.each([
  [{ placeType: PlaceType.EMP_HOME }, 'HOME', [3, 3, false, true, false]],
  [{ placeType: PlaceType.EMP_WORKPLACE }, 'WORKPLACE', [4, 4, true, false, false]],
  [{ placeType: PlaceType.COMPANY }, 'OTHER', [7, 7, false, false, false]],
  [{ placeType: PlaceType.PLACE_TEXT, otherText: 'Fair' }, 'OTHER', [6, 6, false, false, true, 'Fair']],
  [{ placeType: PlaceType.PLACE_TEXT }, 'OTHER', [6, 6, false, false, true, 'Sonstiges Ziel']],
])('the place %j is sent as values', (record, title, values) => {
  const place = new Place(record);
  expect(place.title).toBe(`PLACE.PLACETYPE.${title}.TITLE`);
  const data = place.generateRemoteActionDataValues();
  expect(data.map(({ key }) => key)).toEqual(
    ['pt_real', 'pt', 'isCompLoc', 'isHomeLoc', 'isOtherLoc', 'destinationInfo'].slice(0, values.length),
  );
  expect(data.map(({ value }) => value)).toEqual(values);
});
