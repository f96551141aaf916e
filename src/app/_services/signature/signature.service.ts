import { Injectable, Type } from '@angular/core';
import { BlockingModalService } from '../blocking-modal/blocking-modal.service';
import { LoadingService } from '../loading/loading.service';
import { underIndicator } from '../loading/under-indicator';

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

@Injectable({ providedIn: 'root' })
export class SignatureService {
  private readonly loadPad: () => Promise<Type<unknown> | undefined>;

  constructor(
    loadingService: LoadingService,
    private readonly modals: BlockingModalService,
  ) {
    this.loadPad = underIndicator(loadingService, async () => {
      const { SignatureComponent } = await import('../../_components/signature/signature.component');
      return SignatureComponent;
    });
  }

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
    const pad = await this.loadPad();
    return pad && (await this.modals.ask<SignatureResult>(pad, inputs)).data;
  }
}
