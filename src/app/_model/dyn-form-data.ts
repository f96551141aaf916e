/** What was entered into one form for one object, and how far it has come. */
export interface DynFormData {
  /** Absent until it is stored. */
  formDataId?: number | undefined;
  /** The values by the names of their controls; absent for a new one. */
  formData?: Record<string, unknown> | undefined;
  /** Submitted. */
  isFormFinished: boolean;
  finishTs?: number | undefined;
  entityCreatedTstamp: number;
  /** The moment for which it counts: its expiration starts there. */
  referenceTs: number;
  /** The user saved it, not only the app. */
  _formpi_manuallysavedatleastonce: boolean;
  /**
   * The user has not only looked at it. Absent where that is not known: in a draft of an earlier version, and in one whose rows
   * another form shows that somebody has filled in, and may have signed.
   */
  hasChanges?: boolean | undefined;
  /** Names the submission, and with the ending "_pdf" the document that the back end makes of it. */
  extFileId?: string | undefined;
  /** The back end's keys of the submission, with which it can be changed later. */
  acukey?: string | undefined;
  acid?: number | undefined;
  /** The values that came from other forms, as the fields took them. What is entered differs where the user has changed it. */
  takenOver?: Record<string, unknown> | undefined;
  /** The drafts of other forms whose rows it shows, though nobody has entered anything there. Not stored. */
  shownDrafts?: readonly number[];
  /** The values before a submitted form was opened again. */
  origFormData?: Record<string, unknown> | undefined;
  /** Of a stop's form: the jobs for which it is filled in. */
  jobIds?: readonly string[] | undefined;
  /** Only in the list of an object's forms. */
  dynFormId?: number | undefined;
  /** Only in the list of the sections of a job. */
  jobSectionId?: string | undefined;
  /** Only in the request that submits it. */
  _formpi_abortdistribution?: boolean;
}
