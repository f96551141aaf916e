import { member, withDatabagProperties } from './databag-properties';
import type { Databag, KEZObject } from './kez-object';
import { objectId, RecordIdentity } from './kez-record';
import { reference, ReferenceDto } from './reference';
import type { TagState } from './tag-state';

export type TagTemplateElementDto = RecordIdentity & {
  parent?: ReferenceDto;
  tagtemplate?: ReferenceDto;
  name?: string;
  required?: boolean;
};

/** A tag under which photos are filed. */
export class TagTemplateElement extends withDatabagProperties({
  name: member<string>('name'),
  required: member('required', Boolean),
}) {
  /** A root has none, or one without an id. */
  parent?: KEZObject;
  tagtemplate?: KEZObject;
  /** What the current job has under this tag. `TagStatesService` writes it. */
  _state?: TagState;

  static fromDto(dto: TagTemplateElementDto, databag?: Databag): TagTemplateElement {
    const element = new TagTemplateElement(objectId(dto, 'kez/TagTemplateElement'), dto.label);
    element.parent = reference(dto.parent, 'kez/TagTemplateElement');
    element.tagtemplate = reference(dto.tagtemplate, 'kez/TagTemplate');
    return element.withDatabag(databag ?? dto);
  }
}
