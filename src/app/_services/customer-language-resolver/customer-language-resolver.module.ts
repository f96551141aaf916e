/*
 * Collects the language resolvers in one list under the LanguageResolver token. A further resolver
 * only has to join LANGUAGE_RESOLVERS, and must be injectable itself because of useExisting.
 */
import { NgModule, Type } from '@angular/core';
import { BranchCustom1Resolver } from './branch-custom1-resolver';
import { CustomerLanguageResolverService } from './customer-language-resolver.service';
import { LanguageResolver } from './language-resolver';

const LANGUAGE_RESOLVERS: Type<LanguageResolver>[] = [BranchCustom1Resolver];

@NgModule({
  providers: [
    CustomerLanguageResolverService,
    ...LANGUAGE_RESOLVERS.map((resolver) => ({
      provide: LanguageResolver,
      useExisting: resolver,
      multi: true,
    })),
  ],
})
export class CustomerLanguageResolverModule {}
