/** What was documented for a job under a tag. The server's names, also on the device. */
export interface TagState {
  tagtemplateelementid: number | undefined;
  label: string;
  /** Photos; the mark that none is possible counts as one. */
  counter: number;
  notpossible: boolean;
  /** The job. */
  ownerid: number | undefined;
  ownerref: string;
}
