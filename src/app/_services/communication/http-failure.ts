export interface HttpFailureBody {
  message?: string;
  /** Also the key of a text in the language files. */
  messageCode?: string;
}

/**
 * What a request to the back end throws when the reply's status lies outside 200 to 299.
 *
 * Not an `Error`: it has no message of its own, so a failure that the server did not explain is shown with
 * the general text instead of an empty one.
 */
export class HttpFailure {
  constructor(
    readonly status: number,
    /** The whole reply. */
    readonly response: unknown,
    /** Absent when the reply has no body. */
    readonly error?: HttpFailureBody,
  ) {}

  /** For the log: a reply may repeat the request with its tokens. */
  toJSON(): unknown {
    return { status: this.status, ...this.error };
  }
}
