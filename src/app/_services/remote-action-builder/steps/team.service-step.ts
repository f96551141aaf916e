import { EMP_KEZAPPSTATUS } from '../../../_model/employee';
import { KEZObject } from '../../../_model/kez-object';
import type { KEZObjectId } from '../../../_model/kez-object-id';
import type { RemoteActionData } from '../../../_model/remote-action';
import type { ClientStateService } from '../../client-state/client-state.service';
import type { EmployeeService } from '../../employee/employee.service';
import type { RemoteActionBuilderServiceStep } from '../remote-action-builder-service-step';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';

/**
 * For whom the user reports: for themselves and for those of the team who have no app of their own in use.
 * Whoever has picked people means these.
 */
export class TeamRemoteActionBuilderServiceStep implements RemoteActionBuilderServiceStep {
  constructor(
    private readonly employeeService: EmployeeService,
    private readonly clientStateService: ClientStateService,
  ) {}

  async getDataValues({ emps: picked }: RemoteActionData): Promise<RemoteActionDataValue[]> {
    if (picked) return [];
    const me = this.employeeService.me$.value?.id;
    const leader = this.clientStateService.theState.value?.currentTeamLeader;
    const reportsForOthers = !leader || KEZObject.equals(leader, me);
    const isMe = (id: KEZObjectId) => me !== undefined && KEZObject.equals(id, me);
    const isPassive = (id: KEZObjectId) =>
      this.employeeService.getEmployeeById(id)?.kezappstatus === EMP_KEZAPPSTATUS.PASSIVE;
    const ids = this.employeeService
      .getTeamIDs()
      .filter((id) => isMe(id) || (reportsForOthers && isPassive(id)));
    return [{ key: 'emps', value: ids.map(({ kezId }) => kezId).join(';') }];
  }
}
