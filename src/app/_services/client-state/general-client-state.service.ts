import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { ClientState } from '../../_model/client-state';
import type { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { BranchesService } from '../branches/branches.service';
import { EmployeeService } from '../employee/employee.service';
import { LocalDataService } from '../initialize/local-data.service';
import { LoggingService } from '../logging/logging.service';
import { KeyValuePersistenceService } from '../persistence/key-value-persistence.service';
import { Resetable } from '../reset/resetable';
import { ClientStateService } from './client-state.service';

const STATE_KEY = 'state';

type CurrentObject = (given: KEZObjectId | undefined, state: ClientState) => KEZObject | undefined;

@Injectable({ providedIn: 'root' })
export class GeneralClientStateService
  extends LocalDataService
  implements Partial<ClientStateService>, Resetable
{
  readonly serviceName = 'GeneralClientStateService';
  readonly theState = new BehaviorSubject<ClientState | undefined>(undefined);
  readonly tabBarEnabled$ = new BehaviorSubject(true);

  private readonly objectsOfForms = new Map<string | undefined, CurrentObject>([
    ['kez/Employee', () => this.employeeService.me$.value],
    ['kez/Branch', (given, { branchId }) => this.branchesService.getBranchById(given ?? branchId)],
  ]);

  constructor(
    logger: LoggingService,
    private readonly storage: KeyValuePersistenceService,
    private readonly employeeService: EmployeeService,
    private readonly branchesService: BranchesService,
  ) {
    super(logger);
  }

  getKezObjectForForm(targetRef: string | undefined, id: KEZObjectId | undefined): KEZObject | undefined {
    const state = this.theState.value;
    const given = id?.objRef === targetRef ? id : undefined;
    return state && this.objectsOfForms.get(targetRef)?.(given, state);
  }

  async reset(): Promise<void> {
    await this.clear();
  }

  async clear(): Promise<void> {
    await this.storage.delete(STATE_KEY);
    this.theState.next(new ClientState());
  }

  protected async loadLocalData(): Promise<void> {
    this.theState.next(new ClientState(await this.storage.load<object>(STATE_KEY)));
  }
}
