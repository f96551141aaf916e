import { randomInt } from 'node:crypto';

export type SmsListener = (code: string, username: string) => void;

/** Registers devices: a code goes to the user's phone, and who enters it gets a device token. */
export class Devices {
  /** The last code that was "sent", until it is used. */
  lastCode: string | undefined;

  private readonly codes = new Map<string, string>();
  private readonly sms: SmsListener;

  constructor(sms: SmsListener) {
    this.sms = sms;
  }

  /** A code stays the same until it is used, so that either of two messages works. */
  sendCode(username: string): void {
    const code = this.codes.get(username) ?? String(randomInt(10_000_000, 100_000_000));
    this.codes.set(username, code);
    this.lastCode = code;
    this.sms(code, username);
  }

  /** Nothing for a wrong code. */
  register(username: string, code: unknown): string | undefined {
    if (this.codes.get(username) !== String(code)) return undefined;
    this.codes.delete(username);
    if (this.lastCode === String(code)) this.lastCode = undefined;
    // Digits only: the app keeps it as a number where it matches records.
    return String(randomInt(1_000_000_000, 10_000_000_000));
  }
}
