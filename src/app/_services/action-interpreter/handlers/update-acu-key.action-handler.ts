/*
 * Checks the parameters of the action, converts them and hands them to the forms service to store
 * with the form's data.
 */
import { Injectable } from '@angular/core';
import { isValueSet, toText } from '../../../_util/functions/values';
import { DynFormsService } from '../../dyn-forms/dyn-forms.service';
import { LoggingService } from '../../logging/logging.service';
import { ActionHandler, ActionParams } from '../action-handler';

/** Keeps the keys with which the back end lets a submitted form be changed. */
@Injectable({ providedIn: 'root' })
export class UpdateACUKeyActionHandler implements ActionHandler {
  constructor(
    private readonly dynForms: DynFormsService,
    private readonly logger: LoggingService,
  ) {}

  async executeAction(params: ActionParams): Promise<void> {
    // The fallback to an empty object sends an action without parameters to the error branch
    // instead of failing here.
    const { formDataId, acukey, acid } = params ?? {};
    // It is all or nothing: if one of the three is missing, the form stays untouched and the
    // parameters are logged. The two ids become numbers, the key text.
    if (isValueSet(formDataId) && isValueSet(acukey) && isValueSet(acid))
      await this.dynForms.updateDynFormDataAcuKey(Number(formDataId), toText(acukey), Number(acid));
    else this.logger.error('UpdateACUKeyActionHandler', '- the answer to a form lacks its keys', params);
  }
}
