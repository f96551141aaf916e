export interface PushRegistration {
  /** Absent when the registration failed; a secret: never log it. */
  id?: string;
  /** "FCM" on phones, empty in a browser. */
  type?: string;
}

export abstract class PushNotificationsService {
  /** Settles once the registration has succeeded or failed; that may take until the user has answered. */
  abstract readonly regId: Promise<PushRegistration>;
}
