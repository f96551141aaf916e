export interface HttpFailureBody {
  message?: string;
  /** Also the key of a text in the language files. */
  messageCode?: string;
}

/** What a request to the back end throws when the reply's status lies outside 200 to 299. */
export class HttpFailure {
  constructor(
    readonly status: number,
    /** The whole reply. */
    readonly response: unknown,
    /** Absent when the reply has no body. */
    readonly error?: HttpFailureBody,
  ) {}

  /** What the server says of it. Without that, alerts show their general text. */
  get message(): string | undefined {
    return this.error?.message;
  }

  /** For the log: a reply may repeat the request with its tokens. */
  toJSON(): unknown {
    return { status: this.status, ...this.error };
  }
}
