/*
 * Registers the validators for actions that the server requires of the user. `multi` collects them
 * under one token as an array, in which `RequiredUserActionValidatorService` looks for the first
 * with the type of the action.
 */
import { NgModule, Type } from '@angular/core';
import { RequiredUserActionValidator } from './required-user-action-validator';
import { PhotodocRequiredUserAction } from './required-user-actions/photodoc.required-user-action';
import { TourEachDayFormRequiredUserAction } from './required-user-actions/tour-each-day-form.required-user-action';

/** One per type. */
const VALIDATORS: Type<RequiredUserActionValidator>[] = [
  PhotodocRequiredUserAction,
  TourEachDayFormRequiredUserAction,
];

/**
 * A second validator of the same type would never be reached, and an action whose type has none
 * counts as settled.
 */
@NgModule({
  providers: VALIDATORS.map((validator) => ({
    provide: RequiredUserActionValidator,
    useExisting: validator,
    multi: true,
  })),
})
export class RequiredUserActionValidatorModule {}
