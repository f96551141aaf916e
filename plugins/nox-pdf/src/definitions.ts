export interface ViewPdfOptions {
  /** Name of the file in the folder "extFiles" of the download area. */
  pdfPath: string;
  title: string;
  /** Label of the viewer's back button (iOS). */
  backLabel?: string;
  /** The external viewer app (Android). */
  packageName?: string;
  /** Takes the place of "extFiles". */
  customFolder?: string;
}

export interface NOXPdfPlugin {
  /** Fails with the message "extfilelocalfilenotfoundorvalid" or "externalviewernotinstalled". */
  viewPdf(options: ViewPdfOptions): Promise<void>;
  /** Opens the page of an app in the platform's app store. */
  openStorePage(options: { packageName: string }): Promise<void>;
}
