/** A photo or other data file, sent as the base64 text of its bytes. */
export const BINARYFILE_PREFIX = '#binaryFile:';
/** A text file that a screen wrote, such as a signature: sent as its text. */
export const FILE_PREFIX = '#file:';
/** An image inline as base64 text: sent as it is, with this prefix. */
export const BASE64_PREFIX = '#base64:';

/** The app names every file after the moment at which it made it, in milliseconds. */
const MADE_BY_APP = /^\w+\/(?:dataFile_)?\d{6,}[_.][^/]*$/;

export interface FileReference {
  prefix: typeof BINARYFILE_PREFIX | typeof FILE_PREFIX;
  path: string;
}

/**
 * The file that a text in a request's body stands for; its content takes the text's place when the request is
 * sent, and the file is deleted later.
 *
 * Bodies mix such references with texts that people typed or scanned and that may begin with the same prefix. What marks
 * a reference is the name that the app gave to the file: no screen shows it, and actions and forms that an earlier
 * version stored have it, too. Any other text is sent as it is.
 */
export function fileReference(text: string): FileReference | undefined {
  const prefix = ([BINARYFILE_PREFIX, FILE_PREFIX] as const).find((start) => text.startsWith(start));
  const path = text.slice(prefix?.length);
  return prefix && MADE_BY_APP.test(path) ? { prefix, path } : undefined;
}
