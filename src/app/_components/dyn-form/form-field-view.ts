import { computed, Directive, input, output } from '@angular/core';
import { AbstractFormField } from '../../_services/form-engine/abstract-form-field';
import { Control } from '../../_services/form-engine/controls/control';
import type { ControlGroup } from '../../_services/form-engine/controls/control-group';
import type { DynFormState } from '../../_services/form-engine/dyn-form-state';

/** The part of the page or modal that scrolls. */
export interface ScrollArea {
  scrollToPoint(x: number | undefined, y: number | undefined, duration?: number): Promise<void>;
}

/** What every field's view is given. */
@Directive()
export abstract class FormFieldInputs<F extends AbstractFormField = AbstractFormField> {
  readonly formField = input.required<F>();
  /** Holds the field's controls: the whole form, or one repetition of a repeating group. */
  readonly formGroup = input.required<ControlGroup>();
  /** Since the user tried to submit a form that lacks something. */
  readonly showValidationErrors = input(false);
  readonly isFormFinished = input(false);
  /** A read-out, without anything to enter. */
  readonly isPreview = input(false);
  /** "week" or "month" for a form that turns its pages. */
  readonly pagingType = input<string>();
  /** First and last moment of the period shown, joined by "-". */
  readonly pagingVar = input<string>();
  /** Such as "kez/ServiceJob". */
  readonly targetRef = input<string>();
  /** Each repetition of a repeating group has its own. */
  readonly dynFormState = input.required<DynFormState>();
  readonly content = input<ScrollArea>();

  /** The form counts for another day. */
  readonly referenceTimeChanged = output<number>();
}

/** Base of the views, each of which gives its model as `F`; and what most of them show. */
@Directive()
export abstract class FormFieldView<
  F extends AbstractFormField = AbstractFormField,
> extends FormFieldInputs<F> {
  protected readonly control = computed((): Control | undefined => {
    const control = this.formGroup().get(this.formField().name);
    return control instanceof Control ? control : undefined;
  });
  protected readonly label = computed(() => this.formField().label);
  protected readonly isReadOnly = computed(
    () => this.isFormFinished() || this.formField().shouldBeReadOnly(this.formGroup()),
  );
  /** Scans, taps, choices and deletions in rows ask it, also where the definition has no say about `isReadOnly`. */
  readonly isOpen = computed(() => !this.isFormFinished() && !this.isPreview() && !this.formField().isRef);
  protected readonly isInvalid = computed(
    () => this.showValidationErrors() && this.control()?.valid() === false,
  );
  protected readonly lacksAnswer = computed(
    () => this.isInvalid() && this.formField().required && this.control()?.errors()?.required === true,
  );
}

/** What parts that several views share ask of the view around them, which passes itself as `view`. */
export interface ViewOf<F> extends Pick<FormFieldView, 'isOpen' | 'showValidationErrors'> {
  formField(): F;
}
