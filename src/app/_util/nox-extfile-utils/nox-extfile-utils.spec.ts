/*
 * Checks which icon and viewer a file format gets, and which icon a download state gets. Each
 * format runs through the icon lookup and both viewer checks, first with default parameters and
 * then with the viewer setting off.
 */
import { findGlyph } from '../icon-sets';
import { AppParameter } from '../../_model/app-parameter';
import { ExtFile, ExtFileDownloadStatus } from '../../_model/ext-file';
import {
  canOpenInDocumentViewer,
  canOpenInPhotoViewer,
  getIconForFileExtension,
  getIconLibraryForFileExtension,
  getIconForFormPdf,
  getStatusIconForExtFile,
  getStatusIconLibraryForExtFile,
} from './nox-extfile-utils';

// Pdf and JPG show that upper case does not matter. A zip and a missing extension match no format
// and get the general icon.
it.each([
  ['Pdf', 'file-pdf', 'document'],
  ['JPG', 'file-image', 'photo'],
  ['gif', 'file-image', 'photo'],
  ['xlsx', 'file-excel', undefined],
  ['csv', 'file-csv', undefined],
  ['docx', 'file-word', undefined],
  ['ppt', 'file-powerpoint', undefined],
  ['m4p', 'file-video', undefined],
  ['wav', 'file-audio', undefined],
  ['zip', 'file-alt', undefined],
  [undefined, 'file-alt', undefined],
])('a file of the format %s has the icon %s and opens in the viewer: %s', async (format, icon, viewer) => {
  expect(getIconForFileExtension(format)).toBe(icon);
  // The name must also exist in the icon set, which comparing strings alone cannot tell.
  expect(await findGlyph(getIconLibraryForFileExtension(format), icon)).toBeDefined();
  const parameters = new AppParameter();
  expect(canOpenInDocumentViewer(format, parameters)).toBe(viewer === 'document');
  expect(canOpenInPhotoViewer(format, parameters)).toBe(viewer === 'photo');
  // One setting rules both viewers: canOpenInApp wants it to be exactly true before it looks at
  // the extension.
  const switchedOff = new AppParameter({ 'kezmc.extfiles.usedocumentviewer': false });
  expect(canOpenInDocumentViewer(format, switchedOff) || canOpenInPhotoViewer(format, switchedOff)).toBe(
    false,
  );
});

it.each([
  [undefined, 'cloud-download', undefined],
  [ExtFileDownloadStatus.DOWNLOADING, 'crescent', 'spinner'],
  [ExtFileDownloadStatus.FAILED_DOWNLOAD, 'warning-outline', undefined],
  [ExtFileDownloadStatus.DOWNLOADED, undefined, undefined],
])('a file in the state %s shows %s', (downloadStatus, icon, library) => {
  // The undefined row builds a file without a status, which still gets the download icon because
  // the map has an entry for undefined. DOWNLOADED has no entry.
  const file = ExtFile.fromDto(downloadStatus ? { downloadStatus } : {});
  expect([getStatusIconForExtFile(file), getStatusIconLibraryForExtFile(file)]).toEqual([icon, library]);
});

it('has an icon for the PDF of a form whether it is there or not', () => {
  // No PDF, one without a status, and a downloaded one, whose missing status icon gives way to
  // document-attach.
  const icons = [
    undefined,
    ExtFile.fromDto({}),
    ExtFile.fromDto({ downloadStatus: ExtFileDownloadStatus.DOWNLOADED }),
  ].map(getIconForFormPdf);
  expect(icons).toEqual(['hourglass', 'cloud-download', 'document-attach']);
});
