/*
 * Binds the abstract types for translations to their implementations. `useExisting` gives both
 * names one instance, on which the comparison with the store's `empty` in
 * `TranslationsZivadOervice` depends.
 */
import { NgModule } from '@angular/core';
import { TranslationDaoService } from './translation-dao.service';
import { TranslationStorageDaoService } from './translation-storage-dao.service';
import { TranslationsZivadOervice } from './translations-zivad-oervice';
import { TranslationsService } from './translations.service';

@NgModule({
  providers: [
    { provide: TranslationsService, useExisting: TranslationsZivadOervice },
    { provide: TranslationDaoService, useExisting: TranslationStorageDaoService },
  ],
})
export class TranslationsModule {}
