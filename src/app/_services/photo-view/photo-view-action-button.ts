import type { ExtFile } from '../../_model/ext-file';

/** What the user can do with the photo on screen. */
export interface PhotoViewActionButton {
  icon: string;
  /** See `KezIcon`. */
  iconLibrary?: string;
  title: string;
  /** The title is a key. */
  titleTranslate?: boolean;
  /** Nobody waits for it; a failure reaches the user as any other. */
  action: (photo: ExtFile) => Promise<void>;
}
