/*
 * Turns a field's type into the component that draws it and keeps that component in step with the
 * field. Visibility and type feed one computed view; an effect creates the view's component in the
 * placeholder and destroys it when the view changes or the field hides. The inputs are handed on
 * as signals, so new values reach the living component without a rebuild, and its time events are
 * emitted again from here.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  inject,
  inputBinding,
  outputBinding,
  untracked,
  viewChild,
  ViewContainerRef,
} from '@angular/core';
import { FieldTypes } from '../../_services/dyn-form-parser/field-types.service';
import { LoggingService } from '../../_services/logging/logging.service';
import { FormFieldInputs } from './form-field-view';
import { FieldErrorComponent } from './parts/field-error.component';

const NAME = 'AbstractFormFieldComponent';

/** Every input of `FormFieldInputs`. */
const HANDED_ON = [
  'formField',
  'formGroup',
  'showValidationErrors',
  'isFormFinished',
  'isPreview',
  'pagingType',
  'pagingVar',
  'targetRef',
  'dynFormState',
  'content',
] as const satisfies readonly (keyof FormFieldInputs)[];

/** Shows a field through the view of its type, as long as the field is not hidden. */
@Component({
  selector: 'app-abstract-form-field',
  template: `
    <ng-container #place />
    <app-field-error [isShown]="isMissed()" [label]="formField().label ?? formField().name" />
    @if (isUnsupported()) {
      <p class="app-error">Unsuporrted Form Field Type: {{ formField().type }}</p>
    }
  `,
  imports: [FieldErrorComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AbstractFormFieldComponent extends FormFieldInputs {
  private readonly logger = inject(LoggingService);
  private readonly fieldTypes = inject(FieldTypes);
  private readonly place = viewChild.required('place', { read: ViewContainerRef });

  private readonly isHidden = computed(() =>
    this.formField().shouldBeHidden(this.formGroup(), this.isPreview()),
  );
  /**
   * Undefined for a hidden field as well as for a type without a view; `isUnsupported` tells the
   * two apart.
   */
  private readonly view = computed(() =>
    this.isHidden() ? undefined : this.fieldTypes.get(this.formField().type)?.view,
  );
  /** A hidden field keeps its checks: without a word the form could not be sent, and nobody would see why. */
  protected readonly isMissed = computed(
    () =>
      this.showValidationErrors() &&
      this.isHidden() &&
      this.formField()
        .getFormControls()
        .some(([name]) => this.formGroup().get(name)?.valid() === false),
  );
  protected readonly isUnsupported = computed(() => !this.isHidden() && !this.view());

  constructor() {
    super();
    effect((onCleanup) => {
      const view = this.view();
      const place = this.place();
      if (!view) return;
      // Untracked, so that a signal read in `appear` or while the component is created does not
      // run the effect again and rebuild the field in the middle of typing.
      untracked(() => {
        if (!this.isFormFinished() && !this.isPreview()) this.formField().appear();
      });
      const bindings = [
        ...HANDED_ON.map((name) => inputBinding(name, this[name])),
        outputBinding<number>('referenceTimeChanged', (time) => this.eventReferenceTimeChanged(time)),
      ];
      const component = untracked(() => place.createComponent(view, { bindings }));
      // Runs before the effect's next turn and when this component ends, so two views never stand
      // in the placeholder together.
      onCleanup(() => component.destroy());
    });
  }

  private eventReferenceTimeChanged(time: number): void {
    this.logger.log(NAME, 'Received event referemce time changed to', time);
    this.referenceTimeChanged.emit(time);
  }
}
