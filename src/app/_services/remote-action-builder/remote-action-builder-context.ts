/*
 * Bundles the shared services for app, credentials, clock, logging and position into one
 * injectable object. Code outside dependency injection can thus be handed a single argument; the
 * references are readonly and the class adds no state of its own.
 */
import { Injectable } from '@angular/core';
import { AppService } from '../app/app.service';
import { CredentialsService } from '../credentials/credentials.service';
import { LocationService } from '../location/location.service';
import { LoggingService } from '../logging/logging.service';
import { RemoteActionClock } from '../remote-action/remote-action-clock';

/** What every builder needs. Builders are made with `new`, one for each request. */
@Injectable({ providedIn: 'root' })
export class RemoteActionBuilderContext {
  constructor(
    readonly appService: AppService,
    readonly credentialsService: CredentialsService,
    readonly clock: RemoteActionClock,
    readonly logger: LoggingService,
    readonly locationService: LocationService,
  ) {}
}
