import { Injectable } from '@angular/core';
import type { KEZRecord } from '../../_model/kez-record';
import { LoggingService } from '../logging/logging.service';
import { CommittedKeyValuesService } from '../persistence/committed-key-values.service';
import { Resetable } from '../reset/resetable';
import { LocalStatusOverlays } from './local-status-overlays';

export const LOCALSTATUS_SERVICEJOB = 'localstatus_servicejobs';
export const LOCALSTATUS_TOUR = 'localstatus_tours';
export const LOCALSTATUS_ORDERITEM = 'localstatus_orderitem';
export const LOCALSTATUS_CARGOITEM = 'localstatus_cargoitem';
export const LOCALSTATUS_DEFICIENCYTICKET = 'localstatus_deficiencyticket';

const KEYS = [
  LOCALSTATUS_SERVICEJOB,
  LOCALSTATUS_TOUR,
  LOCALSTATUS_ORDERITEM,
  LOCALSTATUS_CARGOITEM,
  LOCALSTATUS_DEFICIENCYTICKET,
] as const;

/** Keeps what the device changed of downloaded objects, so that it lies over every later download. */
@Injectable({ providedIn: 'root' })
export class LocalStatusService implements Resetable {
  readonly serviceName = 'LocalStatusService';

  private readonly opened: { forget(): void }[] = [];

  constructor(
    private readonly logger: LoggingService,
    private readonly keyValues: CommittedKeyValuesService,
  ) {}

  /**
   * For the one storage that saves the objects of the kind.
   * @param attributes names of data-bag members or properties
   */
  open<T extends KEZRecord>(
    key: (typeof KEYS)[number],
    attributes: readonly string[],
  ): LocalStatusOverlays<T> {
    const overlays = new LocalStatusOverlays<T>(this.logger, this.keyValues, key, attributes);
    this.opened.push(overlays);
    return overlays;
  }

  reset(): Promise<void> {
    return this.clear();
  }

  async clear(): Promise<void> {
    for (const key of KEYS) await this.keyValues.store(key, undefined);
    for (const overlays of this.opened) overlays.forget();
  }
}
