/*
 * Checks the signature field through whole test forms: XML attributes and stored values go in, and
 * the form's values, the shown element and the alerts come out. The preferences are replaced by a
 * map and the signature and file services by mocks, which beforeEach renews, so no test sees what
 * another one stored. Two forms opened within one test do share the map.
 */
import { TestForm } from '../../../../../testing/form-fields';
import { ShownAlerts } from '../../../../../testing/shown-alerts';
import { AlertPresenter } from '../../../../_services/alert/alert-presenter';
import { FileManagerService } from '../../../../_services/file-manager/file-manager.service';
import { PreferencesService, StoredSignature } from '../../../../_services/preferences/preferences.service';
import { SignatureService } from '../../../../_services/signature/signature.service';
import { SignatureFormField } from './signature-form-field';

/**
 * Has no end yet: open() adds further attributes and closes the element.
 */
const FIELD = '<field type="signature" name="sign" label="Customer" required="true" ';
const ANNA = { image: '#file:signatures/1700000000000.png', timestamp: 1700000000000 };

let remembered: Map<string, StoredSignature | undefined>;
let alerts: ShownAlerts;
const requestSignature = vi.fn<SignatureService['requestSignature']>();
const getFile = vi.fn<FileManagerService['getFile']>();

beforeEach(() => {
  remembered = new Map();
  alerts = new ShownAlerts();
  requestSignature.mockReset();
  getFile.mockReset().mockResolvedValue('iVBOR');
});

function open(attributes = '', stored?: Record<string, unknown>) {
  const preferences: Partial<PreferencesService> = {
    getStoredSignatureWithKey: async (key) => remembered.get(key),
    storeSignatureWithKey: async (key, signature) => void remembered.set(key, signature),
    addFilesToDelete: async () => undefined,
  };
  return TestForm.open(`${FIELD} ${attributes}/>`, {
    stored,
    providers: [
      { provide: PreferencesService, useValue: preferences },
      { provide: SignatureService, useValue: { requestSignature } },
      { provide: FileManagerService, useValue: { getFile } },
      { provide: AlertPresenter, useValue: alerts },
    ],
  });
}

it('reads the feedback options by their places', async () => {
  const form = await open(
    'feedbackOptions="happy,sad,skull" feedbackValues="good" feedbackReasonType=",bad"',
  );
  // The lists are paired by index: 'happy' gets 'good' and the empty first type, 'sad' finds no
  // value but 'bad', and 'skull' is beyond the end of both. A missing value becomes empty text, a
  // missing type stays undefined.
  expect(form.field('sign', SignatureFormField).feedbackMatrix).toEqual([
    { icon: 'happy', value: 'good', reasontype: '' },
    { icon: 'sad', value: '', reasontype: 'bad' },
    { icon: 'skull', value: '', reasontype: undefined },
  ]);
  // True as there are options, not because somebody signed.
  expect(form.values).toMatchObject({ sign: true });
});

it('has somebody sign, shows the signature and lets it be deleted', async () => {
  const form = await open('note="Thanks" orientation="PORTRAIT"');
  const { element, settled } = await form.show('sign', { showValidationErrors: true });
  expect(element.querySelector('[role=alert]')).not.toBeNull();

  // The first request ends without a result, so the required field has to stay invalid.
  requestSignature.mockResolvedValueOnce(undefined);
  element.querySelector('button')?.click();
  await settled();
  expect(form.group.valid()).toBe(false);

  requestSignature.mockResolvedValueOnce({
    filepath: 'signatures/1800000000000.png',
    feedback: { icon: 'sad', value: 'bad' },
    reasonId: 7,
  });
  element.querySelector('button')?.click();
  // Signing and reading the file are both asynchronous, hence the wait; the text from getFile ends
  // up in the data URL.
  await vi.waitFor(() => expect(element.querySelector('img')?.src).toBe('data:image/png;base64,iVBOR'));
  expect(requestSignature).toHaveBeenCalledWith('Thanks', 'PORTRAIT', [], false, undefined);
  // The field's own name tells whether feedback options are defined, so it is false here even
  // though feedback came along.
  expect(form.values).toMatchObject({
    sign: false,
    sign_invertedimage: '#file:signatures/1800000000000.png',
    sign_tstamp: expect.any(Number) as number,
    sign_feedbackicon: 'sad',
    sign_feedbackvalue: 'bad',
    sign_reasonid: 7,
  });
  expect(form.group.valid()).toBe(true);

  element.querySelector('ion-button')?.dispatchEvent(new Event('click'));
  // Deleting waits for the confirmation in the alert.
  await vi.waitFor(() => alerts.tap('Ok'));
  await vi.waitFor(() => expect(element.querySelector('button')).not.toBeNull());
  // Deleting clears the image and its time but not the feedback, so the reason 7 is still there.
  expect(form.values).toMatchObject({ sign_invertedimage: undefined, sign_reasonid: 7 });
});

it('keeps the signature that there is when a new one could not be stored', async () => {
  const form = await open('', { sign: false, sign_invertedimage: ANNA.image });
  // There is no filepath, so sign() returns before it touches the image or the feedback.
  form.field('sign', SignatureFormField).sign({ feedback: { icon: 'happy', value: 'good' } });
  expect(form.values).toMatchObject({ sign_invertedimage: ANNA.image, sign_feedbackicon: undefined });
});

it('starts a new form with the last signature under its key', async () => {
  const attributes = 'saveSignatureWithKey="driver"';
  const first = await open(attributes);
  first.field('sign', SignatureFormField).sign({ filepath: 'signatures/1700000000000.png' });
  // sign() does not wait for the preferences, so the second form may be opened only once the entry
  // is in the map.
  await vi.waitFor(() => expect(remembered.get('driver')?.image).toBe(ANNA.image));
  expect((await open(attributes)).values).toMatchObject({ sign_invertedimage: ANNA.image });
});

it.each([
  ['a form that is only shown or sent', '', false, undefined],
  ['a form that is edited', '', true, ANNA.image],
  ['an edited form that asks for feedback', 'feedbackOptions="happy"', true, undefined],
])('in %s that was left unsigned, shows of the last signature: %s', async (_, more, isEdited, expected) => {
  remembered.set('driver', ANNA);
  // The stored values hold the field's name but no image: this is a form that was left unsigned.
  // In the row with feedback, sign is true.
  const form = await open(`saveSignatureWithKey="driver" ${more}`, { sign: more !== '' });
  if (isEdited) form.startEditing();
  expect(form.values['sign_invertedimage']).toBe(expected);
});

it('never replaces a stored signature by the last one', async () => {
  remembered.set('driver', { image: '#file:signatures/1900000000000.png', timestamp: 1 });
  const form = await open('saveSignatureWithKey="driver"', { sign: false, sign_invertedimage: ANNA.image });
  form.startEditing();
  // startEditing() finds an image and leaves it; the time is undefined because the stored values
  // had none, and it is not taken from the remembered signature.
  expect(form.values).toMatchObject({ sign_invertedimage: ANNA.image, sign_tstamp: undefined });
});

it('says in the summary that there is no signature, and lets one that cannot be read be taken again', async () => {
  const form = await open('', { sign: false, sign_invertedimage: ANNA.image });
  getFile.mockRejectedValue(new Error('gone'));
  const { element } = await form.show('sign');
  // The control still holds the reference, but without a picture the button to sign is offered
  // again.
  await vi.waitFor(() => expect(element.querySelector('button')).not.toBeNull());
  expect(alerts.last.subHeader).toBe('Die Unterschrift konnte nicht geladen werden.');
  form.field('sign', SignatureFormField).control?.set(undefined);
  const summary = await form.show('sign', { isPreview: true });
  expect(summary.element.textContent).toContain('Keine Unterschrift vorhanden');
});
