/*
 * Holds an action back while forms it names are unfinished, and shows an alert with a button to
 * open each of them. isMet takes the list of which all are needed first, and turns to the list of
 * which one is enough when nothing in the first is open. Both lists go through check, which gives
 * them the same shape for showAlert. A user who may go on without the forms runs a reduced copy of
 * the action, which still carries the other list.
 */
import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { DynForm } from '../../../_model/dyn-form';
import { AlertService } from '../../alert/alert.service';
import { DynFormsService } from '../../dyn-forms/dyn-forms.service';
import { LoggingService } from '../../logging/logging.service';
import { loadedText } from '../../texts/texts';
import type { KEZAction } from '../../../_model/kez-action';
import type { Precondition, RunAction } from './precondition';

const NAME = 'RequiredFormsPrecondition';
const SERVICEJOB = 'kez/ServiceJob';

interface RequiredForm {
  form: DynForm;
  /** What the form is filled in for. */
  targetRef: string;
  isFinished: boolean;
}

/** How the alert words it, and what remains to be checked for a user who goes on without the forms. */
interface Demand {
  message: string;
  /**
   * Decides about the title and the message as well as about the confirm text.
   */
  mayContinue: boolean;
  /**
   * Laid over the reduced copy of the action. After a warning about the first list it holds the
   * second one, and the other way round, so that skipping one list does not skip both.
   */
  remaining: Partial<KEZAction>;
}

/** Asks for forms that must have been filled in before an action: all of one list, and one of another. */
@Injectable({ providedIn: 'root' })
export class RequiredFormsPrecondition implements Precondition {
  constructor(
    private readonly logger: LoggingService,
    private readonly dynForms: DynFormsService,
    private readonly alertService: AlertService,
    private readonly translate: TranslateService,
  ) {}

  async isMet(action: KEZAction, run: RunAction): Promise<boolean> {
    const { requiredFormIds, requiredFormRefs, requireAtLeastOneFormIdOfList } = action;
    // The refs belong to the ids by position. With ids [7, 8] and a single ref, form 8 falls back
    // to SERVICEJOB.
    const refAt = (index: number) => requiredFormRefs?.[index] ?? SERVICEJOB;
    const open = (await this.check(requiredFormIds, refAt)).filter(({ isFinished }) => !isFinished);
    if (open.length) {
      await this.showAlert(action, open, run, {
        message: 'ALLREQUIRED.MESSAGE',
        mayContinue: isWarning(action.requiredFormIdsType),
        remaining: { requireAtLeastOneFormIdOfList },
      });
      return false;
    }
    const choice = await this.check(requireAtLeastOneFormIdOfList, () => SERVICEJOB);
    // An empty choice holds, whether the action names no such list or none of its forms is on the
    // device. One finished form is enough: [false, true] passes, while [false, false] shows both
    // forms.
    if (choice.length && !choice.some(({ isFinished }) => isFinished)) {
      // The first list is handed on although it has just been met, so the new run checks it again.
      await this.showAlert(action, choice, run, {
        message: 'ATLEASTONEREQUIRED.MESSAGE',
        mayContinue: isWarning(action.requireAtLeastOneFormIdOfListType),
        remaining: { requiredFormIds, requiredFormRefs },
      });
      return false;
    }
    return true;
  }

  /** A form that is not on the device is left out: nobody could fill it in. */
  private async check(
    ids: readonly number[] = [],
    refAt: (index: number) => string,
  ): Promise<RequiredForm[]> {
    const forms: RequiredForm[] = [];
    // The index counts the ids, not the forms found, so a form left out does not shift the refs:
    // with ids [7, 8] and 7 missing, 8 still gets the ref at index 1. A missing list counts as
    // empty.
    for (const [index, kezId] of ids.entries()) {
      const form = this.dynForms.getDynFormById({ kezId, objRef: 'kez/DynForm' });
      if (!form) {
        this.logger.error(NAME, '- an action requires a form that is not on this device:', kezId);
        continue;
      }
      const ref = refAt(index);
      const isFinished = await this.dynForms.isFormFinished(form, ref);
      forms.push({ form, targetRef: this.targetRefOf(form) ?? ref, isFinished });
    }
    return forms;
  }

  private targetRefOf({ id, name, form }: DynForm): string | undefined {
    const targetRef = form.attribute('targetRef');
    if (!targetRef)
      this.logger.error(
        NAME,
        id.kezId,
        name,
        'does not have a targetRef defined in the XML, assume it is a servicejob',
      );
    return targetRef;
  }

  private async showAlert(
    action: KEZAction,
    forms: readonly RequiredForm[],
    run: RunAction,
    { message, mayContinue, remaining }: Demand,
  ): Promise<void> {
    const buttons = forms.map(async ({ form: { id, name }, targetRef }) => ({
      text: await this.text('OPEN-FORM', { formname: name }),
      // Opening a form is an action of its own that names no required forms, so it is not held
      // back here. The action that was stopped is not resumed from this button.
      handler: () => void run({ type: 'form', target: String(id.kezId), params: { targetRef } }),
    }));
    // A warning has one wording for both lists, and the message of the demand is used only when
    // the user cannot go on. In that case the confirm text is left out, since confirmButtons makes
    // no button without one.
    await this.alertService.show({
      title: await this.text(`ALERT.TITLE.${mayContinue ? 'ALLOWCONTINUE' : 'FORCEABORT'}`),
      subtitle: await this.text('ALERT.SUBTITLE'),
      message: await this.text(mayContinue ? 'ALERT.MESSAGE.ALLOWCONTINUE' : message),
      confirm: mayContinue ? await this.text('ALERT.CONFIRM') : undefined,
      onConfirm: () => void run(withoutConditions(action, remaining)),
      confirmCssClass: 'danger',
      cancel: await this.text('ALERT.ABORT'),
      additionalButtons: await Promise.all(buttons),
    });
  }

  private text(key: string, params?: Record<string, unknown>): Promise<string> {
    return loadedText(this.translate, `SERVICE.ACTION-INTERPRETER.REQUIREDFORMS.${key}`, params);
  }
}

/**
 * A missing or empty type counts as a warning; with another value the user cannot go on without
 * the forms.
 */
function isWarning(type: string | undefined): boolean {
  return (type || 'warning') === 'warning';
}

/** The sections were asked for already. */
function withoutConditions(action: KEZAction, remaining: Partial<KEZAction>): KEZAction {
  // Names what to keep, so every other field, such as those about job sections, is dropped. The
  // given action stays unchanged. Without requiredFormIds in remaining, check gets undefined for
  // that list and finds nothing to ask for.
  const { type, target, params, requiredFormIdsType, requireAtLeastOneFormIdOfListType } = action;
  return { type, target, params, requiredFormIdsType, requireAtLeastOneFormIdOfListType, ...remaining };
}
