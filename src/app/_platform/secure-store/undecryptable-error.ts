/** The stored secret can never be read again, as after a move to another device. */
export class UndecryptableError extends Error {}
