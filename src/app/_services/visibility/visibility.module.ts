import { NgModule, Type } from '@angular/core';
import { AlwaysVisibilityService } from './rules/always.visibility-rule';
import { VisibilityRuleService } from './visibility-rule.service';

const VISIBILITY_RULES: Type<VisibilityRuleService>[] = [AlwaysVisibilityService];

@NgModule({
  providers: VISIBILITY_RULES.map((rule) => ({
    provide: VisibilityRuleService,
    useExisting: rule,
    multi: true,
  })),
})
export class VisibilityModule {}
