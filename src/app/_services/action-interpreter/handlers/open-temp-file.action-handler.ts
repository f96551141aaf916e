/*
 * Opens a file from the folder for temporary files in the document viewer. Format, file name and
 * title all come from the action's parameters. A format that the viewer cannot open ends the
 * action without a message, whereas a file name with a path separator is an error.
 */
import { Injectable } from '@angular/core';
import { toText } from '../../../_util/functions/values';
import { canOpenInDocumentViewer } from '../../../_util/nox-extfile-utils/nox-extfile-utils';
import { AppParameterService } from '../../app-parameter/app-parameter.service';
import { PdfOpenerService } from '../../ext-files/pdf-opener.service';
import { FOLDER_TEMP } from '../../file-manager/file-manager.service';
import { ActionHandler, ActionParams } from '../action-handler';

/** Shows a document that was downloaded to be looked at once. */
@Injectable({ providedIn: 'root' })
export class OpenTempFileActionHandler implements ActionHandler {
  constructor(
    private readonly appParameterService: AppParameterService,
    private readonly pdfOpener: PdfOpenerService,
  ) {}

  async executeAction(params: ActionParams): Promise<void> {
    const parameters = this.appParameterService.appParameters$.value;
    if (!canOpenInDocumentViewer(toText(params?.['format']), parameters)) return;
    const pdfPath = toText(params?.['filename']);
    // Actions also come with codes that anybody can print.
    if (/[\\/]/.test(pdfPath)) throw new Error(`Not the name of a temporary file: ${pdfPath}`);
    const title = toText(params?.['displayname']);
    // Each part is encoded by itself, so a slash in the title does not add a segment to the route:
    // "a b.pdf" with the title "Q1/Q2" becomes "a%20b.pdf/Q1%2FQ2".
    const address = [pdfPath, title].map(encodeURIComponent).join('/');
    await this.pdfOpener.open(
      { pdfPath, title, customFolder: FOLDER_TEMP },
      `/feature/tempfileviewer/${address}`,
    );
  }
}
