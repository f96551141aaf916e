/*
 * In the browser no photo is edited: the call is logged and resolves without an `editImagePath`.
 */
import { WebPlugin } from '@capacitor/core';
import type { NOXPhotoEditorPlugin } from './definitions';

export class NOXPhotoEditorWeb extends WebPlugin implements NOXPhotoEditorPlugin {
  async startPhotoEdit(): Promise<{ editImagePath?: string }> {
    console.log('NOXPhotoEditorWeb startPhotoEdit called - not implemented in web');
    return {};
  }
}
