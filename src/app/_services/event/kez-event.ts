import type { CodeId } from '../../../../plugins/nox-peripherals/src/definitions';
import type { KEZObjectId } from '../../_model/kez-object-id';

export enum KEZEventSourceType {
  SCANNER,
}

export enum KEZEventMessageType {
  CODE,
}

/** What a peripheral of the user reports. */
export interface KEZEvent {
  /** The scanned text. */
  message: string;
  source: {
    /** The peripheral; nothing when the scanner is none of the user's. */
    objId: KEZObjectId | undefined;
    type: KEZEventSourceType;
    contentType: { kind: KEZEventMessageType; codeId: CodeId };
  };
}

/** A screen or form field that wants events while it is open. */
export interface KEZEventHandlerListener {
  /** True when it has used the event, which then reaches nobody else. */
  processEvent(event: KEZEvent): Promise<boolean>;
  /** A listener that was asked earlier has used an event. */
  notifyProcessedEventByOtherListener(): Promise<void>;
}
