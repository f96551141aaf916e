/*
 * Lists the crew and, unless it is read-only, the employees who can join it. Two signals fed by
 * the employee service are the input of `groups`. A tap on a row's icon calls `add` or `remove`,
 * which leave the lists alone and ask the service for the change; the page follows when the
 * service emits. User name and parameters are read once, when the page is created. A change that
 * fails ends in an alert.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFab } from '@ionic/angular/ion-fab';
import { IonFabButton } from '@ionic/angular/ion-fab-button';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DataListComponent } from '../../_components/data-list/data-list.component';
import { DynFormModalService } from '../../_components/dyn-form-modal/dyn-form-modal.service';
import { KezIcon } from '../../_components/kez-icon/kez-icon.component';
import { PageHeader } from '../../_components/page-header/page-header.component';
import type { DataListGroup, DataListItem } from '../../_model/data-list-item';
import type { Employee } from '../../_model/employee';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { AuthenticationService } from '../../_services/authentication/authentication.service';
import { EmployeeService } from '../../_services/employee/employee.service';
import { ErrorService } from '../../_services/error-handler/error.service';
import { LoadingService } from '../../_services/loading/loading.service';
import { underIndicator } from '../../_services/loading/under-indicator';
import { instantText, loadedText } from '../../_services/texts/texts';
import { convertStringBool } from '../../_util/functions/convert-string-bool';
import { oneAtATime } from '../../_util/functions/one-at-a-time';
import { sortedByText } from '../../_util/functions/sorted-by-text';
import { toText } from '../../_util/functions/values';

/** The crew of the user, which they may change unless the office plans it. */
@Component({
  selector: 'app-employees',
  templateUrl: './employees.page.html',
  styleUrl: './employees.page.css',
  imports: [DataListComponent, IonContent, IonFab, IonFabButton, KezIcon, PageHeader, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmployeesPage {
  private readonly employeeService = inject(EmployeeService);
  private readonly errorService = inject(ErrorService);
  private readonly forms = inject(DynFormModalService);
  private readonly loadingService = inject(LoadingService);
  private readonly translate = inject(TranslateService);
  private readonly userName = inject(AuthenticationService).getUserName();
  /**
   * A snapshot: parameters that arrive later do not reach an open page. It can be empty, hence the
   * `?.` and the defaults below.
   */
  private readonly parameters = inject(AppParameterService).appParameters$.value;

  protected readonly readonly = convertStringBool(this.parameters?.['kezmc.teamchooser.readonly']);
  protected readonly basedOnAssignedSupervisors =
    this.parameters?.getBooleanParameter('kezmc.teamchooser.basedonassignedsvemp', false) ?? false;
  protected readonly editFormId = toText(this.parameters?.['kezmc.teamchooser.requestchangeformid']);
  /**
   * Calls `text` while the fields are being initialised, so `translate` and
   * `basedOnAssignedSupervisors` have to be declared above.
   */
  protected readonly listHeader = this.basedOnAssignedSupervisors
    ? undefined
    : this.text('PAGE.EMPLOYEES.TEAMPLANNING');

  /**
   * Undefined until the service has emitted; `groups` then works with an empty crew.
   */
  private readonly team = toSignal(this.employeeService.team$);
  private readonly employees = toSignal(this.employeeService.employees$);

  /**
   * Computed on first use, after construction. That is why it can refer to `add` and `remove`,
   * which are declared further down.
   */
  protected readonly groups = computed((): DataListGroup[] => {
    const team = this.team() ?? [];
    // The last member stays: requests need somebody whom they are about.
    const isFixed = this.readonly || team.length === 1;
    // One set of icon properties for the whole group; `toItems` copies it into each row.
    const leave = {
      rightIcon: 'close',
      rightIconColor: 'danger',
      rightIconClick: this.remove,
      rightIconLabel: this.text('PAGE.EMPLOYEES.REMOVE'),
    };
    const join = {
      rightIcon: 'person-add',
      rightIconColor: 'success',
      rightIconClick: this.add,
      rightIconLabel: this.text('PAGE.EMPLOYEES.ADD'),
    };
    // A crew that is fixed gets rows without an icon, and a read-only page has no second group at
    // all.
    return [
      { title: this.text('PAGE.EMPLOYEES.ACTUALTEAM'), items: this.toItems(team, isFixed ? {} : leave) },
      ...(this.readonly
        ? []
        : [
            {
              title: this.text('PAGE.EMPLOYEES.DISPOSABLE'),
              items: this.toItems(this.employees() ?? [], join),
            },
          ]),
    ];
  });

  /**
   * The icon hands over the `id` of its row. `toItems` puts the employee itself there, which the
   * cast relies on.
   */
  private readonly add = underIndicator(this.loadingService, (id: unknown) =>
    this.orReport('ADD', () => this.employeeService.addToTeam(id as Employee)),
  );

  /** Two quick taps must not empty the crew. */
  private readonly remove = underIndicator(this.loadingService, async (id: unknown) => {
    // Counts again at the moment of the tap instead of relying on the icons that were drawn. With
    // two members, a second tap finds a length of 1 as soon as the first removal has reached
    // `team`, and does nothing. A crew not yet loaded counts as 0.
    if ((this.team()?.length ?? 0) > 1)
      await this.orReport('REMOVE', () => this.employeeService.removeFromTeam(id as Employee));
  });

  protected readonly openEditForm = oneAtATime(() => this.forms.open(this.editFormId, 'kez/Employee'));

  /**
   * Sorts by label and then moves the user to the top. The second sort is stable, so the others
   * keep their order: of A, B and C with B as the user, the result is B, A, C.
   */
  private toItems(employees: readonly Employee[], icon: DataListItem): DataListItem[] {
    const isMe = ({ appusername }: Employee) => appusername === this.userName;
    return sortedByText(employees, ({ label }) => label)
      .sort((a, b) => Number(isMe(b)) - Number(isMe(a)))
      .map((employee) => ({
        id: employee,
        title: nameOf(employee) + (isMe(employee) ? ` (${this.text('PAGE.EMPLOYEES.ME')})` : ''),
        rightIconSize: 'large',
        ...icon,
      }));
  }

  /**
   * Catches the failure of the change, so the callers end normally and need no handling of their
   * own. `name` completes the key of the message, as in 'PAGE.EMPLOYEE.ERRORS.ADD'.
   */
  private async orReport(name: string, change: () => Promise<void>): Promise<void> {
    try {
      await change();
    } catch (error) {
      const message = await loadedText(this.translate, `PAGE.EMPLOYEE.ERRORS.${name}`);
      await this.errorService.showErrorAlert(message, error);
    }
  }

  private text(key: string): string {
    return instantText(this.translate, key);
  }
}

/**
 * Joins what is there: 'Berg' and 'Anna' give 'Berg, Anna', a first name alone gives 'Anna'
 * without a comma, and neither gives an empty text.
 */
function nameOf({ name, lastname }: Employee): string {
  return [lastname, name].filter(Boolean).join(', ');
}
