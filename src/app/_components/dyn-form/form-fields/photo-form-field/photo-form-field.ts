import { ImageSource, readImageSources } from '../../../../_services/image/image-source';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import { AbstractFormField } from '../../../../_services/form-engine/abstract-form-field';
import type { FieldContext } from '../../../../_services/form-engine/field-context';

/** One photo, as a reference to its file. */
export class PhotoFormField extends AbstractFormField {
  /** In the order in which they are offered. */
  readonly sources: readonly ImageSource[];
  readonly allowEdit: boolean;

  constructor(element: XmlElement, context: FieldContext) {
    super(element, context);
    this.sources = readImageSources(element, Object.values(ImageSource));
    this.allowEdit = element.flag('allowEdit');
  }
}
