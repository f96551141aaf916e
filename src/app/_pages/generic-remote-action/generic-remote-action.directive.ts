import { Directive, inject, ViewContainerRef } from '@angular/core';

/** Where the wizard creates its screens. */
@Directive({ selector: '[remote-action-step]' })
export class GenericRemoteActionDirective {
  readonly viewContainerRef = inject(ViewContainerRef);
}
