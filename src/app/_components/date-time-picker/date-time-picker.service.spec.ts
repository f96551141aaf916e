/*
 * Checks what the picker service makes of 02:30 on the night when the clocks in Zurich jump from
 * 02:00 to 03:00, with a stub answering in place of the modal.
 */
import { TestBed } from '@angular/core/testing';
import { formatISO } from 'date-fns';
import { BlockingModalService } from '../../_services/blocking-modal/blocking-modal.service';
import { DateTimePickerService } from './date-time-picker.service';

// Which times are skipped, and the offsets expected below, depend on the time zone of the machine.
beforeEach(() => vi.stubEnv('TZ', 'Europe/Zurich'));
afterEach(() => vi.unstubAllEnvs());

it.each([
  ['as it was picked where only the time counts', true, '2027-03-27T02:30:00+01:00'],
  ['as the clocks show it otherwise', false, '2027-03-28T03:30:00+02:00'],
])('gives a time that the clocks skip %s', async (_title, isTimeOfDay, expected) => {
  // The text has no offset, so it is read as local time.
  const ask = async () => ({ role: 'confirm', data: '2027-03-28T02:30:00' });
  TestBed.configureTestingModule({ providers: [{ provide: BlockingModalService, useValue: { ask } }] });
  const picked = await TestBed.inject(DateTimePickerService).pick({ presentation: 'time', isTimeOfDay });
  expect(picked && formatISO(picked)).toBe(expected);
});
