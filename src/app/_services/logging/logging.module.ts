/*
 * Binds both abstract logging classes to instances that already exist, so asking for the abstract
 * or the concrete class gives the same object.
 */
import { NgModule } from '@angular/core';
import { environment } from '../../../environments/environment';
import { LoggingDaoService } from './logging-dao.service';
import { LoggingDbDaoService } from './logging-db-dao.service';
import { LoggingService } from './logging.service';

@NgModule({
  providers: [
    { provide: LoggingService, useExisting: environment.loggingService },
    { provide: LoggingDaoService, useExisting: LoggingDbDaoService },
  ],
})
export class LoggingModule {}
