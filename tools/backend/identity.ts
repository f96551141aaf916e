/*
 * Issues and checks the tokens of a sign-in. Both signing in and refreshing end in `grant`, which
 * records the hash of a new refresh token in the state file and signs the other tokens. An access
 * token is not recorded: personOf judges it by its signature and claims, so it holds until it
 * expires. The signing key lies in the same state as the refresh tokens.
 */
import {
  createHash,
  createPrivateKey,
  createPublicKey,
  generateKeyPairSync,
  randomBytes,
  sign,
  verify,
  type KeyObject,
} from 'node:crypto';

import type { JsonObject } from './endpoint.ts';
import type { StateFile } from './state-file.ts';

const CLIENT_ID = 'kez.app';
const KEY_ID = 'development';

export interface IdentityOptions {
  readonly password: string;
  readonly accessTokenSeconds: number;
}

export interface Person {
  readonly username: string;
  readonly name: string;
  readonly email: string;
}

/** Making a key takes up to a second, and a test run starts many servers. */
let sharedKey: KeyObject | undefined;

/** Signs people in: RS256 tokens that last a while, and refresh tokens that work once. */
export class IdentityServer {
  /**
   * Read whenever a token is made, so a new value counts from the next token on; tokens already
   * given keep their expiry.
   */
  accessTokenSeconds: number;

  /**
   * Keyed by the user name in lower case, so each lookup has to lower-case its name first.
   */
  private readonly people: ReadonlyMap<string, Person>;
  private readonly password: string;
  private readonly file: StateFile;
  private readonly privateKey: KeyObject;
  private readonly publicKey: KeyObject;

  constructor(people: readonly Person[], options: IdentityOptions, file: StateFile) {
    this.people = new Map(people.map((person) => [person.username.toLowerCase(), person]));
    this.password = options.password;
    this.accessTokenSeconds = options.accessTokenSeconds;
    this.file = file;
    // Reads `this.file`, so it has to come after that assignment.
    this.privateKey = this.signingKey();
    this.publicKey = createPublicKey(this.privateKey);
  }

  keys(): JsonObject {
    // The export of a public key holds no private parts. The `kid` is the same as in the header of
    // each token, by which a client picks the key.
    return { keys: [{ ...this.publicKey.export({ format: 'jwk' }), kid: KEY_ID, use: 'sig', alg: 'RS256' }] };
  }

  /** Tokens for the user's name and password; nothing when they are wrong. */
  signIn(issuer: string, username: string, password: string, scope: string): JsonObject | undefined {
    // Spaces around the user name and its case do not matter; the password has to match exactly.
    const person = this.people.get(username.trim().toLowerCase());
    return person && password === this.password ? this.grant(issuer, person, scope) : undefined;
  }

  /** New tokens for a refresh token, which is spent by it; nothing when it is unknown or already spent. */
  refresh(issuer: string, refreshToken: string): JsonObject | undefined {
    const { refreshTokens } = this.file.state;
    const hash = hashOf(refreshToken);
    const granted = refreshTokens[hash];
    // `grant` stored the name in lower case, which is how the map is keyed. If that person is no
    // longer in the list, the token is refused and stays in the state.
    const person = granted && this.people.get(granted.username);
    if (!person) return undefined;
    // Has to come before `grant`, whose save then writes the removal and the new token together.
    delete refreshTokens[hash];
    return this.grant(issuer, person, granted.scope);
  }

  /** The person whose valid access token the header carries. */
  personOf(issuer: string, authorization: string): Person | undefined {
    // Another scheme, a missing header text or fewer than three parts leaves some of these
    // undefined, and the next line turns them down.
    const [header, payload, signature] = authorization.match(/^Bearer (.+)$/)?.[1]?.split('.') ?? [];
    if (!header || !payload || !signature) return undefined;
    const signed = Buffer.from(`${header}.${payload}`);
    // Checked before the payload is parsed, so that JSON.parse only meets text signed with this
    // key.
    if (!verify('sha256', signed, this.publicKey, Buffer.from(signature, 'base64url'))) return undefined;
    const claims = JSON.parse(Buffer.from(payload, 'base64url').toString()) as JsonObject;
    // ID tokens are signed with the same key, and `typ` is what keeps them from passing as access
    // tokens. `exp` counts seconds, Date.now() milliseconds.
    const valid = claims.iss === issuer && claims.typ === 'Bearer' && Number(claims.exp) > Date.now() / 1000;
    return valid ? this.people.get(String(claims.preferred_username).toLowerCase()) : undefined;
  }

  private grant(issuer: string, person: Person, scope: string): JsonObject {
    const refreshToken = randomBytes(32).toString('base64url');
    // The state holds only the hash; the token itself goes to the client and cannot be read back
    // from there.
    this.file.state.refreshTokens[hashOf(refreshToken)] = { username: person.username.toLowerCase(), scope };
    this.file.save();
    return {
      access_token: this.token(issuer, 'Bearer', person),
      token_type: 'Bearer',
      expires_in: this.accessTokenSeconds,
      refresh_token: refreshToken,
      scope,
      ...(scope.split(' ').includes('openid') && { id_token: this.token(issuer, 'ID', person) }),
    };
  }

  private token(issuer: string, typ: 'Bearer' | 'ID', person: Person): string {
    // Token times are whole seconds: made at 1000 with a life of 300, a token expires at 1300.
    const now = Math.floor(Date.now() / 1000);
    const claims = {
      iss: issuer,
      aud: CLIENT_ID,
      azp: CLIENT_ID,
      typ,
      jti: randomBytes(8).toString('hex'),
      iat: now,
      exp: now + this.accessTokenSeconds,
      ...profileOf(person),
    };
    // The signature covers this exact text, so it is built once and used both for signing and in
    // the token.
    const signed = `${encode({ alg: 'RS256', typ: 'JWT', kid: KEY_ID })}.${encode(claims)}`;
    return `${signed}.${sign('sha256', Buffer.from(signed), this.privateKey).toString('base64url')}`;
  }

  private signingKey(): KeyObject {
    // A saved key goes first, so tokens signed earlier with it still verify. Otherwise the key of
    // this process is made once, shared by its servers and saved.
    const saved = this.file.state.signingKey;
    if (saved) return createPrivateKey({ key: saved, format: 'jwk' });
    sharedKey ??= generateKeyPairSync('rsa', { modulusLength: 2048 }).privateKey;
    this.file.state.signingKey = sharedKey.export({ format: 'jwk' });
    this.file.save();
    return sharedKey;
  }
}

/**
 * Used for the token claims and for the user info, so both agree. personOf finds the person again
 * by `preferred_username`.
 */
export function profileOf(person: Person): JsonObject {
  return {
    sub: person.username,
    preferred_username: person.username,
    name: person.name,
    email: person.email,
  };
}

function hashOf(token: string): string {
  return createHash('sha256').update(token).digest('base64url');
}

function encode(value: JsonObject): string {
  return Buffer.from(JSON.stringify(value)).toString('base64url');
}
