import { NgModule } from '@angular/core';
import { NetworkZivadOervice } from './network-zivad-oervice';
import { NetworkService } from './network.service';

@NgModule({ providers: [{ provide: NetworkService, useExisting: NetworkZivadOervice }] })
export class NetworkModule {}
