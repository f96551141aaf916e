import { CAMERA_ERROR_MESSAGES } from '../../_platform/camera/camera-error';

export const CAMERA_ERROR_CODES = {
  USER_CANCEL_ERROR: 1,
  LOADING_ERROR: 2,
  CONVERSION_ERROR: 3,
  NO_IMAGE_PICKED: 4,
  UNKNOWN_ERROR: 999,
} as const;

type CameraErrorName = keyof typeof CAMERA_ERROR_CODES;

/** Nothing is shown for an empty one: the user did it on purpose. */
export const CAMERA_ERROR_TRANSLATION_KEYS: Readonly<Record<CameraErrorName, string>> = {
  USER_CANCEL_ERROR: '',
  LOADING_ERROR: 'IMAGESERIVCE.ERRORHANDLING.LOADING',
  CONVERSION_ERROR: 'IMAGESERIVCE.ERRORHANDLING.CONVERSION',
  NO_IMAGE_PICKED: '',
  UNKNOWN_ERROR: 'IMAGESERIVCE.ERRORHANDLING.UNKNOWNERROR',
};

const NAMES = Object.keys(CAMERA_ERROR_MESSAGES) as (keyof typeof CAMERA_ERROR_MESSAGES)[];

/** The failure of picking several photos; no `Error`, like all failures that screens tell apart by their members. */
export class ImageServiceError {
  readonly errorMessage: string;
  readonly code: number;
  readonly translationKey: string;

  constructor(readonly message: string) {
    const name = NAMES.find((known) => CAMERA_ERROR_MESSAGES[known] === message) ?? 'UNKNOWN_ERROR';
    this.errorMessage = message;
    this.code = CAMERA_ERROR_CODES[name];
    this.translationKey = CAMERA_ERROR_TRANSLATION_KEYS[name];
  }
}
