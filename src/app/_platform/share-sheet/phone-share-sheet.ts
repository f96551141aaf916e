/*
 * Opens the system's share sheet, with the title also serving as the text.
 */
import { Share } from '@capacitor/share';
import type { SharedFile, ShareSheet } from './share-sheet';

export class PhoneShareSheet implements ShareSheet {
  async share({ title, uri }: SharedFile): Promise<string | undefined> {
    return (await Share.share({ title, text: title, url: uri })).activityType;
  }
}
