import { AbstractFormField } from '../../../../_services/form-engine/abstract-form-field';

/** Carries a value that nobody sees. */
export class TakeOverTourFormField extends AbstractFormField {}
