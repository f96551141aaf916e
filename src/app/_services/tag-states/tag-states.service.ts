/** Which parts of a job's photo documentation are done. */
export abstract class TagStatesService {
  /** Whether every required element of the current job's photo documentation has a state. */
  abstract allTagsSet(): boolean;
}
