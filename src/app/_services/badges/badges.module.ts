/*
 * Lets code that injects BadgesService share the one BadgesZivadOervice instance.
 */
import { NgModule } from '@angular/core';
import { BadgesZivadOervice } from './badges-zivad-oervice';
import { BadgesService } from './badges.service';

@NgModule({ providers: [{ provide: BadgesService, useExisting: BadgesZivadOervice }] })
export class BadgesModule {}
