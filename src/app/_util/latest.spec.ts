/*
 * Sends two events through latest, the first with a failing load, to show that the error ends the
 * inner stream only.
 */
import { Subject } from 'rxjs';
import { latest } from './latest';

it('goes on loading after a failure, and tells of it', async () => {
  const report = vi.fn<(error: unknown) => void>();
  vi.stubGlobal('reportError', report);
  const failure = new Error('The storage is closed');
  const load = vi.fn<() => Promise<string>>().mockRejectedValueOnce(failure).mockResolvedValue('loaded');
  const shown: string[] = [];
  const events = new Subject<void>();
  events.pipe(latest(load)).subscribe((text) => shown.push(text));
  events.next();
  // The second event must wait for the report, since switchMap would otherwise drop the first
  // load.
  await vi.waitFor(() => expect(report).toHaveBeenCalledExactlyOnceWith(failure));
  events.next();
  await vi.waitFor(() => expect(shown).toEqual(['loaded']));
  vi.unstubAllGlobals();
});
