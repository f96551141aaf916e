import type { AppParameterService } from '../../../../_services/app-parameter/app-parameter.service';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import { ChoiceFormField, readOptions } from '../../../../_services/form-engine/choice-form-field';
import type { FieldContext } from '../../../../_services/form-engine/field-context';

export const RADIOFORMFIELD_LABEL_SUFFIX = '_label';

/** One of a few options, all in sight. */
export class RadioFormField extends ChoiceFormField {
  readonly options;
  /** "vertical" or "horizontal", which may show icons. */
  readonly orientation: string;
  /** Tapping the chosen option again clears the choice. */
  readonly allowEmptySelection: boolean;

  constructor(element: XmlElement, context: FieldContext, appParameterService: AppParameterService) {
    super(element, context, RADIOFORMFIELD_LABEL_SUFFIX);
    this.options = readOptions(element);
    this.orientation = element.attribute('orientation') ?? 'vertical';
    this.allowEmptySelection = element.flag(
      'allowEmptySelection',
      appParameterService.appParameters$.value?.getBooleanParameter(
        'kezmc.dynform.formfields.radio.default-allow-empty-selection',
      ),
    );
  }
}
