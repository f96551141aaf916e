import { Injectable } from '@angular/core';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { AppService } from '../app/app.service';
import { ClientStateService } from '../client-state/client-state.service';
import { CredentialsService } from '../credentials/credentials.service';
import { EmployeeService } from '../employee/employee.service';
import { JobSectionsService } from '../job-section/job-sections.service';
import { LocationService } from '../location/location.service';
import { LoggingService } from '../logging/logging.service';
import { RemoteActionClock } from '../remote-action/remote-action-clock';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { RemoteActionBuilderContext } from './remote-action-builder-context';

/** What the builders with screens need, and what they read of the working day. */
@Injectable({ providedIn: 'root' })
export class PageBuilderContext extends RemoteActionBuilderContext {
  constructor(
    appService: AppService,
    credentialsService: CredentialsService,
    clock: RemoteActionClock,
    logger: LoggingService,
    locationService: LocationService,
    readonly clientStateService: ClientStateService,
    readonly servicejobsService: ServicejobsService,
    readonly employeeService: EmployeeService,
    readonly jobSectionsService: JobSectionsService,
    readonly appParameterService: AppParameterService,
  ) {
    super(appService, credentialsService, clock, logger, locationService);
  }

  /** The value of a flag, or the default when it is absent or no truth value. */
  isTrue(parameter: string, defaultValue = false): boolean {
    return (
      this.appParameterService.appParameters$.value?.getBooleanParameter(parameter, defaultValue) ??
      defaultValue
    );
  }

  /** Some flags are also on when they are 1. */
  isTrueOrOne(parameter: string): boolean {
    return this.isTrue(parameter) || Number(this.appParameterService.appParameters$.value?.[parameter]) === 1;
  }

  /** The value taken as a condition. */
  isSet(parameter: string): boolean {
    return Boolean(this.appParameterService.appParameters$.value?.[parameter]);
  }
}
