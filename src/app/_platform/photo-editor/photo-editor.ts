import { Injectable } from '@angular/core';
import { NOXPhotoEditor, type NOXPhotoEditorPlugin } from '../../../../plugins/nox-photo-editor/src';

/** An external app in which the user edits a photo. The plugin has a browser side of its own, which edits nothing. */
@Injectable({ providedIn: 'root', useFactory: () => new PhotoEditor(NOXPhotoEditor) })
export class PhotoEditor {
  constructor(readonly plugin: NOXPhotoEditorPlugin) {}
}
