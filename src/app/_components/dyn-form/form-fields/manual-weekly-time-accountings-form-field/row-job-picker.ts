import { Injectable, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { Column } from '../../../../_services/form-engine/column';
import { Control } from '../../../../_services/form-engine/controls/control';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import { FormTexts } from '../../../../_services/texts/form-texts';
import { loadedText } from '../../../../_services/texts/texts';
import { toText } from '../../../../_util/functions/values';
import { PickerService } from '../../../../_services/picker/picker.service';
import { NO_CHOICE } from '../../rows/choices';

const NONE = 'COMPONENT.MANUAL-WEEKLY-TIME-ACCOUNTING-FORM-FIELD.SELECT-OPTION.NONE';

/** What a row keeps of its job. Of one that the server has not numbered yet only the label tells which it is. */
interface JobChoice {
  readonly id: unknown;
  readonly label: unknown;
}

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
          : await this.pickMarked(heading, { id: id.value, label: text.value });
      // The form may have been submitted meanwhile.
      if (!picked || id.disabled) return;
      id.set(picked.id);
      text.set(picked.label);
    } finally {
      if (isOpen instanceof Control) isOpen.set(false);
    }
  }

  private async pickAtOnce(heading: string): Promise<JobChoice | undefined> {
    const none = { id: NO_CHOICE, label: null };
    const rows = this.rows();
    if (!rows.length) rows.push({ id: none, title: await loadedText(this.translate, NONE) });
    const picked = await this.picker.pick<JobChoice>({
      heading,
      rows: signal([{ id: none, title: heading }, ...rows]),
    });
    return picked?.id;
  }

  /** With the present job marked, or "---" where none was wanted. */
  private pickMarked(heading: string, present: JobChoice): Promise<JobChoice | undefined> {
    const rows = [{ id: { id: null, label: null }, title: '---' }, ...this.rows()];
    const marked = rows.find(
      ({ id: { id, label } }) =>
        toText(id) === toText(present.id) && (id !== NO_CHOICE || label === present.label),
    );
    return this.picker.choose({ heading, rows: signal(rows), selected: signal(marked?.id) });
  }

  private rows(): { id: JobChoice; title: string }[] {
    return this.jobs.servicejobs$.value.map(({ id, displayLabel }) => ({
      id: { id: id.kezId ?? NO_CHOICE, label: displayLabel },
      title: displayLabel,
    }));
  }
}
