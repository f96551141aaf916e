/*
 * Rewrites the URI for the web view without reading the file.
 */
import { Capacitor } from '@capacitor/core';
import type { FileView } from './file-view';

export class PhoneFileView implements FileView {
  async addressOf(uri: string): Promise<string> {
    return Capacitor.convertFileSrc(uri);
  }
}
