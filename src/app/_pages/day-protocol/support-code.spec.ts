/*
 * Pins the support code to a worked example and checks that a missing id throws.
 */
import { supportCode } from './support-code';

/**
 * Months count from 0, so 2 is March. One minute later the next day begins, and with it another
 * code.
 */
const DAY = new Date(2026, 2, 5, 23, 59);

it('is what support works out for the device and the day', () => {
  expect(supportCode('cX9:APA91bHkq2Bz', '4711', DAY)).toBe('Hkq2Bz3221977442');
  expect(supportCode('cX9:APA91bHkq2Bz', '4711', new Date(2026, 2, 6))).not.toBe('Hkq2Bz3221977442');
});

it.each([
  ['', '4711'],
  [undefined, '4711'],
  ['cX9:APA91bHkq2Bz', undefined],
  ['cX9:APA91bHkq2Bz', ''],
])('cannot be made of the registration id %j and the token id %j', (regId, tokenId) => {
  expect(() => supportCode(regId, tokenId, DAY)).toThrow('The device has no');
});
