import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { DeviceAppState } from './device-app-state';

/** Whether the user has the app in front of them. */
@Injectable({ providedIn: 'root', useFactory: () => new DeviceAppState() })
export abstract class AppState {
  abstract readonly isActive: boolean;
  /** Each change from now on. */
  abstract readonly changes$: Observable<boolean>;
}
