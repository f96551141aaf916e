import { Injectable } from '@angular/core';
import { isDict } from '../../_util/functions/values';
import { BlockingModalService } from '../blocking-modal/blocking-modal.service';
import { LoadingService } from '../loading/loading.service';

/** An icon by which the signer says how satisfied they are. */
export interface FeedbackOption {
  icon: string;
  value: string;
  /** Picking it asks for one of the reasons of this type. */
  reasontype?: string | undefined;
}

export interface SignatureResult {
  /** Absent when the signature could not be stored. */
  filepath?: string | undefined;
  feedback?: FeedbackOption | undefined;
  reasonId?: number | undefined;
}

/** With what the pad closes. */
export type SignatureAnswer = SignatureResult | { canceled: true };

@Injectable({ providedIn: 'root' })
export class SignatureService {
  constructor(
    private readonly loadingService: LoadingService,
    private readonly modals: BlockingModalService,
  ) {}

  /**
   * Nothing when the user cancels.
   * @param orientation "PORTRAIT", or anything else for landscape
   */
  async requestSignature(
    note?: string,
    orientation?: string,
    feedbackMatrix: readonly FeedbackOption[] = [],
    closeOnFeedback = false,
    feedbackDescriptionText?: string,
  ): Promise<SignatureResult | undefined> {
    const inputs = { note, orientation, feedbackMatrix, closeOnFeedback, feedbackDescriptionText };
    const { data } = (await (await this.open(inputs)).closed) as { data?: SignatureAnswer };
    return !isDict(data) || 'canceled' in data ? undefined : data;
  }

  private async open(inputs: Record<string, unknown>): Promise<{ closed: Promise<unknown> }> {
    await this.loadingService.showLoading();
    try {
      const { SignatureComponent } = await import('../../_components/signature/signature.component');
      return await this.modals.open(SignatureComponent, undefined, inputs);
    } finally {
      await this.loadingService.dismissLoading();
    }
  }
}
