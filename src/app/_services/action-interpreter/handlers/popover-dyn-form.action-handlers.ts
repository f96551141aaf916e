/*
 * Shows a popover with the instances of a form, anchored to the event that came with the action.
 * The menu entry's normal click action arrives as JSON and names the form; if it names none, or
 * the form is unknown or unsuitable, an error alert is shown instead. The base handler contains
 * the whole sequence, and the subclass for job sections replaces just two steps of it: the test of
 * the form and the component to show.
 */
import { Injectable, Type } from '@angular/core';
import { PopoverController } from '@ionic/angular/popover-controller';
import { TranslateService } from '@ngx-translate/core';
import type { DynForm } from '../../../_model/dyn-form';
import { isDict, toText } from '../../../_util/functions/values';
import { DynFormsService } from '../../dyn-forms/dyn-forms.service';
import { ErrorService } from '../../error-handler/error.service';
import { LoggingService } from '../../logging/logging.service';
import { loadedText } from '../../texts/texts';
import { ActionHandler, ActionParams } from '../action-handler';

/** A long press on a menu entry that opens a form: the user picks the instance. */
@Injectable({ providedIn: 'root' })
export class PopoverMultiInstanceDynFormActionHandler implements ActionHandler {
  constructor(
    private readonly logger: LoggingService,
    private readonly dynForms: DynFormsService,
    private readonly errorService: ErrorService,
    private readonly translate: TranslateService,
    private readonly popovers: PopoverController,
  ) {}

  async executeAction(params: ActionParams): Promise<void> {
    const { defaultClickAction, event, timestampFormat } = params ?? {};
    // A missing or empty value is passed through unparsed and refused by the next line. Text that
    // is not valid JSON throws here, outside the try block, so the caller gets that error.
    const defaultAction: unknown = defaultClickAction && JSON.parse(toText(defaultClickAction));
    if (!isDict(defaultAction) || defaultAction['type'] !== 'form') return this.refuse('MISSING-ID');
    const id = { kezId: Number(defaultAction['target']), objRef: 'kez/DynForm' };
    const dynForm = this.dynForms.getDynFormById(id);
    if (!dynForm || !this.isSupported(dynForm)) return this.refuse('NOT-MULTIINSTANCE');
    try {
      // The time format is left out when it is not given, so that the component is not handed an
      // undefined value for it. Creating and presenting are both awaited inside the try block, as
      // is the loading of the component.
      const popover = await this.popovers.create({
        component: await this.component(),
        componentProps: { dynForm, defaultAction, ...(timestampFormat ? { timestampFormat } : {}) },
        event: event as Event | undefined,
        translucent: true,
      });
      await popover.present();
    } catch (error) {
      // A popover that cannot be shown is logged and nothing more: the user sees no alert, and the
      // action ends normally.
      this.logger.error('PopoverDynFormActionHandler', '- cannot show the instances', error);
    }
  }

  /**
   * Asked only for a form that was found. Subclasses override it to accept other forms.
   */
  protected isSupported({ form }: DynForm): boolean {
    return form.flag('multiinstance');
  }

  /**
   * The import runs when a popover is about to be created, so the component's code is not needed
   * before the first use.
   */
  protected async component(): Promise<Type<unknown>> {
    const module =
      await import('../../../_components/popover-dyn-form-instances/popover-multi-instance-dyn-form.component');
    return module.PopoverMultiInstanceDynFormComponent;
  }

  private async refuse(reason: string): Promise<void> {
    // The reason is a part of the text key, so a new reason needs a text of its own: 'MISSING-ID'
    // gives ACTION-HANDLER.POPOVER-MULTIINSTANCE-DYNFORM.MISSING-ID.MESSAGE.
    const key = `ACTION-HANDLER.POPOVER-MULTIINSTANCE-DYNFORM.${reason}.MESSAGE`;
    await this.errorService.showErrorAlert(await loadedText(this.translate, key));
  }
}

/** The same for a form that each section of a job has its own instance of. */
@Injectable({ providedIn: 'root' })
export class PopoverJobSectionInstanceDynFormActionHandler extends PopoverMultiInstanceDynFormActionHandler {
  /**
   * The multi-instance flag is not asked for here, but a form that is not found is still refused
   * by the inherited sequence.
   */
  protected override isSupported(): boolean {
    return true;
  }

  protected override async component(): Promise<Type<unknown>> {
    const module =
      await import('../../../_components/popover-dyn-form-instances/popover-jobsection-instance-dyn-form.component');
    return module.PopoverJobSectionInstanceDynFormComponent;
  }
}
