/*
 * Checks the clearing of badges against a real persistence service on a store in memory. The same
 * call runs twice, before and after initialize, and the stored object shows the effect each time.
 */
import { MemoryPreferencesStore } from '../../../testing/memory-preferences-store';
import { SilentLogger } from '../../../testing/silent-logger';
import { TourStop } from '../../_model/tour-stop';
import { KeyValuePersistenceService } from '../persistence/key-value-persistence.service';
import { BadgesZivadOervice } from './badges-zivad-oervice';

it('only the counters of stops that are there stay, when the badges are loaded', async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  const keyValues = new KeyValuePersistenceService(new MemoryPreferencesStore());
  const badges = {
    cachedRemoteActions: 3,
    orderitemcheckliststate: { '12_13': 'STARTED', '99': 'FINISHED' },
    multiinstanceamount: {
      '5;kez/TourStop;12_13': 1,
      '5;kez/TourStop;99': 1,
      '5;kez/ServiceJob;99': 1,
      '5;kez/TourStop': 1,
    },
  };
  await keyValues.store('badges', badges);
  const service = new BadgesZivadOervice(new SilentLogger(), keyValues);
  // The position in the array becomes the id, so the stops are 0 with the jobs "12_13" and 1 with
  // "14"; none has the key "99".
  const stops = ['12_13', '14'].map((sjidlist, id) => TourStop.fromDto({ id }, { sjidlist }));
  await service.clearBadgesFromNotAvailableTourStops(stops);
  // Not initialized yet, so the stored badges must be untouched.
  expect(await keyValues.load('badges')).toEqual(badges);

  await service.initialize();
  await service.clearBadgesFromNotAvailableTourStops(stops);
  // The service job's counter with "99" stays because only stops were cleared.
  expect(await keyValues.load('badges')).toEqual({
    cachedRemoteActions: 3,
    orderitemcheckliststate: { '12_13': 'STARTED' },
    multiinstanceamount: { '5;kez/TourStop;12_13': 1, '5;kez/ServiceJob;99': 1, '5;kez/TourStop': 1 },
  });
});
