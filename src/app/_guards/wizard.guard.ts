import { inject } from '@angular/core';
import { type CanActivateFn, Router } from '@angular/router';
import { RemoteActionBuilderService } from '../_services/remote-action-builder/remote-action-builder.service';

/** Who loads the wizard anew, or comes back to it through the browser's history, finds the menu in its place. */
export const wizardGuard: CanActivateFn = () =>
  inject(RemoteActionBuilderService).mayShow() || inject(Router).parseUrl('/tabbar');
