/*
 * Turns the user's client state into a colour and two short texts, published as one computed
 * signal. Every source is held as a signal, so a change of state, parameters, language, employee,
 * jobs or branches leads to a new status. The parameters decide first: without them the status
 * stays neutral, and in object-based mode the employee's label takes the place of the work
 * details. The lookups by id go to the services directly and depend on the list signals being read
 * beforehand.
 */
import { computed, inject, Injectable } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import { ClientState, SystemState } from '../../_model/client-state';
import { Place } from '../../_model/place';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { BranchesService } from '../../_services/branches/branches.service';
import { injectClientState } from '../../_services/client-state/inject-client-state';
import { EmployeeService } from '../../_services/employee/employee.service';
import { ServicejobsService } from '../../_services/servicejobs/servicejobs.service';
import { instantText } from '../../_services/texts/texts';
import { WorktypesService } from '../../_services/worktypes/worktypes.service';

export interface WorkStatus {
  color: string;
  /** What the user works at. */
  workInfo: string;
  workType: string;
}

/** The name of a state below "MENU.STATUSBAR.WORKTYPE." and its colour. */
const STATES: Partial<Record<SystemState, { name: string; color: string }>> = {
  [SystemState.NONE]: { name: 'IDLE', color: 'danger' },
  [SystemState.WORKSTARTED]: { name: 'WORK', color: 'success' },
  [SystemState.PAUSESTARTED]: { name: 'PAUSE', color: 'warning' },
  [SystemState.WAITSTARTED]: { name: 'WAIT', color: 'warning' },
  [SystemState.TRAVEL]: { name: 'TRAVEL', color: 'success' },
  [SystemState.SERVICEJOBSTARTED]: { name: 'PERFORMANCE', color: 'success' },
};
/**
 * Used for a system state without an entry in STATES, so that the bar still gets a name that can
 * be translated.
 */
const UNKNOWN_STATE = { name: 'IDLE', color: 'success' };

/** The user's situation at a glance, for the bar at the top of the menus. */
@Injectable({ providedIn: 'root' })
export class WorkStatusService {
  private readonly branchesService = inject(BranchesService);
  private readonly servicejobsService = inject(ServicejobsService);
  private readonly translate = inject(TranslateService);
  private readonly worktypesService = inject(WorktypesService);

  private readonly state = injectClientState();
  private readonly parameters = toSignal(inject(AppParameterService).appParameters$);
  private readonly me = toSignal(inject(EmployeeService).me$);
  private readonly branches = toSignal(this.branchesService.branches$);
  private readonly jobs = toSignal(this.servicejobsService.servicejobs$);
  private readonly language = toSignal(this.translate.onLangChange);

  readonly status = computed((): WorkStatus => {
    // Read only for the dependency: the texts are translated on the spot, and without this read
    // they would stay in the old language after a switch.
    this.language();
    const parameters = this.parameters();
    // toSignal gives undefined until the first parameters arrive; the bar stays light and empty
    // until then.
    if (!parameters) return { color: 'light', workInfo: '', workType: '' };
    const byState = this.byState(this.state());
    if (!parameters.getBooleanParameter('kezmc.objectbased', false)) return byState;
    const me = this.me();
    const workInfo = me?.label ?? '';
    // With colorforstate on, a started pause gives warning, the employee's label and the PAUSE
    // text. With it off, the same pause gives tertiary, the label and the appusername.
    return parameters.getBooleanParameter('kezmc.statusbar.colorforstate', false)
      ? { ...byState, workInfo }
      : { color: 'tertiary', workInfo, workType: me?.appusername ?? '' };
  });

  private byState(state: ClientState | undefined): WorkStatus {
    // A missing state counts as NONE and so ends up as IDLE in danger.
    const system = state?.getSystemState() ?? SystemState.NONE;
    if (state && system === SystemState.CUSTOMWORKTYPE) return this.ofWorktype(state);
    const { name, color } = STATES[system] ?? UNKNOWN_STATE;
    return { color, workInfo: this.placeOf(state), workType: this.text(`MENU.STATUSBAR.WORKTYPE.${name}`) };
  }

  private ofWorktype({ customWorkTypeId }: ClientState): WorkStatus {
    const worktype = this.worktypesService.getWorktypeById(customWorkTypeId);
    const productive = worktype?.productive ? 'success' : 'secondary';
    // Absent time wins over productive: a worktype with both flags is shown in warning. An unknown
    // worktype gives secondary and an empty text.
    return {
      color: worktype?.absenttime ? 'warning' : productive,
      workInfo: '',
      workType: worktype?.label ?? '',
    };
  }

  private placeOf(state: ClientState | undefined): string {
    // Both lists are read only for the dependency, so that a label appears once its job or branch
    // has been loaded. The lookups below do not use these values.
    this.branches();
    this.jobs();
    switch (state?.getSystemState()) {
      case SystemState.WORKSTARTED:
        return state.branchId
          ? (this.branchesService.getBranchById(state.branchId)?.displayLabel ?? '')
          : this.text(state.place?.title);
      case SystemState.SERVICEJOBSTARTED:
        return this.servicejobsService.getServiceJobById(state.serviceJobId)?.label ?? '';
      case SystemState.TRAVEL:
        // Tried in the order job, place, branch; ?? moves on only when a step gives null or
        // undefined.
        return (
          this.servicejobsService.getServiceJobById(state.targetServiceJobId)?.label ??
          (state.targetPlace && this.text(new Place(state.targetPlace).title)) ??
          this.branchesService.getBranchById(state.targetBranchId)?.displayLabel ??
          ''
        );
      default:
        return '';
    }
  }

  private text(key: string | undefined): string {
    return key ? instantText(this.translate, key) : '';
  }
}
