/*
 * Puts the identity server behind OpenID Connect paths. The configuration, the keys and both token
 * grants are open, since a caller has no token yet, while user info reads the person from the
 * access token. Each handler that deals with tokens derives the issuer from the origin of the call
 * and passes it on. People, keys and refresh tokens live in the identity server, not here.
 */
import { profileOf } from '../identity.ts';
import type { Call, Endpoints } from '../endpoint.ts';
import { json, type Reply } from '../reply.ts';

/**
 * Tokens carry this value as "iss" and personOf compares it exactly, so a token got under one
 * origin does not count under another.
 */
export function issuerOf({ origin }: Pick<Call, 'origin'>): string {
  return `${origin}/auth`;
}

/** The OpenID Connect issuer. Each grant of the token endpoint is an entry of its own. */
export const identityEndpoints: Endpoints = {
  'auth/.well-known/openid-configuration': {
    method: 'GET',
    open: true,
    answer: (call) => {
      const issuer = issuerOf(call);
      return json({
        issuer,
        authorization_endpoint: `${issuer}/authorize`,
        token_endpoint: `${issuer}/token`,
        userinfo_endpoint: `${issuer}/userinfo`,
        end_session_endpoint: `${issuer}/logout`,
        jwks_uri: `${issuer}/jwks`,
        grant_types_supported: ['password', 'refresh_token'],
        response_types_supported: ['code'],
        scopes_supported: ['openid', 'profile', 'email', 'offline_access'],
        subject_types_supported: ['public'],
        id_token_signing_alg_values_supported: ['RS256'],
      });
    },
  },
  'auth/jwks': { method: 'GET', open: true, answer: (_call, { identity }) => json(identity.keys()) },
  'auth/token/password': {
    open: true,
    answer: (call, { identity }) => {
      const { username, password, scope } = call.body;
      const tokens = identity.signIn(issuerOf(call), textOf(username), textOf(password), textOf(scope));
      return tokens ? json(tokens) : denied(401, 'Invalid user credentials');
    },
  },
  'auth/token/refresh_token': {
    open: true,
    answer: (call, { identity }) => {
      const tokens = identity.refresh(issuerOf(call), textOf(call.body.refresh_token));
      return tokens ? json(tokens) : denied(400, 'Token is not active');
    },
  },
  'auth/userinfo': {
    method: 'GET',
    answer: (call, { identity }) => {
      const person = identity.personOf(issuerOf(call), call.authorization);
      return person ? json(profileOf(person)) : denied(401, 'Token is not active');
    },
  },
};

/**
 * The error form of OAuth, with other fields than those of `refuse`.
 */
function denied(status: number, description: string): Reply {
  return json({ error: 'invalid_grant', error_description: description }, status);
}

/**
 * A missing or non-string field becomes an empty string, so that trim and split in the identity
 * server do not throw.
 */
function textOf(value: unknown): string {
  return typeof value === 'string' ? value : '';
}
