/*
 * Lets whoever injects `ClientStateService` get the existing `GeneralClientStateService`, so that
 * both share one state.
 */
import { NgModule } from '@angular/core';
import { ClientStateService } from './client-state.service';
import { GeneralClientStateService } from './general-client-state.service';

@NgModule({ providers: [{ provide: ClientStateService, useExisting: GeneralClientStateService }] })
export class ClientStateModule {}
