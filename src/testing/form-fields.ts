import { EnvironmentProviders, inputBinding, Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ModalController } from '@ionic/angular/modal-controller';
import type { AbstractFormField } from '../app/_services/form-engine/abstract-form-field';
import { AbstractFormFieldComponent } from '../app/_components/dyn-form/abstract-form-field.component';
import type { ControlGroup } from '../app/_services/form-engine/controls/control-group';
import type { Values } from '../app/_services/form-engine/controls/control-node';
import { DynFormState } from '../app/_services/form-engine/dyn-form-state';
import { generateFormGroup, restoreFormData, startEditing } from '../app/_services/form-engine/form-group';
import { DynForm } from '../app/_model/dyn-form';
import { KEZObject } from '../app/_model/kez-object';
import { DynFormParserService } from '../app/_services/dyn-form-parser/dyn-form-parser.service';
import { LoggingService } from '../app/_services/logging/logging.service';
import { PlaceholderParserService } from '../app/_services/placeholder-parser/placeholder-parser.service';
import { TagStatesService } from '../app/_services/tag-states/tag-states.service';
import { SilentLogger } from './silent-logger';
import { provideTestTexts } from './texts';

interface Options {
  /** What an earlier visit left in the form. */
  stored?: Values;
  object?: KEZObject;
  /** The services that the field takes. */
  providers?: (Provider | EnvironmentProviders)[];
  /** The values of placeholders, such as "#curDate". */
  placeholders?: Values;
}

type ViewInputs = Partial<
  Record<
    'isPreview' | 'showValidationErrors' | 'isFormFinished' | 'targetRef' | 'pagingType' | 'pagingVar',
    unknown
  >
>;

/** A form as the engine builds it, without the screen and the storage around it. */
export class TestForm {
  readonly state = new DynFormState();

  private constructor(
    readonly fields: readonly AbstractFormField[],
    readonly group: ControlGroup,
    readonly logger: SilentLogger,
  ) {}

  /** @param xml the field elements, or a whole `form` */
  static async open(
    xml: string,
    { stored, object, providers = [], placeholders = {} }: Options = {},
  ): Promise<TestForm> {
    const logger = new SilentLogger();
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [
        provideTestTexts(),
        { provide: LoggingService, useValue: logger },
        { provide: TagStatesService, useValue: { allTagsSet: () => false } },
        {
          provide: PlaceholderParserService,
          useValue: { parseValue: (value: string) => (value in placeholders ? placeholders[value] : value) },
        },
        { provide: ModalController, useValue: {} },
        ...providers,
      ],
    });
    const formdata = xml.trimStart().startsWith('<form') ? xml : `<form>${xml}</form>`;
    const fields = await TestBed.inject(DynFormParserService).parseFields(
      DynForm.fromDto({ id: 1, label: 'Test', formdata }),
      object ?? new KEZObject(500, undefined, 'Job', 'kez/ServiceJob'),
    );
    const group = generateFormGroup(fields);
    restoreFormData(fields, stored);
    for (const field of fields) field.formSetupFinished();
    return new TestForm(fields, group, logger);
  }

  /** @throws when the form has no such field, or it is of another class */
  field<T extends AbstractFormField>(name: string, type: abstract new (...parameters: never[]) => T): T {
    const field = this.fields.find((candidate) => candidate.name === name);
    if (!(field instanceof type)) throw new Error(`The form has no field "${name}" of this type`);
    return field;
  }

  /** What the screen does that lets the user fill in the form. */
  startEditing(): void {
    startEditing(this.fields);
  }

  /** What would be stored and sent. */
  get values(): Values {
    return this.group.raw();
  }

  /** Shows a field the way that forms do. The element is in the page. */
  async show(name: string, inputs: ViewInputs = {}) {
    const field = this.fields.find((candidate) => candidate.name === name);
    const all = { formField: field, formGroup: this.group, dynFormState: this.state, ...inputs };
    const fixture = TestBed.createComponent(AbstractFormFieldComponent, {
      bindings: Object.entries(all).map(([input, value]) => inputBinding(input, () => value)),
    });
    const element = fixture.nativeElement as HTMLElement;
    document.body.append(element);
    await fixture.whenStable();
    return { element, fixture, settled: () => fixture.whenStable() };
  }
}
