import { AbstractFormField } from '../../abstract-form-field';

/** Carries a value that nobody sees. */
export class TakeOverTourFormField extends AbstractFormField {}
