import { BINARYFILE_PREFIX } from '../../../../_model/file-reference';
import type { KEZImage } from '../../../../_model/kez-image';
import type { FormFiles } from '../../../../_services/dyn-forms/form-files';
import { ImageSource, readImageSources } from '../../../../_services/image/image-source';
import type { ImageService } from '../../../../_services/image/image.service';
import { isArray, isString } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import { AbstractFormField, NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { Control } from '../../../../_services/form-engine/controls/control';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';

/** A list of photos. */
export class MultiPhotoFormField extends AbstractFormField {
  /** In the order in which they are offered. */
  readonly sources: readonly ImageSource[];
  readonly maxImages: number;
  readonly allowEdit: boolean;

  private readonly photos = new Control<readonly string[]>([], this.generateValidators());
  /** Files of photos that the user has taken out since the form was last stored. */
  private removed: readonly string[] = [];

  constructor(
    element: XmlElement,
    context: FieldContext,
    private readonly imageService: Pick<ImageService, 'getFormValueFromKEZImage'>,
    private readonly formFiles: Pick<FormFiles, 'deleteUnused'>,
  ) {
    super(element, context);
    this.sources = readImageSources(element, [ImageSource.Camera, ImageSource.DocumentScanner]);
    this.maxImages = element.number('maxImages', 5);
    this.allowEdit = element.flag('allowEdit');
  }

  /** The values of the photos, in the order in which they were added. */
  get values(): readonly string[] {
    return this.photos.value;
  }

  /** How many more photos the field takes. */
  get room(): number {
    return Math.max(0, this.maxImages - this.values.length);
  }

  override generateFormControl(): NamedControl[] {
    this.control = this.photos;
    return this.getFormControls();
  }

  addImagesToControl(images: readonly KEZImage[]): void {
    const added = images.map((image) => this.imageService.getFormValueFromKEZImage(image)).filter(isString);
    this.photos.set([...this.values, ...added]);
  }

  deleteImage(index: number): void {
    const value = this.values[index];
    this.photos.set(this.values.filter((_value, position) => position !== index));
    if (value?.startsWith(BINARYFILE_PREFIX))
      this.removed = [...this.removed, value.slice(BINARYFILE_PREFIX.length)];
  }

  override updateValue(values: Values, restored: boolean): void {
    const stored = valueIn(values, this.name);
    if (restored && isArray(stored)) this.photos.set(stored.filter(isString));
  }

  /** Not before: the stored form would name a photo that is gone. */
  override async saved(): Promise<void> {
    for (const path of this.removed)
      if (await this.formFiles.deleteUnused(path))
        this.removed = this.removed.filter((other) => other !== path);
  }
}
