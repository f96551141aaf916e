/*
 * Decides where the options of a select field come from. With an optionListSource they are taken
 * from the lists of the device, through the table of sources and an optional filter; otherwise the
 * definition's own options are read. Either way the list is built once, in the constructor.
 */
import type { BranchesService } from '../../../../_services/branches/branches.service';
import type { CarsService } from '../../../../_services/cars/cars.service';
import type { EmployeeService } from '../../../../_services/employee/employee.service';
import type { ReasonsService } from '../../../../_services/reasons/reasons.service';
import type { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import type { WorktypesService } from '../../../../_services/worktypes/worktypes.service';
import { isUndefinedOrNull, toText } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import { FieldOption, readOptions } from '../../../../_services/form-engine/choice-form-field';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { DialogChoiceFormField } from './dialog-choice-form-field';
import { OPTION_SOURCES, OptionServices } from './option-sources';

/**
 * Ends the name under which the label is stored: field a has its label in a_selecteddisplayname,
 * so a change would part stored values from their labels.
 */
export const SELECTFORMFIELD_DISPLAYLABEL_SUFFIX = '_selecteddisplayname';

/** One or several options of a list: of the definition's own, or of one on the device as it is when the form opens. */
export class SelectFormField extends DialogChoiceFormField {
  readonly options: readonly FieldOption[];

  constructor(
    element: XmlElement,
    context: FieldContext,
    worktypes: WorktypesService,
    reasons: ReasonsService,
    employees: EmployeeService,
    branches: BranchesService,
    servicejobs: ServicejobsService,
    cars: CarsService,
  ) {
    // Has to come before the options, since loadOptionsBySource reads the element that the base
    // class keeps.
    super(element, context, SELECTFORMFIELD_DISPLAYLABEL_SUFFIX);
    const source = element.attribute('optionListSource');
    const { translate } = context;
    this.options = source
      ? this.loadOptionsBySource(source, {
          worktypes,
          reasons,
          employees,
          branches,
          servicejobs,
          cars,
          translate,
        })
      : readOptions(element);
  }

  private loadOptionsBySource(source: string, services: OptionServices): FieldOption[] {
    // An empty filter is one, too.
    const filter = this.element.value('optionListFilter');
    // A source that the table doesn't know gives no options at all; the definition's own don't
    // step in. Entries are split at commas without trimming, so 'B, A' gives 'B' and ' A'.
    return (
      OPTION_SOURCES.get(source)?.(
        services,
        isUndefinedOrNull(filter) ? undefined : toText(filter).split(','),
      ) ?? []
    );
  }
}
