/*
 * Shows the reported process steps as catalogue rows and offers the known steps as suggestions. A
 * picked suggestion goes to the inherited addPicked, which belongs to the same base class as the
 * rules and the open state.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ProcessStepsService } from '../../../../_services/process-steps/process-steps.service';
import { suggestionsOf } from '../../rows/suggestions-of';
import { CatalogueRowsComponent, injectBin } from '../catalogue/catalogue-rows.component';
import { ReportedRowsView } from '../catalogue/reported-rows-view';
import type { ProcessStepFormField } from './processstep-form-field';

const TEXTS = 'COMPONENT.PROCESSSTEP-FORM-FIELD';

/**
 * A preview without rows shows nothing at all, not even headings. With rows, the field decides
 * whether the preview has headings.
 */
@Component({
  selector: 'app-processstep-form-field',
  template: `
    @if (!isPreview() || formField().rows.length) {
      <app-catalogue-rows
        [field]="formField()"
        [rules]="rules()"
        [texts]="texts"
        [hasHeadings]="!isPreview() || formField().showPreviewHeader"
        [isOpen]="isOpen()"
        [data]="data"
        (picked)="addPicked($event)"
      />
    }
  `,
  imports: [CatalogueRowsComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProcessStepFormFieldComponent extends ReportedRowsView<ProcessStepFormField> {
  protected readonly texts = TEXTS;
  protected readonly noEmployee = `${TEXTS}.SELECT-OPTION.NONE`;
  protected readonly bin = injectBin(this.formField, TEXTS, 'processstep');
  private readonly steps = inject(ProcessStepsService);
  /**
   * A function, so the suggestions are worked out from the steps loaded at the time of the call.
   */
  protected readonly data = () => suggestionsOf(this.steps.processSteps$.value, this.formField());
}
