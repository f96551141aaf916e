/** The moments at which the server can ask for something. */
export enum RequiredUserActionLevel {
  END_SERVICEJOB = 'END_SERVICEJOB',
  /** Nothing asks for it yet. */
  FINISH_SERVICEJOB = 'FINISH_SERVICEJOB',
  END_JOBSECTION = 'END_JOBSECTION',
  END_WORKDAY = 'END_WORKDAY',
  END_TOUR = 'END_TOUR',
  CHANGE_TOUR = 'CHANGE_TOUR',
}

export type RequiredUserActionParams = Readonly<Record<string, unknown>> | null | undefined;

/** What the user must have done before a step of the day, as the server defines it. */
export interface RequiredUserAction {
  readonly level?: string;
  /** Names the validator that checks it. */
  readonly type?: string;
  /** "hard" leaves no way round. */
  readonly restriction?: string;
  readonly params?: RequiredUserActionParams;
}
