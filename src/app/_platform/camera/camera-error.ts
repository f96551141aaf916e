/** What the failures of camera and gallery say, on phones and in the browser. */
export const CAMERA_ERROR_MESSAGES = {
  USER_CANCEL_ERROR: 'User cancelled photos app',
  LOADING_ERROR: 'Error loading image',
  CONVERSION_ERROR: 'Unable to convert image to jpeg',
  NO_IMAGE_PICKED: 'No images picked',
} as const;
