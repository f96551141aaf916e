/*
 * Registers the mail field with its model and view. The services follow the order of the
 * constructor of MailDistributeFormField, jobs before branches, after element and context.
 */
import { BranchesService } from '../../../../_services/branches/branches.service';
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import { MailDistributeFormField } from './mail-distribute-form-field';
import { MailDistributeFormFieldComponent } from './mail-distribute-form-field.component';

export const fieldType = defineFieldType({
  model: MailDistributeFormField,
  services: [ServicejobsService, BranchesService],
  view: MailDistributeFormFieldComponent,
});
