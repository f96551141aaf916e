import type { JsonWebKey } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';

export interface SavedState {
  signingKey?: JsonWebKey;
  /** By the hash of the token. */
  refreshTokens: Record<string, { username: string; scope: string }>;
}

/** Keeps people signed in across restarts; without a file name it lasts as long as the process. */
export class StateFile {
  readonly state: SavedState;
  private readonly path: string | undefined;

  constructor(path?: string) {
    this.path = path;
    this.state = path && existsSync(path) ? read(path) : { refreshTokens: {} };
  }

  save(): void {
    if (!this.path) return;
    mkdirSync(dirname(this.path), { recursive: true });
    writeFileSync(this.path, JSON.stringify(this.state), { mode: 0o600 });
  }
}

function read(path: string): SavedState {
  try {
    return JSON.parse(readFileSync(path, 'utf8')) as SavedState;
  } catch (cause) {
    throw new Error(`${path} is no state file of the development back end. Delete it and start again.`, {
      cause,
    });
  }
}
