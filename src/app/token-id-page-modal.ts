/*
 * Shows the token page in a blocking modal and loads its code on demand. `present` settles after
 * the modal has closed, not when it opens.
 */
import { Injectable } from '@angular/core';
import { BlockingModalService } from './_services/blocking-modal/blocking-modal.service';
import { TokenIdPagePresenter } from './token-id-page-presenter';

@Injectable({ providedIn: 'root' })
export class TokenIdPageModal implements TokenIdPagePresenter {
  constructor(private readonly blockingModal: BlockingModalService) {}

  async present(): Promise<void> {
    const { TokenIdPage } = await import('./_pages/token-id/token-id.page');
    const { closed } = await this.blockingModal.open(TokenIdPage);
    await closed;
  }
}
