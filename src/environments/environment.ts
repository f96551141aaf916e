import { PersistenceLoggingService } from '../app/_services/logging/persistence-logging.service';

/** The build settings. */
export const environment = {
  loggingService: PersistenceLoggingService,
};
