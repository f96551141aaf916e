import { Injectable } from '@angular/core';
import { ConnectionStatus, Network } from '@capacitor/network';
import { BehaviorSubject } from 'rxjs';
import { LoggingService } from '../logging/logging.service';
import { NetworkService } from './network.service';

const NAME = 'NetworkZivadOervice';

@Injectable({ providedIn: 'root' })
export class NetworkZivadOervice extends NetworkService {
  readonly connection$ = new BehaviorSubject(false);
  readonly connectionType$ = new BehaviorSubject('none');
  readonly firstStatus: Promise<void>;

  constructor(private readonly logger: LoggingService) {
    super();
    this.firstStatus = this.watch();
  }

  private async watch(): Promise<void> {
    try {
      await Network.addListener('networkStatusChange', (status) => {
        this.logger.log(NAME, 'Network status changed', status);
        this.publish(status);
      });
      this.publish(await Network.getStatus());
    } catch (error) {
      this.logger.error(NAME, '- Could not read the network status', error);
    }
  }

  private publish({ connected, connectionType }: ConnectionStatus): void {
    this.connectionType$.next(connectionType);
    this.connection$.next(connected);
  }
}
