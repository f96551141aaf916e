/*
 * Covers how a device signs up and hands in its log. A noop without a tokenid sends the user a
 * code, and tokenid then exchanges that code for a device token.
 */
import type { Endpoints } from '../endpoint.ts';
import { json, refuse } from '../reply.ts';
import { issuerOf } from './identity.ts';

/** What a device needs before its first synchronisation, and the way its log comes back. */
export const deviceEndpoints: Endpoints = {
  identityserver: { method: 'GET', open: true, answer: (call) => json({ issuer: issuerOf(call) }) },
  api: { method: 'GET', answer: (_call, { apiLevel }) => json(apiLevel) },
  noop: {
    answer: ({ body, username }, { devices }) => {
      // A device that already has a token gets no new code.
      if (!body.tokenid) devices.sendCode(username);
      return json({ procstate: 'OK' });
    },
  },
  tokenid: {
    answer: ({ body, username }, { devices }) => {
      const token = devices.register(username, body.tokenCode);
      // The code is used up on success, so entering it a second time is refused as well.
      return token ? json({ token }) : refuse(400, 'Unknown token code', 'PAGE.TOKEN-ID.UNKNOWN-CODE');
    },
  },
  exportlog: { answer: () => json({ procstate: 'OK' }) },
  exportloganonym: {
    open: true,
    answer: ({ body }, { passphrase }) =>
      body.passphrase === passphrase ? json({ procstate: 'OK' }) : refuse(403, 'Wrong pass phrase'),
  },
};
