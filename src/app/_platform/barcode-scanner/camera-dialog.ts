/*
 * Lays a modal dialog with the live camera picture over the page and looks for a code in it again
 * and again. `readCode` lets two things compete: the loop that inspects the video, and the closing
 * of the dialog by button, keyboard or history. The first to finish decides between the code's
 * text and a cancellation, and the dialog is removed either way. The camera stream belongs to the
 * caller, who has to stop it.
 */
import { NOXUtils } from '../../_util/nox-utils';
import { BarcodeError } from './barcode-error';
import type { ScanOptions } from './barcode-scanner';
import { createCodeDetector } from './code-detector';

const PAUSE_BETWEEN_LOOKS_MS = 100;

/**
 * Fixed markup without any of the options. Their texts are set later as text content, so
 * characters such as < in them are shown and not parsed.
 */
const CONTENT = `
  <style>
    .camera-dialog {
      width: 100%;
      height: 100%;
      max-width: none;
      max-height: none;
      padding: 0;
      border: 0;
      background: black;
      color: white;
    }
    .camera-dialog video {
      width: 100%;
      height: 100%;
      object-fit: cover;
    }
    .camera-dialog p,
    .camera-dialog button {
      position: absolute;
      inset-inline: 16px;
      margin: 0;
      padding: 12px;
      border: 0;
      border-radius: 8px;
      background: rgb(0 0 0 / 70%);
      color: inherit;
      font: inherit;
      text-align: center;
    }
    .camera-dialog p {
      top: calc(16px + env(safe-area-inset-top));
    }
    .camera-dialog button {
      bottom: calc(16px + env(safe-area-inset-bottom));
    }
  </style>
  <video autoplay muted playsinline></video>
  <p></p>
  <button type="button"></button>
`;

/** Shows what the camera sees over the whole app until a code is in the picture or the user has enough. */
export class CameraDialog {
  private readonly dialog = document.createElement('dialog');
  /**
   * Settles on the dialog's `close` event, so each way of closing it counts the same.
   */
  private readonly closed: Promise<void>;

  constructor(
    private readonly camera: MediaStream,
    private readonly options: ScanOptions,
  ) {
    this.dialog.className = 'camera-dialog';
    this.dialog.innerHTML = CONTENT;
    this.closed = new Promise((resolve) => this.dialog.addEventListener('close', () => resolve()));
  }

  /** Fails with `BarcodeError.CANCELLED` when the user closes it. */
  async readCode(): Promise<string> {
    const video = this.open();
    const leave = () => this.dialog.close();
    // Going back in the history closes the dialog, which would otherwise stay on top of the page
    // behind it.
    window.addEventListener('popstate', leave);
    try {
      // Closing wins at once, even while the detector is still loading or busy with a picture. The
      // loser's later rejection does no harm, as the race has already handled it.
      return await Promise.race([this.watch(video), this.closed.then(failCancelled)]);
    } finally {
      window.removeEventListener('popstate', leave);
      // Does nothing if the dialog is closed already. After a failure it also makes sure that the
      // loop in `watch` finds the dialog closed and ends.
      this.dialog.close();
      this.dialog.remove();
    }
  }

  private open(): HTMLVideoElement {
    const { instructions, cancel } = this.options;
    const video = find(this.dialog, 'video');
    const button = find(this.dialog, 'button');
    video.srcObject = this.camera;
    find(this.dialog, 'p').textContent = instructions;
    this.dialog.setAttribute('aria-label', instructions);
    button.textContent = cancel;
    button.addEventListener('click', () => this.dialog.close());
    document.body.append(this.dialog);
    // Must follow the append: `showModal` throws for a dialog that is not in the document.
    this.dialog.showModal();
    return video;
  }

  private async watch(video: HTMLVideoElement): Promise<string> {
    const detector = await createCodeDetector(this.options.qrCodesOnly);
    while (this.dialog.open) {
      // Until the first frame has arrived there is no picture to inspect, and `detect` could fail;
      // such a round just waits.
      const isShowing = video.readyState >= HTMLMediaElement.HAVE_CURRENT_DATA;
      // With several codes in the picture, the first one reported is taken.
      const [code] = isShowing ? await detector.detect(video) : [];
      if (code) return code.rawValue;
      await NOXUtils.wait(PAUSE_BETWEEN_LOOKS_MS);
    }
    return failCancelled();
  }
}

/**
 * Returns never, so it serves both as the callback that turns closing into a rejection and as the
 * last statement of `watch`.
 */
function failCancelled(): never {
  throw new Error(BarcodeError.CANCELLED);
}

function find<K extends keyof HTMLElementTagNameMap>(parent: HTMLElement, tag: K): HTMLElementTagNameMap[K] {
  const element = parent.querySelector(tag);
  if (!element) throw new Error(`The dialog has no ${tag}`);
  return element;
}
