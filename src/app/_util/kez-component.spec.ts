/*
 * Runs one component based on KEZComponent through its whole life: it registers a subscription, a
 * listener handle, a failing registration and a pending one, then destroys the component and lets
 * the pending one arrive.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, Subject } from 'rxjs';
import { SilentLogger } from '../../testing/silent-logger';
import { provideTestTexts } from '../../testing/texts';
import { LoggingService } from '../_services/logging/logging.service';
import { KEZComponent } from './kez-component';

@Component({ template: '', changeDetection: ChangeDetectionStrategy.OnPush })
class Screen extends KEZComponent {}

it('releases what a screen listens to, also what arrives after its end', async () => {
  TestBed.configureTestingModule({
    providers: [{ provide: LoggingService, useClass: SilentLogger }, provideTestTexts()],
  });
  const fixture = TestBed.createComponent(Screen);
  const screen = fixture.componentInstance;
  const values = new Subject<void>();
  const remove = vi.fn(async () => {});
  const removeLate = vi.fn(async () => {});
  const late = new Subject<{ remove: () => Promise<void> }>();

  await screen.manageSubscription(values.subscribe());
  await screen.manageSubscription(Promise.resolve({ remove }));
  // Not awaited here, because the promise stays pending until the emission after the destroy;
  // awaiting it would hang the test.
  const managed = screen.manageSubscription(firstValueFrom(late));
  await expect(screen.manageSubscription(Promise.reject(new Error('no plugin')))).rejects.toThrow(
    'no plugin',
  );

  fixture.destroy();
  expect(values.observed).toBe(false);
  expect(remove).toHaveBeenCalledTimes(1);

  late.next({ remove: removeLate });
  await managed;
  expect(removeLate).toHaveBeenCalledTimes(1);
  // A second end finds both lists already emptied by splice, so the handle is not removed twice.
  screen.ngOnDestroy();
  expect(remove).toHaveBeenCalledTimes(1);
});
