import { md5 } from '@noble/hashes/legacy.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';

const MAX_REMEMBERED = 5_000;
const remembered = new Map<string, string>();

/** MD5 of the UTF-8 text as lower-case hex. Remembers digests, since lists ask for the same labels over and over. */
export function md5Hex(text: string): string {
  let digest = remembered.get(text);
  if (digest === undefined) {
    digest = bytesToHex(md5(utf8ToBytes(text)));
    if (remembered.size >= MAX_REMEMBERED) remembered.clear();
    remembered.set(text, digest);
  }
  return digest;
}
