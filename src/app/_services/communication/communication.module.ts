/*
 * Binds the abstract communication classes to their implementations, so that consumers depend on
 * the contracts alone.
 */
import { NgModule } from '@angular/core';
import { CommunicationDaoService } from './communication-dao.service';
import { CommunicationStorageDaoService } from './communication-storage-dao.service';
import { CommunicationService } from './communication.service';
import { IdentityServerDaoService } from './identity-server-dao.service';
import { IdentityServerStorageDaoService } from './identity-server-storage-dao.service';
import { RestCommunicationService } from './rest-communication.service';

/**
 * With useExisting the abstract token is an alias: injecting either class gives the same instance
 * and therefore the same state, where useClass would create a second one.
 */
@NgModule({
  providers: [
    { provide: CommunicationService, useExisting: RestCommunicationService },
    { provide: CommunicationDaoService, useExisting: CommunicationStorageDaoService },
    { provide: IdentityServerDaoService, useExisting: IdentityServerStorageDaoService },
  ],
})
export class CommunicationModule {}
