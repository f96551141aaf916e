/*
 * Reads the `param` children of the given element, takes for each the form field it names and
 * hands the values found to the update service, with the submission's object and `within`. That
 * call is awaited, so its failure rejects `postProcess`. The processor adds no values of its own:
 * the returned list is empty either way.
 */
import { Injectable } from '@angular/core';
import type { XmlElement } from '../../_util/functions/xml-element';
import { LoggingService } from '../logging/logging.service';
import type { RemoteActionDataValue } from '../../_model/remote-action-data-value';
import { UpdateModelObjectService } from '../update-model-object/update-model-object.service';
import { PostProcessor, Submission } from './post-processor';

/** Writes values of the form into the object that it is about. */
@Injectable({ providedIn: 'root' })
export class UpdateModelObjectPostProcessor implements PostProcessor {
  readonly name = 'updatemodelobject';

  constructor(
    private readonly logger: LoggingService,
    private readonly updateModelObjectService: UpdateModelObjectService,
  ) {}

  async postProcess(submission: Submission, element?: XmlElement): Promise<RemoteActionDataValue[]> {
    const parameters = element?.children('param') ?? [];
    if (!parameters.length) return [];
    const values = this.resolveParametersForModelObject(submission.formData, parameters);
    await this.updateModelObjectService.updateModelObject(submission.object, values, submission.within);
    return [];
  }

  private resolveParametersForModelObject(
    formData: Submission['formData'],
    parameters: readonly XmlElement[],
  ): Map<string, unknown> {
    const values = new Map<string, unknown>();
    for (const parameter of parameters) {
      const name = parameter.attribute('name');
      const field = parameter.attribute('associatedfield') ?? '';
      // `Object.hasOwn` keeps a field name such as `constructor` from reaching an inherited member
      // of the form data.
      const value = Object.hasOwn(formData, field) ? formData[field] : undefined;
      // An empty text, 0 or false counts as no value: the parameter is left out of the map and
      // logged.
      if (name && value) values.set(name, value);
      else this.logger.log('UpdateModelObjectPostProcessor', '- no value for', name, 'from', field);
    }
    return values;
  }
}
