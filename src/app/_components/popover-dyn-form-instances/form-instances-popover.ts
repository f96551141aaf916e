/*
 * Fills a popover with an entry to begin another instance, if the subclass offers that, and then a
 * row for each instance found. The subclass says how to find, open and begin instances and which
 * texts to use; this base builds the rows, closes the popover and handles deletion. A row has the
 * form data as its id and may be swiped to reveal the delete option.
 */
import { Directive, inject, input, OnInit, signal } from '@angular/core';
import { PopoverController } from '@ionic/angular/popover-controller';
import { TranslateService } from '@ngx-translate/core';
import type { DataListItem, SlidingOption } from '../../_model/data-list-item';
import type { DynForm } from '../../_model/dyn-form';
import type { DynFormData } from '../../_model/dyn-form-data';
import type { KEZAction } from '../../_model/kez-action';
import { AlertService } from '../../_services/alert/alert.service';
import { DynFormsService } from '../../_services/dyn-forms/dyn-forms.service';
import { LoggingService } from '../../_services/logging/logging.service';
import { loadedText } from '../../_services/texts/texts';
import { toText } from '../../_util/functions/values';

const NAME = 'FormInstancesPopover';

/** Base of the popovers in which the user picks one of several unfinished instances of a form, or begins another. */
@Directive()
export abstract class FormInstancesPopover implements OnInit {
  readonly dynForm = input.required<DynForm>();
  /** What a tap on the menu entry does: it opens the form. */
  readonly defaultAction = input.required<KEZAction>();
  /** How the time of an instance is shown. */
  readonly timestampFormat = input('dd.MM.yyyy HH:mm');

  protected readonly items = signal<DataListItem[]>([]);
  /**
   * The cast relies on the list handing over the id of the row, which ngOnInit sets to the form
   * data.
   */
  protected readonly slidingOptions: ReadonlyMap<string, SlidingOption> = new Map([
    [
      'delete',
      { text: '', color: 'danger', icon: 'trash', onClick: (data) => this.askToDelete(data as DynFormData) },
    ],
  ]);

  /** Stem of the texts. */
  protected abstract readonly texts: string;
  protected readonly dynForms = inject(DynFormsService);
  private readonly popovers = inject(PopoverController);
  private readonly translate = inject(TranslateService);
  private readonly alerts = inject(AlertService);
  private readonly logger = inject(LoggingService);

  async ngOnInit(): Promise<void> {
    const form = this.dynForm();
    const begin = this.begin();
    // Shown before the instances are sought, so the user can begin a new one while they load, and
    // still can when loading fails.
    if (begin) this.items.set([{ title: await this.text('CREATE-NEW'), click: begin }]);
    try {
      const instances = await this.findInstances();
      // For a form named "Check" and the label "Roof" the title is "Check (Roof)".
      const rows = instances.map(({ data, label }) => ({
        id: data,
        title: `${form.name} (${label})`,
        startSlidingOptions: ['delete'],
        click: () => this.open(data),
      }));
      // Appends, because the entry for a new instance is already there and must stay first.
      this.items.update((items) => [...items, ...rows]);
    } catch (error) {
      // Only logged: the popover stays open with the entries it has.
      this.logger.error(NAME, '- the instances cannot be loaded', error);
    }
  }

  /** Such as "kez/ServiceJob". */
  protected get targetRef(): string {
    return toText(this.defaultAction().params?.['targetRef']);
  }

  /** Begins another instance; nothing when the form does not allow it. */
  protected abstract begin(): (() => Promise<void>) | undefined;
  /**
   * The rows keep the order given here, so sorting is up to the subclass.
   */
  protected abstract findInstances(): Promise<{ data: DynFormData; label: string }[]>;
  protected abstract open(data: DynFormData): Promise<void>;

  protected async close(): Promise<void> {
    await this.popovers.dismiss();
  }

  /**
   * The popover starts to close while the texts are still being loaded, and nothing is deleted
   * before the user confirms. The title also serves as the label of the confirming button.
   */
  private async askToDelete(data: DynFormData): Promise<void> {
    void this.close();
    const title = await this.text('DELETE-FORM.TITLE');
    const message = await this.text('DELETE-FORM.MESSAGE');
    // Not waited for, so the alert does not stay open until the deletion is done.
    const remove = () => void this.dynForms.deleteFormData(data);
    await this.alerts.show({ title, message, confirm: title, onConfirm: remove });
  }

  /**
   * Must not be used while the object is being built: the subclass sets its stem only after the
   * constructor of this base has run. For the stem "X" and "CREATE-NEW" the key is
   * "COMPONENT.POPOVER.X.CREATE-NEW".
   */
  private text(name: string): Promise<string> {
    return loadedText(this.translate, `COMPONENT.POPOVER.${this.texts}.${name}`);
  }
}
