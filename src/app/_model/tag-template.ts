import { member, withDatabagProperties } from './databag-properties';
import type { Databag } from './kez-object';
import { objectId, ServerRecordOf } from './kez-record';

/** Says which photos a job asks for, as a tree of tags. */
export class TagTemplate extends withDatabagProperties({
  name: member<string>('name'),
  description: member<string>('description'),
}) {
  static fromDto(dto: ServerRecordOf<TagTemplate>, databag?: Databag): TagTemplate {
    return new TagTemplate(objectId(dto, 'kez/TagTemplate'), dto.label).withDatabag(databag ?? dto);
  }
}
