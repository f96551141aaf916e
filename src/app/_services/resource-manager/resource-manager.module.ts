/*
 * Binds ResourceManagerService to the one instance of its implementation, which is also the one
 * that ResetterModule registers.
 */
import { NgModule } from '@angular/core';
import { ResourceManagerZivadOervice } from './resource-manager-zivad-oervice';
import { ResourceManagerService } from './resource-manager.service';

@NgModule({
  providers: [{ provide: ResourceManagerService, useExisting: ResourceManagerZivadOervice }],
})
export class ResourceManagerModule {}
