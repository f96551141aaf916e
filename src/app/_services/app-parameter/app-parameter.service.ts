import { BehaviorSubject } from 'rxjs';
import type { AppParameter } from '../../_model/app-parameter';
import type { LabelFormatSettings } from '../../_model/label-format-settings';
import type { InitializeStatus } from '../initialize/initialize-aware';

/** The configuration that the back end gives the app. */
export abstract class AppParameterService {
  abstract readonly initializeStatus$: BehaviorSubject<InitializeStatus>;
  /** Absent until it is read, and after a change of user. */
  abstract readonly appParameters$: BehaviorSubject<AppParameter | undefined>;
  /** How lists show objects of a type such as "kez/Branch". */
  abstract getFormatLabelForObject(objRef: string | undefined): LabelFormatSettings | undefined;
  abstract getGroupingInfoForObject(
    objRef: string | undefined,
  ): { attribute: unknown; prefix: unknown } | undefined;
}
