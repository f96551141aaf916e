import type { Branch } from '../../_model/branch';
import type { Menu } from '../../_model/menu-definition';
import type { Servicejob } from '../../_model/servicejob';
import type { Tour } from '../../_model/tour';
import type { TourStop } from '../../_model/tour-stop';

/** The stop at which a delivery ends. */
export interface StopVisit {
  readonly tour: Tour | undefined;
  readonly tourStop: TourStop;
  readonly jobs: readonly Servicejob[];
  /** The customer of the first job. */
  readonly branch: Branch | undefined;
  readonly menu: Menu | undefined;
}
