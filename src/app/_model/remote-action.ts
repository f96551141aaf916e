import type { KEZAction } from './kez-action';

export type RemoteActionData = Record<string, unknown>;

/** One request to the back end: its endpoint, its body and the rules for delivering it. */
export class RemoteAction {
  /** Row id in the outbox or in the sent log, which count on their own. */
  id?: number;
  endpoint = '';
  /** The request's body. A text in it may stand for a file's content: see `fileReference`. */
  data?: RemoteActionData;
  /** Queued in the outbox and sent later, else sent at once with the reply for the caller. */
  cachable?: boolean;
  /** Order matters: while it fails, later actions of this kind wait. */
  fifo?: boolean;
  authenticationRequired = true;
  /** For actions sent at once. Not stored. */
  forceDisableTimeout = false;
  /** Not stored: a queued action always goes out with POST. */
  httpMethod = 'POST';
  rawRequestTimestamp = 0;
  editedRequestTimestamp?: number;
  /** When the server accepted the action. */
  executionTimestamp?: number;
  shortLabel?: string;
  shortLabelTranslate?: boolean;
  longLabel?: string;
  longLabelTranslate?: boolean;
  afterSendActions: KEZAction[] = [];
  hideInDayProtocol = false;
  /** Members of the body that are known only some time after the action was queued. Not stored. */
  lateData?: () => Promise<RemoteActionData>;
  /** The form stays editable, so its files are held back for a while after sending. */
  pi_delayFilesDeletion = false;

  constructor(values: Partial<RemoteAction> & { endpoint: string }) {
    const { timestamp: _timestamp, sent: _sent, ...fields } = values;
    Object.assign(this, fields);
    this.rawRequestTimestamp ||= Date.now();
    this.afterSendActions ??= [];
    this.hideInDayProtocol ??= false;
    this.pi_delayFilesDeletion ??= false;
  }

  /** The time that the user corrected it to, else the time of its creation. */
  get timestamp(): number {
    const edited = this.data?.['edtTs'];
    return typeof edited === 'number' && edited !== 0 ? edited : this.rawRequestTimestamp;
  }

  get sent(): boolean {
    return !!this.executionTimestamp;
  }
}
