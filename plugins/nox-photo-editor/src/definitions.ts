export interface NOXPhotoEditorPlugin {
  /**
   * Opens the photo in an external app and ends when the user returns. Both paths are relative to the app-data
   * directory; without `editImagePath` nothing was edited. Fails with "Photos app not installed".
   */
  startPhotoEdit(options: { imagePath: string }): Promise<{ editImagePath?: string }>;
}
