/*
 * Shows the token page in a blocking modal and settles once that is closed.
 */
import { Injectable } from '@angular/core';
import { TokenIdPagePresenter } from '../../_services/app/token-id-page-presenter';
import { BlockingModalService } from '../../_services/blocking-modal/blocking-modal.service';

@Injectable({ providedIn: 'root' })
export class TokenIdPageModal implements TokenIdPagePresenter {
  constructor(private readonly blockingModal: BlockingModalService) {}

  async present(): Promise<void> {
    const { TokenIdPage } = await import('./token-id.page');
    // `closed` comes wrapped in an object: returned bare, the promise would already be awaited
    // here, together with `open`.
    const { closed } = await this.blockingModal.open(TokenIdPage);
    await closed;
  }
}
