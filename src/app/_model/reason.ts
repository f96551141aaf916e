/*
 * Builds a reason from a server record and lets forms read and write its texts. Only the id and
 * label are taken from the record directly; code, name, description and type live in the data bag
 * that `fromDto` attaches, so a bag passed separately decides their values.
 */
import { member, withDatabagProperties } from './databag-properties';
import { Databag } from './kez-object';
import { KEZObjectId } from './kez-object-id';
import { objectId, ServerRecordOf } from './kez-record';
import { LABEL_ONLY, LabelFormatSettings } from './label-format-settings';

/** A reason that the user picks in a form. */
export class Reason extends withDatabagProperties({
  code: member<string>('code'),
  name: member<string>('name'),
  description: member<string>('description'),
  /** What it is a reason for, such as "reclamation". */
  type: member<string>('type'),
}) {
  constructor(id: KEZObjectId, label: string | undefined, labelFormatSettings?: LabelFormatSettings) {
    super(id, label, labelFormatSettings ?? LABEL_ONLY);
  }

  static fromDto(
    dto: ServerRecordOf<Reason>,
    databag?: Databag,
    labelFormatSettings?: LabelFormatSettings,
  ): Reason {
    return new Reason(objectId(dto, 'kez/Reason'), dto.label, labelFormatSettings).withDatabag(
      databag ?? dto,
    );
  }
}
