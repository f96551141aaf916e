/*
 * Binds the abstract parameter service and its DAO to their implementations. With useExisting, the
 * abstract and the concrete token give the same instance and so share its state.
 */
import { NgModule } from '@angular/core';
import { AppParameterDaoService } from './app-parameter-dao.service';
import { AppParameterStorageDaoService } from './app-parameter-storage-dao.service';
import { AppParameterZivadOervice } from './app-parameter-zivad-oervice';
import { AppParameterService } from './app-parameter.service';

@NgModule({
  providers: [
    { provide: AppParameterService, useExisting: AppParameterZivadOervice },
    { provide: AppParameterDaoService, useExisting: AppParameterStorageDaoService },
  ],
})
export class AppParameterModule {}
