import type { BarcodeDetector } from 'barcode-detector/ponyfill';

type DetectorClass = typeof BarcodeDetector;
export type CodeDetector = Pick<BarcodeDetector, 'detect'>;

/** Angular copies it beside the app: the package would fetch it from a foreign server. */
const READER_FILE = 'zxing_reader.wasm';

/** The browser's own reader where it has one for QR codes, else one that is fetched at the first scan. */
export async function createCodeDetector(qrCodesOnly: boolean): Promise<CodeDetector> {
  const Detector = (await findOwnDetector()) ?? (await loadDetector());
  return new Detector(qrCodesOnly ? { formats: ['qr_code'] } : undefined);
}

async function findOwnDetector(): Promise<DetectorClass | undefined> {
  const { BarcodeDetector } = globalThis as { BarcodeDetector?: DetectorClass };
  // Some systems have the class but nothing behind it.
  const formats = await BarcodeDetector?.getSupportedFormats();
  return formats?.includes('qr_code') ? BarcodeDetector : undefined;
}

async function loadDetector(): Promise<DetectorClass> {
  const { BarcodeDetector, prepareZXingModule } = await import('barcode-detector/ponyfill');
  prepareZXingModule({ overrides: { locateFile: () => new URL(READER_FILE, document.baseURI).href } });
  return BarcodeDetector;
}
