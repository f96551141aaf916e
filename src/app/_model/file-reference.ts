/** A photo or other data file, sent as the base64 text of its bytes. */
export const BINARYFILE_PREFIX = '#binaryFile:';
/** A text file that a screen wrote, such as a signature: sent as its text. */
export const FILE_PREFIX = '#file:';
/** An image inline as base64 text: sent as it is, with this prefix. */
export const BASE64_PREFIX = '#base64:';

/** The folders in which the app itself writes files that are to be sent. */
const FOLDERS = { [BINARYFILE_PREFIX]: ['datafiles'], [FILE_PREFIX]: ['formscreenshots', 'signatures'] };

export interface FileReference {
  prefix: typeof BINARYFILE_PREFIX | typeof FILE_PREFIX;
  path: string;
}

/**
 * The file that a text in a request's body stands for; its content takes the text's place when the request is
 * sent, and the file is deleted later.
 *
 * Bodies mix such references with texts that people typed or scanned and that may begin with the same prefix. A
 * reference is therefore told by its folder, which survives the storing of the body: only the app writes to these
 * folders. Whoever lets the app send files from another folder adds it above. Any other text is sent as it is.
 */
export function fileReference(text: string): FileReference | undefined {
  for (const prefix of [BINARYFILE_PREFIX, FILE_PREFIX] as const) {
    if (!text.startsWith(prefix)) continue;
    const path = text.slice(prefix.length);
    if (FOLDERS[prefix].some((folder) => path.startsWith(`${folder}/`))) return { prefix, path };
  }
  return undefined;
}
