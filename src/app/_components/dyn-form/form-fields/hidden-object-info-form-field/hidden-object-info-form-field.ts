/*
 * Writes a JSON list of the jobs of the current tour stop into a form control. The constructor
 * reads from the XML element which values to take from each job, and generateFormControl builds
 * the list and stores it as text. Later values are ignored, so they don't replace that text.
 */
import type { ClientStateService } from '../../../../_services/client-state/client-state.service';
import type { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import { isDefinedAndNotNull } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import { AbstractFormField, NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { Control } from '../../../../_services/form-engine/controls/control';
import type { FieldContext } from '../../../../_services/form-engine/field-context';

const NAME = 'HiddenObjectInfoFormFormField';

/** Tells the back end of which jobs the form is, as they are when it opens. */
export class HiddenObjectInfoFormFormField extends AbstractFormField {
  private readonly fieldNames: readonly string[];
  private readonly dataSource: string | undefined;

  constructor(
    element: XmlElement,
    context: FieldContext,
    private readonly clientStateService: ClientStateService,
    private readonly servicejobsService: ServicejobsService,
  ) {
    super(element, context);
    // The names are split at commas and not trimmed, so a space after a comma becomes part of the
    // next name.
    this.fieldNames = (element.attribute('fieldNames') ?? 'id,label').split(',');
    this.dataSource = element.attribute('dataSource');
  }

  override generateFormControl(): NamedControl[] {
    const info = JSON.stringify(this.describeJobs());
    this.context.logger.log(NAME, this.name, info);
    this.control = new Control<unknown>(info, this.generateValidators());
    return this.getFormControls();
  }

  /** What is stored may be of other jobs. */
  override updateValue(): void {
    return;
  }

  private describeJobs(): object[] {
    const stop = this.clientStateService.theState.value?.tourStopId;
    // With another data source or without a stop the control holds "[]".
    if (this.dataSource !== 'localaffectedjobkezidlist' || !stop) return [];
    const jobs = this.context.stopJobs?.all ?? this.servicejobsService.getServiceJobsForTourStopId(stop);
    // Values that are null or undefined are dropped before the object is built: a job with id 5,
    // no label and only a branch 7 becomes {"id":5,"branchid":7}. On equal names the later entry
    // wins, so a branch id that is set replaces one from fieldNames.
    return jobs.map((job) =>
      Object.fromEntries(
        [
          ...this.fieldNames.map((name) => [name, job.getValueFromDatabag(name)] as const),
          ['branchid', job.branch?.getKezId()] as const,
          ['recipientbranchid', job.recipientbranch?.getKezId()] as const,
          ['customerbranchid', job.customerbranch?.getKezId()] as const,
        ].filter(([, value]) => isDefinedAndNotNull(value)),
      ),
    );
  }
}
