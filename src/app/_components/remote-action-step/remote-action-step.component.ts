import { Directive } from '@angular/core';
import { Subject } from 'rxjs';
import type { RemoteActionDataValue } from '../../_model/remote-action-data-value';
import type { RemoteActionLabel } from '../../_services/remote-action-builder/remote-action-label';
import { KEZComponent } from '../../_util/kez-component';

export type RemoteActionStepNavigationType = 'NEXT' | 'BACK' | 'SEND';

export interface RemoteActionStepNavigation {
  navType: RemoteActionStepNavigationType;
  values?: RemoteActionLabel[];
}

/**
 * Base of the wizard's screens. The wizard leaves the page before it reads the values, so a screen keeps them in its
 * fields and signals, never only in its view.
 */
@Directive({ host: { class: 'app-remote-action-step' } })
export abstract class RemoteActionStepComponent extends KEZComponent {
  /** The wizard takes the first event and no other. */
  readonly navigation = new Subject<RemoteActionStepNavigation>();
  /** Set before `ngOnInit`, like all that a builder sets. */
  isLast = false;

  /** What the user entered. Asked once, after the screen is confirmed. */
  abstract getDataValues(): Promise<RemoteActionDataValue[]>;

  isValid(): boolean {
    return true;
  }

  /** Ends the screen: its main button does so, or a tap on an entry of its list. */
  confirm(values?: RemoteActionLabel[]): void {
    this.logger.log(
      'RemoteActionStepComponent',
      this.isLast ? '- send was requested.' : '- next Page should be shown.',
    );
    this.navigation.next({ navType: this.isLast ? 'SEND' : 'NEXT', ...(values && { values }) });
  }
}
