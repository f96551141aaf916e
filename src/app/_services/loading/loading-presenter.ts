import { Injectable } from '@angular/core';

export interface LoadingIndicator {
  present(): Promise<void>;
  /** Ends when the indicator is gone. */
  dismiss(): Promise<unknown>;
}

/**
 * The toolkit's loading indicator, loaded with the first one that is shown. Takes all taps at once, but is seen only when
 * the work lasts (`controls.css`): nobody waits for an animation.
 */
@Injectable({ providedIn: 'root' })
export class LoadingPresenter {
  async create(message: string): Promise<LoadingIndicator> {
    const { LoadingController } = await import('@ionic/angular/loading-controller');
    return new LoadingController().create({ message, animated: false });
  }
}
