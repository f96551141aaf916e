/*
 * Offers the camera scanner to the rest of the app, for any code or for QR codes only. Both public
 * methods end in scan, which gets the texts, waits for the scanner and wraps what it read. A
 * failure on this way is logged and given to the error handler, and the caller gets undefined.
 */
import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BarcodeScanner } from '../../_platform/barcode-scanner/barcode-scanner';
import { messageOf } from '../../_util/functions/error-details';
import { KezErrorHandler } from '../error-handler/kez-error-handler';
import { LoggingService } from '../logging/logging.service';
import { loadedText } from '../texts/texts';

const NAME = 'BarCodeService';

export interface ScannedCode {
  data: string;
}

/** Reads codes with the device's camera. Whoever asks gets no failure: the user has been told. */
@Injectable({ providedIn: 'root' })
export class BarCodeService {
  constructor(
    private readonly logger: LoggingService,
    private readonly translate: TranslateService,
    private readonly barcodeScanner: BarcodeScanner,
    private readonly errorHandler: KezErrorHandler,
  ) {}

  get isAvailable(): boolean {
    return this.barcodeScanner.isAvailable;
  }

  /** @param infoText finished text that tells what to scan */
  scanBarcode(infoText?: string): Promise<ScannedCode | undefined> {
    return this.scan(false, infoText);
  }

  scanQRCode(infoText?: string): Promise<ScannedCode | undefined> {
    return this.scan(true, infoText);
  }

  private async scan(qrCodesOnly: boolean, infoText?: string): Promise<ScannedCode | undefined> {
    try {
      // Inside the try, so that a failure to load texts is handled like one of the scanner. Only a
      // missing infoText is replaced; an empty one is used as it is.
      const instructions = infoText ?? (await loadedText(this.translate, 'SERVICE.BARCODE.SCAN'));
      const cancel = await loadedText(this.translate, 'COMMON.ALERT.CANCEL');
      const data = await this.barcodeScanner.scan({ instructions, cancel, qrCodesOnly });
      this.logger.log(NAME, '- scanned data:', data);
      return { data };
    } catch (error) {
      this.logger.error(NAME, '- Failed scanning Barcode:', messageOf(error));
      // Awaited: the caller goes on only when the handler is done.
      await this.errorHandler.handleError(error);
      return undefined;
    }
  }
}
