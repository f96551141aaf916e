import type { XmlElement } from '../../_util/functions/xml-element';

export enum ScanActionType {
  CUSTOM = 'CUSTOM',
  UPDATEFIELD = 'UPDATEFIELD',
  APPENDFIELD = 'APPENDFIELD',
}

export enum ScanActionParamKeys {
  /** The control of the row scanned last that takes the code. */
  FIELDNAME = 'fieldName',
}

/** What a field does with which codes. */
export interface ScanConfig {
  /** One of `ScanActionType`; any other text does nothing. */
  action: string | undefined;
  actionParams: ReadonlyMap<string, string> | undefined;
  /** Absent: every type. */
  codeTypes: string[] | undefined;
  contentPrefix: string | undefined;
}

export function readScanConfig(element: XmlElement): ScanConfig {
  const codeTypes = element.children('codeType').map(({ text }) => text);
  const parameters = element.child('actionParam');
  return {
    action: element.child('action')?.text,
    actionParams: parameters && new Map(parameters.children().map(({ name, text }) => [name, text])),
    codeTypes: codeTypes.length ? codeTypes : undefined,
    contentPrefix: element.child('contentPrefix')?.text,
  };
}
