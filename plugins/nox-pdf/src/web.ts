/*
 * Browser side of the PDF viewer: both calls ignore their options, write a line to the console and
 * resolve.
 */
import { WebPlugin } from '@capacitor/core';
import type { NOXPdfPlugin } from './definitions';

export class NOXPdfWeb extends WebPlugin implements NOXPdfPlugin {
  async viewPdf(): Promise<void> {
    console.log('NOXPdfWeb viewPdf called - not implemented in web');
  }

  async openStorePage(): Promise<void> {
    console.log('NOXPdfWeb openStorePage called - not implemented in web');
  }
}
