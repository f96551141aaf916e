/** One kind of a builder's requests, with its texts. */
export class RemoteActionType {
  // Translation keys.
  readonly pageTitle: string;
  readonly descriptionKey: string;
  readonly raShortLabel: string;

  /** @param code names the type in the server's parameters, such as "sow" */
  constructor(
    readonly endpoint: string,
    readonly code: string,
    texts: string,
  ) {
    this.pageTitle = `${texts}.PAGE-TITLE`;
    this.descriptionKey = `${texts}.DESCRIPTION`;
    this.raShortLabel = `${texts}.RA.LABEL.SHORT`;
  }

  toString(): string {
    return this.endpoint;
  }
}
