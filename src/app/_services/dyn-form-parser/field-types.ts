/*
 * Maps the type that a field element names to a function that imports the code for it. The values
 * are functions and not promises, so evaluating this map imports no field type; that starts when
 * `FieldTypes` calls the function for a name it has not stored yet. It then keeps the `fieldType`
 * export under that name. Names are compared exactly, including case and hyphens. For a name
 * without an entry nothing is loaded, and the parser falls back to a plain `AbstractFormField`
 * with a warning.
 */
import type { FieldType } from '../form-engine/field-type';

/**
 * Shared by four names: hidden, text, numeric and decimal. The module is evaluated once, so all
 * four get the very same `fieldType` object. The name is not passed to its `create` separately;
 * whatever differs between the four has to be read from the element. Keep the path a literal
 * string, here and in the map: the bundler finds the module by it and can split it off into a
 * chunk of its own.
 */
const text = () => import('../../_components/dyn-form/form-fields/text-form-field/field-type');
/**
 * Serves seven names, with "date-time" and "time-date" as separate keys. A form with the types
 * date, time and date shows how they are loaded: `FieldTypes.load` reduces them to two names,
 * calls this function once for each, and stores two entries that hold the same object. A later
 * form with a year calls it again, which gives the module that is already there and adds a third
 * entry.
 */
const dateTime = () => import('../../_components/dyn-form/form-fields/date-time-form-field/field-type');
/**
 * Has a module of its own beside the editable one, for readonlydate and readonlytime; the other
 * date names have no read-only entry here. As with each entry, the type of the map demands a
 * `fieldType` export, so a module without it does not compile. If the import fails, `FieldTypes`
 * stores nothing under the name, and the next form that needs it calls this function again.
 */
const readOnlyDateTime = () =>
  import('../../_components/dyn-form/form-fields/date-time-form-field/read-only-field-type');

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
  ['date', dateTime],
  ['time', dateTime],
  ['month', dateTime],
  ['month-year', dateTime],
  ['date-time', dateTime],
  ['time-date', dateTime],
  ['year', dateTime],
  ['readonlydate', readOnlyDateTime],
  ['readonlytime', readOnlyDateTime],
  [
    'referencetime',
    () => import('../../_components/dyn-form/form-fields/reference-timestamp-form-field/field-type'),
  ],
  ['separator', () => import('../../_components/dyn-form/form-fields/separator-form-field/field-type')],
  ['paragraph', () => import('../../_components/dyn-form/form-fields/paragraph-form-field/field-type')],
  ['list', () => import('../../_components/dyn-form/form-fields/list-form-field/field-type')],
  [
    'hiddenobjinfo',
    () => import('../../_components/dyn-form/form-fields/hidden-object-info-form-field/field-type'),
  ],
  [
    'takeovertour',
    () => import('../../_components/dyn-form/form-fields/take-over-tour-form-field/field-type'),
  ],
  ['select', () => import('../../_components/dyn-form/form-fields/select-form-field/field-type')],
  ['checkbox', () => import('../../_components/dyn-form/form-fields/checkbox-form-field/field-type')],
  ['approve', () => import('../../_components/dyn-form/form-fields/approve-form-field/field-type')],
  ['radio', () => import('../../_components/dyn-form/form-fields/radio-form-field/field-type')],
  [
    'dynamicelements',
    () => import('../../_components/dyn-form/form-fields/dynamic-elements-form-field/field-type'),
  ],
  [
    'dynamicelements2',
    () => import('../../_components/dyn-form/form-fields/dynamic-elements-form-field/second-field-type'),
  ],
  ['workdone', () => import('../../_components/dyn-form/form-fields/workdone-form-field/field-type')],
  [
    'loadcargoitem',
    () => import('../../_components/dyn-form/form-fields/load-cargo-items-form-field/field-type'),
  ],
  [
    'assigncargoitem',
    () => import('../../_components/dyn-form/form-fields/assign-cargo-items-form-field/field-type'),
  ],
  [
    'unloadcargoitem',
    () => import('../../_components/dyn-form/form-fields/unload-cargo-items-form-field/field-type'),
  ],
  [
    'stockchecklist',
    () => import('../../_components/dyn-form/form-fields/stock-checklist-form-field/field-type'),
  ],
  [
    'stockunloadlist',
    () => import('../../_components/dyn-form/form-fields/stock-unload-checklist-form-field/field-type'),
  ],
  [
    'drivingsales',
    () => import('../../_components/dyn-form/form-fields/driving-sales-form-field/field-type'),
  ],
  ['cargoitem', () => import('../../_components/dyn-form/form-fields/cargo-items-form-field/field-type')],
  [
    'jobgroupcargoitem',
    () => import('../../_components/dyn-form/form-fields/job-group-cargo-items-form-field/field-type'),
  ],
  [
    'timeaccountings',
    () => import('../../_components/dyn-form/form-fields/time-accountings-form-field/field-type'),
  ],
  [
    'wtdtimeacclist',
    () => import('../../_components/dyn-form/form-fields/wtd-time-acc-list-form-field/field-type'),
  ],
  ['timematrix', () => import('../../_components/dyn-form/form-fields/time-matrix-form-field/field-type')],
  ['workweek', () => import('../../_components/dyn-form/form-fields/workweek-form-field/field-type')],
  ['drivelog', () => import('../../_components/dyn-form/form-fields/drive-log-form-field/field-type')],
  [
    'manualtimeaccountings',
    () => import('../../_components/dyn-form/form-fields/manual-time-accountings-form-field/field-type'),
  ],
  [
    'manualabsences',
    () => import('../../_components/dyn-form/form-fields/manual-absences-form-field/field-type'),
  ],
  [
    'orderitemschecklist',
    () => import('../../_components/dyn-form/form-fields/order-items-form-field/field-type'),
  ],
  [
    'alternativeorderitems',
    () => import('../../_components/dyn-form/form-fields/alternative-order-items-form-field/field-type'),
  ],
  [
    'manualweeklytimeaccountings',
    () =>
      import('../../_components/dyn-form/form-fields/manual-weekly-time-accountings-form-field/field-type'),
  ],
  [
    'weeklymaterials',
    () => import('../../_components/dyn-form/form-fields/weekly-material-form-field/field-type'),
  ],
  ['movetotour', () => import('../../_components/dyn-form/form-fields/move-to-tour-form-field/field-type')],
  [
    'maildistribute',
    () => import('../../_components/dyn-form/form-fields/mail-distribute-form-field/field-type'),
  ],
  ['aviso', () => import('../../_components/dyn-form/form-fields/aviso-form-field/field-type')],
  ['material', () => import('../../_components/dyn-form/form-fields/material-form-field/field-type')],
  [
    'addorderitem',
    () => import('../../_components/dyn-form/form-fields/add-order-item-form-field/field-type'),
  ],
  [
    'unannouncedreturnorderitems',
    () =>
      import('../../_components/dyn-form/form-fields/unanounced-return-order-items-form-field/field-type'),
  ],
  [
    'billofquantities',
    () => import('../../_components/dyn-form/form-fields/bill-of-quantities-form-field/field-type'),
  ],
  ['processstep', () => import('../../_components/dyn-form/form-fields/processstep-form-field/field-type')],
  ['payment', () => import('../../_components/dyn-form/form-fields/payment-items-form-field/field-type')],
  [
    'sum',
    () => import('../../_components/dyn-form/form-fields/payment-items-form-field/sum-form-field/field-type'),
  ],
  ['table', () => import('../../_components/dyn-form/form-fields/table-form-field/field-type')],
  ['signature', () => import('../../_components/dyn-form/form-fields/signature-form-field/field-type')],
  ['photo', () => import('../../_components/dyn-form/form-fields/photo-form-field/field-type')],
  ['multiphoto', () => import('../../_components/dyn-form/form-fields/multi-photo-form-field/field-type')],
  ['label', () => import('../../_components/dyn-form/form-fields/label-form-field/field-type')],
]);
