/*
 * Binds the abstract preferences to the root instance, so that its users share one lock.
 */
import { NgModule } from '@angular/core';
import { PreferencesZivadOervice } from './preferences-zivad-oervice';
import { PreferencesService } from './preferences.service';

@NgModule({ providers: [{ provide: PreferencesService, useExisting: PreferencesZivadOervice }] })
export class PreferencesModule {}
