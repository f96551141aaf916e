import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { QrScanner } from '../../_platform/qr-scanner/qr-scanner';
import { KezErrorHandler } from '../error-handler/kez-error-handler';
import { LoggingService } from '../logging/logging.service';
import { loadedText } from '../texts/texts';

const NAME = 'BarCodeService';

export interface ScannedCode {
  data: string;
}

/** Reads codes with the phone's camera. Whoever asks gets no failure: the user has been told. */
@Injectable({ providedIn: 'root' })
export class BarCodeService {
  constructor(
    private readonly logger: LoggingService,
    private readonly translate: TranslateService,
    private readonly qrScanner: QrScanner,
    private readonly errorHandler: KezErrorHandler,
  ) {}

  get isAvailable(): boolean {
    return this.qrScanner.isAvailable;
  }

  async scanQRCode(infoText?: string): Promise<ScannedCode | undefined> {
    try {
      const instructions = infoText ?? (await loadedText(this.translate, 'SERVICE.BARCODE.SCAN'));
      const data = await this.qrScanner.scan(instructions);
      this.logger.log(NAME, '- scanned data:', data);
      return { data };
    } catch (error) {
      this.logger.error(NAME, '- Failed scanning Barcode:', error);
      await this.errorHandler.handleError(error);
      return undefined;
    }
  }
}
