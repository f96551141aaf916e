/** The messages of failures around attached files. `ExtFileErrorErrorHandler` explains them to the user. */
export enum ExtFileError {
  COULD_NOT_SHARE = 'extfilecouldnotbeshared',
  /** The device has no usable copy. */
  LOCALFILE_NOT_FOUND_OR_VALID = 'extfilelocalfilenotfoundorvalid',
  /** On Android: the app that should show the file is not installed. */
  EXTERNALVIEWERNOTINSTALLED = 'externalviewernotinstalled',
}
