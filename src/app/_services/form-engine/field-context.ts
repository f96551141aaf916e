import type { TranslateService } from '@ngx-translate/core';
import type { KEZObject } from '../../_model/kez-object';
import type { LoggingService } from '../logging/logging.service';
import type { XmlElement } from '../../_util/functions/xml-element';
import type { ZivadOervice } from './zivad-oervice';
import type { AbstractFormField } from './abstract-form-field';
import type { StopJobs } from './stop-jobs';

export interface DynFormConfig {
  /** In pixels. Labels and headings that stay in sight stick below it. */
  stickyHeaderHeight: string | undefined;
}

/** What every field of a form is given. */
export interface FieldContext {
  readonly dynFormConfig: DynFormConfig;
  readonly zivadOervice: Pick<ZivadOervice, 'evaluate'>;
  readonly logger: LoggingService;
  readonly translate: Pick<TranslateService, 'instant'>;
  /** Tells the user. */
  readonly reportFailure: (error: unknown) => void;
  /** What the form is about. */
  readonly object: KEZObject;
  /** Where these are absent, a field takes the jobs that the current stop has now. */
  readonly stopJobs?: StopJobs | undefined;
  /** Makes fields of the elements inside a field. Each repetition needs its own. */
  readonly parse: (elements: readonly XmlElement[]) => AbstractFormField[];
  /** Makes a field once more, for a further repetition. */
  readonly repeat: (field: AbstractFormField) => AbstractFormField;
}
