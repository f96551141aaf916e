/*
 * Bundles the services that forms work with and passes itself to `FormSession.open`, so that a
 * session can take what it needs from this one object and need not have it injected.
 */
import { Injectable } from '@angular/core';
import { BadgesService } from '../badges/badges.service';
import { DataTasksService } from '../data-tasks/data-tasks.service';
import { DynFormParserService } from '../dyn-form-parser/dyn-form-parser.service';
import { FileManagerService } from '../file-manager/file-manager.service';
import { LoggingService } from '../logging/logging.service';
import { DynFormsService } from './dyn-forms.service';
import { FormOptions, FormSession } from './form-session';
import { FormSubmission } from './form-submission';

/** Opens forms to be filled in, shown or only sent. */
@Injectable({ providedIn: 'root' })
export class FormSessions {
  /**
   * Public on purpose: the whole object goes to `FormSession`, which could not read private
   * fields.
   */
  constructor(
    readonly logger: LoggingService,
    readonly dynForms: DynFormsService,
    readonly parser: DynFormParserService,
    readonly dataTasks: DataTasksService,
    readonly badges: BadgesService,
    readonly submission: FormSubmission,
    readonly files: FileManagerService,
  ) {}

  open(options: FormOptions): Promise<FormSession> {
    return FormSession.open(this, options);
  }
}
