/*
 * Binds LocationService to the existing DeviceLocationService, so both tokens give the same
 * instance.
 */
import { NgModule } from '@angular/core';
import { DeviceLocationService } from './device-location.service';
import { LocationService } from './location.service';

@NgModule({ providers: [{ provide: LocationService, useExisting: DeviceLocationService }] })
export class LocationModule {}
