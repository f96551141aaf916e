/*
 * Reads the whole file and offers it to the browser's share dialog, after asking whether the
 * browser accepts such a file. Closing the dialog fails with the message `SHARE_CANCELED`; other
 * failures pass unchanged.
 */
import { Filesystem } from '@capacitor/filesystem';
import { base64ToBytes } from '../../_util/functions/base64-to-bytes';
import { textMember } from '../../_util/functions/values';
import type { SharedFile, ShareSheet } from './share-sheet';
import { SHARE_CANCELED } from './share-canceled';

/** Not every browser can share files. */
export class WebShareSheet implements ShareSheet {
  async share({ title, uri }: SharedFile): Promise<undefined> {
    const { data } = await Filesystem.readFile({ path: uri });
    // The plugin's type allows a Blob or Base64 text, and `File` needs the bytes.
    const content = data instanceof Blob ? data : base64ToBytes(data);
    // 'docs/plan.pdf' gives 'plan.pdf'. Without a slash the index is -1, and the whole text is the
    // name.
    const name = uri.slice(uri.lastIndexOf('/') + 1);
    const type = data instanceof Blob && data.type ? data.type : typeOf(name);
    const shared = { title, text: title, files: [new File([content], name, { type })] };
    if (!('canShare' in navigator) || !navigator.canShare(shared))
      throw new Error('This browser cannot share files');
    try {
      await navigator.share(shared);
    } catch (error) {
      throw textMember(error, 'name') === 'AbortError' ? new Error(SHARE_CANCELED, { cause: error }) : error;
    }
  }
}

/** Browsers share only files of known types. */
function typeOf(name: string): string {
  const types: Record<string, string> = { pdf: 'application/pdf', png: 'image/png', jpg: 'image/jpeg' };
  // The ending counts in either case: 'Plan.PDF' gives 'application/pdf'.
  return types[name.slice(name.lastIndexOf('.') + 1).toLowerCase()] ?? '';
}
