/*
 * Prepares the raw entries of the drive log field for the template: days with their trips, the ids
 * of the signed documents and readable names. Days and document ids are computed from the field's
 * entries and follow them when they change. Names of work types and cars are looked up in the
 * services at display time, with the label stored in the entry as the fallback.
 */
import { DatePipe, DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, LOCALE_ID } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { checkmark, documentText, downloadOutline, home } from 'ionicons/icons';
import { Place } from '../../../../_model/place';
import { CarsService } from '../../../../_services/cars/cars.service';
import { instantText } from '../../../../_services/texts/texts';
import { WorktypesService } from '../../../../_services/worktypes/worktypes.service';
import { DurationPipe } from '../../../../_util/duration.pipe';
import { toAmount } from '../../../../_util/functions/to-amount';
import { NOXUtils } from '../../../../_util/nox-utils';
import { FormFieldView } from '../../form-field-view';
import { categoryOf, groupDriveLog, LogEntry, LogTrip } from './drive-log';
import { DriveLogDocumentService } from './drive-log-document.service';
import type { DriveLogFormField } from './drive-log-form-field';

/**
 * Not just for display: the formatted text is also the key by which entries are grouped into days,
 * so it has to contain the full date.
 */
const DAY = 'EEEEEE, d.M.yyyy';

@Component({
  selector: 'app-drive-log-form-field',
  templateUrl: './drive-log-form-field.component.html',
  styleUrl: './drive-log-form-field.component.css',
  imports: [DatePipe, DecimalPipe, DurationPipe, IonIcon, IonItem, IonLabel, IonList, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DriveLogFormFieldComponent extends FormFieldView<DriveLogFormField> {
  /**
   * Ends with a dot because keys are appended directly, as in getWorktypeInfo.
   */
  protected readonly texts = 'COMPONENT.DRIVELOG-FORMFIELD.';
  protected readonly documents = inject(DriveLogDocumentService);
  private readonly worktypes = inject(WorktypesService);
  private readonly cars = inject(CarsService);
  private readonly translate = inject(TranslateService);
  private readonly datePipe = new DatePipe(inject(LOCALE_ID));

  /**
   * Entries whose date cannot be formatted share one day with an empty name. Whether an entry
   * counts as driving depends on the syscode of its work type, not on its label.
   */
  protected readonly days = computed(() =>
    groupDriveLog(
      this.formField().entries(),
      (timestamp) => this.datePipe.transform(timestamp, DAY) ?? '',
      (worktypeId) => categoryOf(this.worktypeOf(worktypeId)?.syscode) === 'DRIVINGTIME',
    ),
  );
  /**
   * Several entries can point to the same document. Three entries with 900 and one without an id
   * give [900], so there is one item to click.
   */
  protected readonly extFileIds = computed(() => {
    const ids = this.formField()
      .entries()
      .map((entry) => toAmount(entry['drivelogprotocolreportextfileid']));
    return [...new Set(ids)].filter((id) => id !== undefined);
  });

  constructor() {
    super();
    addIcons({ checkmark, documentText, downloadOutline, home });
  }

  /**
   * Without a known work type the entry's own label is shown, whatever useGovernmentLabels says.
   */
  protected getWorktypeInfo({ worktypeId, worktypeLabel }: LogEntry): string {
    const worktype = this.worktypeOf(worktypeId);
    if (!worktype) return worktypeLabel;
    return this.formField().useGovernmentLabels
      ? instantText(this.translate, this.texts + categoryOf(worktype.syscode))
      : worktype.displayLabel;
  }

  protected getPlaceInfo({ place }: LogEntry): string {
    // A place is either the number of a place type or a free text. "Depot" is shown as it stands;
    // an empty place becomes place type 0, since Number('') is 0.
    const isType = !place || NOXUtils.isFixed(place);
    return isType ? instantText(this.translate, new Place({ placeType: Number(place) }).title) : place;
  }

  protected getCarOfBusinessTrip({ carId, carLabel }: LogTrip): string {
    return this.cars.getCarById({ kezId: carId, objRef: 'kez/Car' })?.displayLabel ?? carLabel;
  }

  /**
   * The id may be undefined, and the service may find nothing, so callers have to cope with a
   * missing result.
   */
  private worktypeOf(id: number | undefined) {
    return this.worktypes.getWorktypeById({ kezId: id, objRef: 'kez/WorkType' });
  }
}
