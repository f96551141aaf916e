/*
 * Binds the abstract credentials classes to their implementations; useExisting makes both tokens
 * yield one instance, so all share the same credentials$.
 */
import { NgModule } from '@angular/core';
import { CredentialsDaoService } from './credentials-dao.service';
import { CredentialsStorageDaoService } from './credentials-storage-dao.service';
import { CredentialsZivadOervice } from './credentials-zivad-oervice';
import { CredentialsService } from './credentials.service';

@NgModule({
  providers: [
    { provide: CredentialsService, useExisting: CredentialsZivadOervice },
    { provide: CredentialsDaoService, useExisting: CredentialsStorageDaoService },
  ],
})
export class CredentialsModule {}
