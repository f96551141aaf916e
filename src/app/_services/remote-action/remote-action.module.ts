import { NgModule } from '@angular/core';
import { CachedFifoRemoteActionService } from './cached-fifo-remote-action.service';
import { RemoteActionDaoService } from './remote-action-dao.service';
import { RemoteActionDbDaoService } from './remote-action-db-dao.service';
import { RemoteActionService } from './remote-action.service';
import { TransmittedRemoteActionDaoService } from './transmitted-remote-action-dao.service';
import { TransmittedRemoteActionDbDaoService } from './transmitted-remote-action-db-dao.service';

@NgModule({
  providers: [
    { provide: RemoteActionService, useExisting: CachedFifoRemoteActionService },
    { provide: RemoteActionDaoService, useExisting: RemoteActionDbDaoService },
    { provide: TransmittedRemoteActionDaoService, useExisting: TransmittedRemoteActionDbDaoService },
  ],
})
export class RemoteActionModule {}
