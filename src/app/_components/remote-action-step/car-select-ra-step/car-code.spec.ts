/*
 * Checks which scanned texts count as a vehicle code, and that a private trip drops the driver or
 * passenger flag.
 */
import { readCarCode } from './car-code';

it.each([
  ['{"carid":7}', { carId: 7, isPrivate: false, dpflag: undefined }],
  ['{"carid":"7","dpflag":"dpp"}', { carId: 7, isPrivate: false, dpflag: 'dpp' }],
  ['{"carid":7,"private":true,"dpflag":"dpp"}', { carId: 7, isPrivate: true, dpflag: undefined }],
  ['{"carid":7,"private":0,"dpflag":"other"}', { carId: 7, isPrivate: false, dpflag: undefined }],
  ['{"carid":0}', undefined],
  ['{"dpflag":"dpd"}', undefined],
  ['null', undefined],
  ['https://example.com', undefined],
])('reads the code %s of a vehicle', (text, code) => {
  // toEqual treats a property that is undefined like a missing one.
  expect(readCarCode(text)).toEqual(code);
});
