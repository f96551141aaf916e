import { Column, DefaultColumn, readColumns } from '../../../../_services/form-engine/column';
import { toAmount } from '../../../../_util/functions/to-amount';
import type { XmlElement } from '../../../../_util/functions/xml-element';

/** Before names of columns that show a value of the article. */
export const MATERIAL_PREFIX = 'mat.';

export interface OrderItemColumn extends Column {
  readonly onlyEditableIfReclamation: boolean;
}

/** A column of the line in which the user says what is wrong with the goods. */
export interface ReclamationColumn extends Column {
  /** The reasons for which it must be filled in. */
  readonly requiredIfReasonCode: readonly number[];
}

const defaults = (amountLabel: string): readonly DefaultColumn[] => [
  ['mat.extid', 'label', 'ArtNr.', 'right'],
  ['mat.name', 'label', 'Artikelbezeichnung 1', 'left'],
  ['mat.additionalInfoText', 'hidden', 'Artikelbezeichnung 2'],
  ['amtord', 'label', amountLabel, 'right'],
  ['mat.puinfo', 'label', 'B-EH', 'left'],
  ['amtdlv', 'amtdlv', 'Liefermenge', 'right'],
  ['mat.puinfo', 'label', 'B-EH', 'left'],
  ['amtbillingord', 'hidden', 'Verrechungsmenge', 'right'],
  ['mat.unit', 'hidden', 'P-EH', 'left'],
  ['amtbillingdlv', 'amtbillingdlv', 'Verrechungsmenge', 'right'],
  ['mat.unit', 'label', 'P-EH', 'left'],
  ['currency', 'plaintext#EUR', 'Währung', 'center'],
  ['posvalue', 'label', 'VKP', 'right'],
  ['mat.taxcode', 'hidden', 'MWSt. Code', 'center'],
  ['mat.intrastatnumber', 'hidden', 'Zolltarifnummer'],
  ['mat.puamount', 'hidden', 'B-EH - P-EH Faktor'],
];

/** @param amountLabel the heading of "amtord" for definitions that have none */
export function readOrderItemColumns(element: XmlElement, amountLabel: string): OrderItemColumn[] {
  const onlyIfReclamation = element.list('fieldOnlyEditableIfReclamation');
  return readColumns(element, defaults(amountLabel), { origins: [MATERIAL_PREFIX] }).map((column) => ({
    ...column,
    onlyEditableIfReclamation: onlyIfReclamation[column.index] === 'true',
  }));
}

export function readReclamationColumns(element: XmlElement): ReclamationColumn[] {
  const codes = element.list('reclamationFieldRequiredIfReasonCode');
  return readColumns(element, [], { list: 'reclamationField' }).map((column) => ({
    ...column,
    requiredIfReasonCode: readCodes(codes[column.index], ';'),
  }));
}

export function readCodes(text: string | undefined, separator: string): number[] {
  return (text ?? '').split(separator).flatMap((code) => toAmount(code) ?? []);
}
