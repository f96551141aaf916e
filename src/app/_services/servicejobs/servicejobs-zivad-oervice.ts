import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import type { Servicejob } from '../../_model/servicejob';
import { ServicejobsService } from './servicejobs.service';

@Injectable({ providedIn: 'root' })
export class ServicejobsZivadOervice implements Partial<ServicejobsService> {
  readonly serviceName = 'ServicejobsZivadOervice';
  readonly servicejobs$ = new BehaviorSubject<Servicejob[]>([]);
}
