/*
 * Tests what a tap on a file sets off, depending on the file's state and the device. The opener is
 * built by hand from stubs that write their calls to one list, and an error ends up there as its
 * message. Each case compares that whole list, so an extra, absent or misplaced step fails it.
 */
import type { NavController } from '@ionic/angular/nav-controller';
import { BehaviorSubject } from 'rxjs';
import { SilentLogger } from '../../../testing/silent-logger';
import { AppParameter } from '../../_model/app-parameter';
import { ExtFile, ExtFileDownloadStatus as STATUS } from '../../_model/ext-file';
import type { ActionInterpreterService } from '../../_services/action-interpreter/action-interpreter.service';
import type { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import type { ExtFilesService } from '../../_services/ext-files/ext-files.service';
import type { PreferencesService } from '../../_services/preferences/preferences.service';
import { ExtFileOpener } from './ext-file-opener.service';

/**
 * What differs from a device with default parameters, a copy of the file and no choice of a pin.
 */
interface Device {
  parameters?: object;
  hasCopy?: boolean;
  choosesPin?: boolean;
  /** Of what shows the plan. */
  failure?: string;
}

/** What happens on a tap, in order. */
async function tap(
  file: object,
  { parameters, hasCopy = true, choosesPin, failure }: Device = {},
): Promise<string[]> {
  const happened: string[] = [];
  // Returns the stub, not the entry: the text is added when the opener calls it.
  const note = (what: string) => async () => void happened.push(what);
  const extFiles: Partial<ExtFilesService> = {
    downloadExtFileManual: note('download'),
    deleteExtFileLocally: note('delete'),
    // Answers without leaving an entry, so the expected lists do not show that the copy was
    // checked.
    checkDownloadedAndUpdate: async () => hasCopy,
  };
  const opener = new ExtFileOpener(
    new SilentLogger(),
    extFiles as ExtFilesService,
    { markFileAsRead: note('read') } as Partial<PreferencesService> as PreferencesService,
    {
      appParameters$: new BehaviorSubject(new AppParameter(parameters)),
    } as Partial<AppParameterService> as AppParameterService,
    {
      executeAction: async ({ target, params }) => void happened.push(`${target} ${JSON.stringify(params)}`),
    } as Partial<ActionInterpreterService> as ActionInterpreterService,
    {
      navigateForward: async (address) => {
        // Thrown before the address is noted: a page that failed to open does not appear in the
        // list.
        if (failure) throw new Error(failure);
        // push gives the new length, which is above zero, so this notes the address and resolves
        // to true in one step.
        return happened.push(String(address)) > 0;
      },
    } as Partial<NavController> as NavController,
  );
  // Waits for the opener to finish or fail before the list is returned, so the message of an error
  // stands after the steps that came before it.
  await opener
    .open(
      ExtFile.fromDto({ id: 7, dispname: 'File', fileextension: 'pdf', ...file }),
      choosesPin ? note('choice of a pin') : undefined,
    )
    .catch((error: Error) => happened.push(error.message));
  return happened;
}

/**
 * The file's id is the number 7, but the action receives it as text.
 */
const OPENED = 'open_extfile {"extfileid":"7"}';
const PLAN_PAGE = '/feature/planmarker/7';
/**
 * Cases spread this and then override single properties, such as the extension or the state.
 */
const PLAN = { enableplanmarker: true, downloadStatus: STATUS.DOWNLOADED };
const PLANS_AS_DOCUMENTS = { parameters: { 'kezmc.planmarker.defaultopenassimpleview': true } };

// Columns are the name, the file, the device and the expected steps. A tap that starts a download
// does not mark the file as read. A plan whose copy is gone has it deleted and fails, with no
// download in the same tap; while a download is running, nothing is deleted.
it.each<[string, object, Device, string[]]>([
  ['nothing for a file that must not be downloaded', { downloadStatus: STATUS.NOT_AVAILABLE }, {}, []],
  ['a download without a state', {}, {}, ['download']],
  ['a download when there was none', { downloadStatus: STATUS.NOT_DOWNLOADED }, {}, ['download']],
  ['a download after a failed one', { downloadStatus: STATUS.FAILED_DOWNLOAD }, {}, ['download']],
  ['a download of a deleted copy', { downloadStatus: STATUS.DELETED }, {}, ['download']],
  ['no second download', { downloadStatus: STATUS.DOWNLOADING }, {}, ['read']],
  ['the document', { downloadStatus: STATUS.DOWNLOADED }, {}, ['read', OPENED]],
  ['the plan', PLAN, {}, ['read', PLAN_PAGE]],
  ['the plan as a document', PLAN, PLANS_AS_DOCUMENTS, ['read', OPENED]],
  [
    'the choice of a pin, also where plans open as documents',
    PLAN,
    { ...PLANS_AS_DOCUMENTS, choosesPin: true },
    ['read', 'choice of a pin'],
  ],
  ['nothing for a plan that is no PDF', { ...PLAN, fileextension: 'png' }, {}, ['read']],
  [
    'a failure, and later a new download, for a plan whose copy is gone',
    PLAN,
    { hasCopy: false },
    ['read', 'delete', 'extfilelocalfilenotfoundorvalid'],
  ],
  ['a failure that leaves the copy of the plan alone', PLAN, { failure: 'no page' }, ['read', 'no page']],
  [
    'nothing that would disturb the running download of a plan',
    { ...PLAN, downloadStatus: STATUS.DOWNLOADING },
    { hasCopy: false },
    ['read'],
  ],
])('a tap brings %s', async (_, file, device, expected) => {
  expect(await tap(file, device)).toEqual(expected);
});
