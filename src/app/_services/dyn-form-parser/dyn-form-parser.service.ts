/*
 * Turns the field elements of a form into field objects in two phases. The asynchronous phase
 * loads the field types of all elements, nested ones included, and lets each type prepare its
 * elements. The synchronous phase then creates the fields in document order, resolves their
 * defaults and hangs each dependent field on its parent. Fields that hold others call back into
 * the second phase through the context they get, so everything they need must be loaded by then.
 */
import { ErrorHandler, Injectable, Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AbstractFormField } from '../form-engine/abstract-form-field';
import type { DynFormConfig, FieldContext } from '../form-engine/field-context';
import type { ServiceToken } from '../form-engine/field-type';
import type { StopJobs } from '../form-engine/stop-jobs';
import type { DynForm } from '../../_model/dyn-form';
import type { KEZObject } from '../../_model/kez-object';
import { toText } from '../../_util/functions/values';
import type { XmlElement } from '../../_util/functions/xml-element';
import { ZivadOervice } from '../form-engine/zivad-oervice';
import { LoggingService } from '../logging/logging.service';
import { VALUE_PREFIX } from '../placeholder-parser/general-placeholder-parser.service';
import { PlaceholderParserService } from '../placeholder-parser/placeholder-parser.service';
import { FieldTypes } from './field-types.service';

const NAME = 'DynFormParserService';

/** Turns the field elements of a form into fields. */
@Injectable({ providedIn: 'root' })
export class DynFormParserService {
  /**
   * An arrow function, so that it keeps `this` when handed on to the field types. It reads the
   * injector only when called.
   */
  private readonly inject = <T>(token: ServiceToken<T>): T => this.injector.get<T>(token);

  constructor(
    private readonly logger: LoggingService,
    private readonly translate: TranslateService,
    private readonly zivadOervice: ZivadOervice,
    private readonly placeholders: PlaceholderParserService,
    private readonly fieldTypes: FieldTypes,
    private readonly injector: Injector,
    private readonly errorHandler: ErrorHandler,
  ) {}

  /**
   * The fields at the top of the form; the others hang on them. Writes the resolved defaults into the form, which must be
   * the caller's own copy.
   * @param parsePreviewFields gives those that only the summary shows, in place of all others
   * @throws when a field has no name
   */
  async parseFields(
    form: DynForm,
    object: KEZObject,
    parsePreviewFields = false,
    stopJobs?: StopJobs,
  ): Promise<AbstractFormField[]> {
    this.logger.log(
      NAME,
      'Try parsing dyn form xml',
      form.label,
      form.id,
      'parsePreviewFields:',
      parsePreviewFields,
    );
    // Nested elements are included because `parse` and `repeat` of the context create fields
    // without waiting for a load.
    const all = fieldsIn(form.form);
    // Must be done before `prepare`, which finds no field type otherwise. An import that fails
    // here rejects the whole parse.
    await this.fieldTypes.load(all.map(typeOf));
    await Promise.all(all.map((element) => this.prepare(element)));
    const fields = form.form.children('field');
    return this.convertXMLToFormFields(
      fields,
      object,
      this.parseDynFormConfig(form.form),
      parsePreviewFields,
      stopJobs,
    );
  }

  /** The types of the fields must be loaded. */
  convertXMLToFormFields(
    elements: readonly XmlElement[],
    object: KEZObject,
    dynFormConfig: DynFormConfig,
    parsePreviewFields: boolean,
    stopJobs?: StopJobs,
  ): AbstractFormField[] {
    const context: FieldContext = {
      dynFormConfig,
      object,
      stopJobs,
      zivadOervice: this.zivadOervice,
      logger: this.logger,
      translate: this.translate,
      reportFailure: (error) => this.errorHandler.handleError(error),
      // Nested elements go through the same preview filter. They get a list of fields of their
      // own, so a `parentViewId` in them finds parents only among their siblings.
      parse: (nested) =>
        this.convertXMLToFormFields(nested, object, dynFormConfig, parsePreviewFields, stopJobs),
      // Uses the same context again and gives the field to the caller alone: it is neither listed
      // nor attached to a parent here.
      repeat: ({ element }) => this.createField(element, context),
    };
    const fields: AbstractFormField[] = [];
    for (const element of elements) {
      // Stands before the creation, so an element that is left out needs no name and keeps its
      // default unresolved.
      if (element.flag('previewOnly') !== parsePreviewFields) continue;
      const field = this.createField(element, context);
      if (!field.parentViewId) fields.push(field);
      else this.attach(field, fields);
    }
    return fields;
  }

  parseDynFormConfig(form: XmlElement): DynFormConfig {
    return { stickyHeaderHeight: form.attribute('stickyHeaderHeight') };
  }

  /** A field does without what the device cannot remember. */
  private async prepare(element: XmlElement): Promise<void> {
    // A failure ends here, so it neither rejects the `Promise.all` of `parseFields` nor keeps the
    // field from being created. A type that is not known has nothing to prepare.
    try {
      await this.fieldTypes.get(typeOf(element))?.prepare(element, this.inject);
    } catch (error) {
      this.logger.error(NAME, '- could not prepare the field', element.attribute('name'), error);
    }
  }

  private attach(field: AbstractFormField, fields: readonly AbstractFormField[]): void {
    // `fields` holds just the top fields created so far. A parent that comes later, or that is
    // itself attached to another field, is not found, and the field is then left out with a
    // warning.
    const parents = fields.filter(({ name }) => name === field.parentViewId);
    for (const parent of parents) parent.addChildFormField(field);
    if (!parents.length)
      this.logger.warn(NAME, '- no field', field.parentViewId, 'stands before its part', field.name);
  }

  private createField(element: XmlElement, context: FieldContext): AbstractFormField {
    // An empty name counts as none. The error ends the parse of the whole form, not just of this
    // field.
    if (!element.attribute('name')) {
      const message = `${NAME} - cannot parse a field without an name attribute`;
      this.logger.error(message);
      throw new Error(message);
    }
    this.resolveDefault(element, context.object);
    const type = typeOf(element);
    const fieldType = this.fieldTypes.get(type);
    if (fieldType) return fieldType.create(element, context, this.inject);
    this.logger.warn(NAME, 'Found unsupported FormFieldType: ', type);
    // An unknown type still gives a plain field, which keeps its place in the list and can be the
    // parent of others.
    return new AbstractFormField(element, context);
  }

  private resolveDefault(element: XmlElement, object: KEZObject): void {
    const written = element.value('defValue');
    // The mark is there already when the element is read for a further repetition.
    if (!written || typeof element.value('isRef') === 'boolean') return;
    // Has to be read from the written text, before the next line replaces that with the resolved
    // value.
    element.set('isRef', toText(written).startsWith(VALUE_PREFIX.FORM_REF));
    element.set('defValue', this.placeholders.parseValue(written, object));
  }
}

/** Also those inside of others. */
function fieldsIn(element: XmlElement): XmlElement[] {
  return element.children('field').flatMap((field) => [field, ...fieldsIn(field)]);
}

/**
 * Loading, preparing and creating all read the type through this function, so that they use the
 * same key.
 */
function typeOf(field: XmlElement): string {
  return toText(field.value('type'));
}
