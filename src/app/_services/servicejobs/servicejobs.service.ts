import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import type { KEZObject } from '../../_model/kez-object';

export interface Servicejob extends KEZObject {
  /** The customer site at which the work is done. */
  readonly branch?: KEZObject | undefined;
}

/** The jobs that are on the device: none until a download of jobs publishes them here. */
@Injectable({ providedIn: 'root' })
export class ServicejobsService {
  readonly servicejobs$ = new BehaviorSubject<Servicejob[]>([]);
}
