import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { ClientState } from '../../_model/client-state';
import { LocalDataService } from '../initialize/local-data.service';
import { LoggingService } from '../logging/logging.service';
import { KeyValuePersistenceService } from '../persistence/key-value-persistence.service';
import { ClientStateService } from './client-state.service';

const STATE_KEY = 'state';

@Injectable({ providedIn: 'root' })
export class GeneralClientStateService extends LocalDataService implements ClientStateService {
  readonly serviceName = 'GeneralClientStateService';
  readonly theState = new BehaviorSubject<ClientState | undefined>(undefined);
  readonly tabBarEnabled$ = new BehaviorSubject(true);

  constructor(
    logger: LoggingService,
    private readonly storage: KeyValuePersistenceService,
  ) {
    super(logger);
  }

  protected async loadLocalData(): Promise<void> {
    this.theState.next(new ClientState(await this.storage.load<object>(STATE_KEY)));
  }
}
