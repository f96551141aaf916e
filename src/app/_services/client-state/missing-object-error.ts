/** Something concerns the job, tour or stop that the user is at, and there is none. */
export class MissingObjectError extends Error {
  override readonly name = 'MissingObjectError';
}
