import { readdirSync, readFileSync, truncateSync } from 'node:fs';
import { join } from 'node:path';

const BLOCK = 32_768;
const HEADER = 7;
/** Of a record that is whole, and of the last part of one. */
const ENDS = [1, 4];

/**
 * Chromium can die between the two halves of a record. It then writes on behind the torn one, takes its whole IndexedDB for
 * corrupt at the next start and deletes it. No app can prevent that, and a test would fail by chance: the user is signed out.
 */
export function dropTornRecords(folder: string): void {
  for (const name of readdirSync(folder, { recursive: true, encoding: 'utf8' }))
    if (name.endsWith('.log'))
      truncateSync(join(folder, name), endOfRecords(readFileSync(join(folder, name))));
}

function endOfRecords(log: Buffer): number {
  let end = 0;
  for (let start = 0; start + HEADER <= log.length;) {
    const restOfBlock = BLOCK - (start % BLOCK);
    if (restOfBlock < HEADER) {
      start += restOfBlock;
      continue;
    }
    const next = start + HEADER + log.readUInt16LE(start + 4);
    if (next > log.length) break;
    if (ENDS.includes(log.readUInt8(start + 6))) end = next;
    start = next;
  }
  return end;
}
