import { Injectable, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { Column } from '../../../../_services/form-engine/column';
import { Control } from '../../../../_services/form-engine/controls/control';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import { FormTexts } from '../../../../_services/texts/form-texts';
import { loadedText } from '../../../../_services/texts/texts';
import { isValueSet, toText } from '../../../../_util/functions/values';
import { PickerService } from '../../../../_services/picker/picker.service';
import { NO_CHOICE } from '../../rows/choices';

const NONE = 'COMPONENT.MANUAL-WEEKLY-TIME-ACCOUNTING-FORM-FIELD.SELECT-OPTION.NONE';

/** Lets the user pick one of the device's jobs for a row. The list is made when it is opened: there may be thousands. */
@Injectable({ providedIn: 'root' })
export class RowJobPicker {
  constructor(
    private readonly jobs: ServicejobsService,
    private readonly picker: PickerService,
    private readonly translate: TranslateService,
    private readonly formTexts: FormTexts,
  ) {}

  async pick(row: ControlGroup, { name, type, label }: Column): Promise<void> {
    const [id, text, isOpen] = ['_id', '_label', '_modal'].map((ending) => row.get(name + ending));
    if (!(id instanceof Control) || !(text instanceof Control) || id.disabled) return;
    const heading = this.formTexts.find(label) || label;
    if (isOpen instanceof Control) isOpen.set(true);
    try {
      const picked =
        type === 'servicejobselect'
          ? await this.pickAtOnce(heading)
          : await this.pickMarked(heading, id.value);
      // The form may have been submitted meanwhile.
      if (picked === undefined || id.disabled) return;
      id.set(picked);
      text.set(this.jobs.servicejobs$.value.find((job) => job.id.kezId === picked)?.displayLabel ?? null);
    } finally {
      if (isOpen instanceof Control) isOpen.set(false);
    }
  }

  private async pickAtOnce(heading: string): Promise<unknown> {
    const rows = this.rows();
    if (!rows.length) rows.push({ id: NO_CHOICE, title: await loadedText(this.translate, NONE) });
    const picked = await this.picker.pick({
      heading,
      rows: signal([{ id: NO_CHOICE, title: heading }, ...rows]),
    });
    return picked?.id;
  }

  /** With the present job marked, or "---" where none was wanted. */
  private pickMarked(heading: string, present: unknown): Promise<unknown> {
    const rows = this.rows();
    const marked = isValueSet(present) ? rows.find(({ id }) => toText(id) === toText(present))?.id : null;
    return this.picker.choose({
      heading,
      rows: signal([{ id: null, title: '---' }, ...rows]),
      selected: signal<unknown>(marked),
    });
  }

  private rows(): { id: unknown; title: string }[] {
    return this.jobs.servicejobs$.value.map((job) => ({ id: job.id.kezId, title: job.displayLabel }));
  }
}
