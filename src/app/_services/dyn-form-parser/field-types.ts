import type { FieldType } from '../../_components/dyn-form/field-type';

const text = () => import('../../_components/dyn-form/form-fields/text-form-field/field-type');

/**
 * The types of form fields by the names that definitions give them. Each is loaded when a form first needs it.
 * A new one is a folder in `form-fields` and its line here.
 */
export const FIELD_TYPES: ReadonlyMap<string, () => Promise<{ fieldType: FieldType }>> = new Map([
  ['hidden', text],
  ['text', text],
  ['numeric', text],
  ['decimal', text],
  [
    'readonlytext',
    () => import('../../_components/dyn-form/form-fields/text-form-field/read-only-field-type'),
  ],
]);
