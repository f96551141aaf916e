import { format } from 'date-fns';
import { md5Hex } from '../../_util/functions/md5';

const REGISTRATION_PART = 6;

/**
 * What support has the user type before the app deletes an unsent action. Support works it out for the device:
 *
 * 1. The last 6 characters of the device's push registration id, as they are.
 * 2. Right behind them a number. Write the device's token id and today's date as YYYYMMDD one after the other, without
 *    anything between them. Take the MD5 of that text and read its first 8 hexadecimal digits as a decimal number.
 *
 * Registration id "cX9:APA91bHkq2Bz", token id "4711", 5 March 2026: the MD5 of "471120260305" begins with "c00b7962",
 * which is 3221977442, so the code is "Hkq2Bz3221977442".
 *
 * The code is as secret as the ids: compare it, never show or log it.
 *
 * @throws when one of the ids is missing; a browser has no registration id
 */
export function supportCode(regId: string | undefined, tokenId: string | undefined, day: Date): string {
  if (!regId) throw new Error('The device has no push registration id');
  if (!tokenId) throw new Error('The device has no token id');
  const digest = md5Hex(tokenId + format(day, 'yyyyMMdd'));
  return regId.slice(-REGISTRATION_PART) + String(parseInt(digest.slice(0, 8), 16));
}
