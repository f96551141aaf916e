import type { KEZObjectId } from './kez-object-id';

/** A crew that is planned for a job on a day. Lists of employees hold server ids. */
export interface EmpJobMapping {
  jobid: KEZObjectId;
  empids: number[];
  /** Where the crew starts: "J" at the site, "D" for a job created on this device, else at the company. */
  startatflag?: string;
  /** Orders what is planned for the same time. */
  sortvalue?: string;
  comment?: string;
  plannedfromts?: number;
  worktypeid?: number;
  carid?: number;
  orderitemid?: KEZObjectId;
  /** From another team. */
  borrowedEmps: number[];
  /** To another team. */
  lentEmps: number[];
  leader?: number;
}

/** One employee of a crew, as the server sends it. */
export interface EmpJobMappingDto {
  jobid: number;
  empid: number;
  plannedfromts?: number;
  sortvalue?: string;
  startatflag?: string;
  worktypeid?: number;
  comment?: string;
  carid?: number;
  orderitemid?: number;
  isborrowed?: boolean;
  islent?: boolean;
  leader?: number;
}
