import { RemoteAction, RemoteActionData } from '../../_model/remote-action';
import { textMember } from '../../_util/functions/values';
import type { KEZAction } from '../../_model/kez-action';
import { type DbQuery, insertStatement } from '../persistence/db-query';

/** With these columns both tables were first created. */
export const FIRST_COLUMNS = `(
  id INTEGER PRIMARY KEY,
  endpoint VARCHAR(100) NOT NULL,
  data TEXT,
  cachable BOOLEAN,
  fifo BOOLEAN,
  authenticationRequired BOOLEAN,
  rawRequestTimestamp LONG,
  editedRequestTimestamp LONG,
  executionTimestamp LONG,
  shortLabel TEXT,
  shortLabelTranslate BOOLEAN,
  longLabel TEXT,
  longLabelTranslate BOOLEAN
);`;

/** As they are written and read back: a truth value is 1 or 0. */
export type RemoteActionColumns = Record<string, string | number | undefined>;

/** The columns that both tables have; the database gives the id. */
export function toColumns(action: RemoteAction): RemoteActionColumns {
  return {
    endpoint: action.endpoint,
    data: JSON.stringify(action.data),
    cachable: Number(action.cachable ?? false),
    fifo: Number(action.fifo ?? false),
    authenticationRequired: Number(action.authenticationRequired ?? false),
    rawRequestTimestamp: action.rawRequestTimestamp,
    editedRequestTimestamp: action.editedRequestTimestamp,
    executionTimestamp: action.executionTimestamp,
    shortLabel: action.shortLabel,
    shortLabelTranslate: Number(action.shortLabelTranslate ?? false),
    longLabel: action.longLabel,
    longLabelTranslate: Number(action.longLabelTranslate ?? false),
    hideInDayProtocol: Number(action.hideInDayProtocol ?? false),
  };
}

export function insertInto(tableName: string, columns: RemoteActionColumns): DbQuery {
  return {
    statement: insertStatement('INSERT', tableName, Object.keys(columns)),
    parameters: Object.values(columns),
  };
}

/** Fails when the row holds text that is no JSON. */
export function fromRow(row: Record<string, unknown>): RemoteAction {
  return new RemoteAction({
    id: numberOf(row['id']),
    endpoint: textMember(row, 'endpoint') ?? '',
    data: jsonOf<RemoteActionData>(textMember(row, 'data')),
    cachable: row['cachable'] === 1,
    fifo: row['fifo'] === 1,
    authenticationRequired: row['authenticationRequired'] === 1,
    rawRequestTimestamp: numberOf(row['rawRequestTimestamp']),
    editedRequestTimestamp: numberOf(row['editedRequestTimestamp']),
    executionTimestamp: numberOf(row['executionTimestamp']),
    shortLabel: textMember(row, 'shortLabel'),
    shortLabelTranslate: row['shortLabelTranslate'] === 1,
    longLabel: textMember(row, 'longLabel'),
    longLabelTranslate: row['longLabelTranslate'] === 1,
    afterSendActions: jsonOf<KEZAction[]>(textMember(row, 'afterSendAction')),
    hideInDayProtocol: row['hideInDayProtocol'] === 1,
    pi_delayFilesDeletion: row['pi_delayFilesDeletion'] === 1,
  });
}

function numberOf(value: unknown): number | undefined {
  return typeof value === 'number' ? value : undefined;
}

function jsonOf<T>(text: string | undefined): T | undefined {
  return text ? (JSON.parse(text) as T) : undefined;
}
