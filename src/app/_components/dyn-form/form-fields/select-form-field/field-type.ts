/*
 * Ties the select model to its view and names the services that supply its option lists.
 */
import { BranchesService } from '../../../../_services/branches/branches.service';
import { CarsService } from '../../../../_services/cars/cars.service';
import { EmployeeService } from '../../../../_services/employee/employee.service';
import { ReasonsService } from '../../../../_services/reasons/reasons.service';
import { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import { WorktypesService } from '../../../../_services/worktypes/worktypes.service';
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { SelectFormField } from './select-form-field';
import { SelectFormFieldComponent } from './select-form-field.component';

/**
 * The services stand in the order in which the constructor of SelectFormField takes them after the
 * element and the context; keep both in step when one is added.
 */
export const fieldType = defineFieldType({
  model: SelectFormField,
  services: [
    WorktypesService,
    ReasonsService,
    EmployeeService,
    BranchesService,
    ServicejobsService,
    CarsService,
  ],
  view: SelectFormFieldComponent,
});
