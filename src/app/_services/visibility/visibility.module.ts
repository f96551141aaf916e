/*
 * Gathers the visibility rules under one injection token, from which the visibility service
 * receives them as a list and picks one by name. The rules are root services of their own; this
 * module only makes them available together. It must be part of the injector that creates the
 * visibility service, or the token has no provider there.
 */
import { NgModule, Type } from '@angular/core';
import { AlwaysVisibilityService } from './rules/always.visibility-rule';
import { BranchHasPhotodocuPhotos } from './rules/branch-has-photodocu-photos.visibility-rule';
import { CanDoRestingVisibilityService } from './rules/can-do-resting-break.visibility-rule';
import { CanDoSteeringBreakVisibilityService } from './rules/can-do-steering-break.visibility-rule';
import { HasActiveTourVisibilityService } from './rules/has-active-tour.visibility-rule';
import { HasDeliveryItemsVisibilityService } from './rules/has-delivery-items.visibility-rule';
import { HasNoActiveTourVisibilityService } from './rules/has-no-active-tour.visibility-rule';
import { HasPeripheralsVisibilityService } from './rules/has-peripherals.visibility-rule';
import { HasReturnItemsVisibilityService } from './rules/has-return-items.visibility-rule';
import { HasVIPOnTourVisibilityService } from './rules/has-vip-on-tour.visibility-rule';
import { IsNormalTourVisibilityService } from './rules/is-normal-tour.visibility-rule';
import { IsNotPassengerVisibilityService } from './rules/is-not-passenger.visibility-rule';
import { IsOnRestingBreakVisibilityService } from './rules/is-on-resting-break.visibility-rule';
import { IsOnSteeringBreakVisibilityService } from './rules/is-on-steering-break.visibility-rule';
import { IsPassengerVisibilityService } from './rules/is-passenger.visibility-rule';
import { IsQuickTourVisibilityService } from './rules/is-quick-tour.visibility-rule';
import { NeedsAppGPSVisibilityService } from './rules/needs-app-gps.visibility-rule';
import { NeedsCashingVisibilityService } from './rules/needs-cashing.visibility-rule';
import { NeverVisibilityService } from './rules/never.visibility-rule';
import { SjobTypeVisibilityService } from './rules/sjob-type.visibility-rule';
import { VisibilityRuleService } from './visibility-rule.service';

/**
 * A new rule has to be added here, or menus that name it stay hidden with a warning in the log.
 * The order matters only if two rules share a name: the search stops at the first match.
 */
const VISIBILITY_RULES: Type<VisibilityRuleService>[] = [
  AlwaysVisibilityService,
  NeverVisibilityService,
  HasActiveTourVisibilityService,
  HasNoActiveTourVisibilityService,
  HasVIPOnTourVisibilityService,
  BranchHasPhotodocuPhotos,
  HasPeripheralsVisibilityService,
  NeedsAppGPSVisibilityService,
  IsPassengerVisibilityService,
  IsNotPassengerVisibilityService,
  SjobTypeVisibilityService,
  IsNormalTourVisibilityService,
  IsQuickTourVisibilityService,
  NeedsCashingVisibilityService,
  CanDoSteeringBreakVisibilityService,
  CanDoRestingVisibilityService,
  IsOnSteeringBreakVisibilityService,
  IsOnRestingBreakVisibilityService,
  HasDeliveryItemsVisibilityService,
  HasReturnItemsVisibilityService,
];

@NgModule({
  providers: VISIBILITY_RULES.map((rule) => ({
    provide: VisibilityRuleService,
    useExisting: rule,
    multi: true,
  })),
})
export class VisibilityModule {}
