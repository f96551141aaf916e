/*
 * Drives the app in a browser through its dynamic forms: typing, a computed field, required
 * fields, the customer's signature, sending, and finding unfinished input again. Two forms join
 * the back end's definitions before it starts, and one signed-in phone serves the whole run. The
 * tests depend on their order, because each begins on the page where the one before ended: the
 * second leaves the form that the first reopened, the third types into the note that the second
 * chose, and the fourth leaves that note.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { formDefinitions } from '../tools/backend/data/forms.ts';
import { APP_FOR_TESTS, type Phone, RunningApp } from './lib/app.ts';
import { openForm, signIn } from './lib/roads.ts';
import { untilFilled } from './lib/until.ts';

declare const openPage: (url: string) => Promise<boolean>;
declare const runAction: (action: object) => Promise<void>;

const ID = 900;
const ID_OF_MANY = 901;
/**
 * Shared by both forms. `{1}` in the equation stands for the first name in
 * `formularEquationFields`, so 1.5 hours give a sum of 3.
 */
const FIELDS = `
  <field type="text" name="remark" label="Bemerkung" multiLine="false" required="true"/>
  <field type="text" name="hours" label="Hours" multiLine="false"/>
  <field type="text" name="sum" label="Sum" multiLine="false" formularEquation="{1}*2" formularEquationFields="hours"/>
  <field type="text" name="why" label="Reason" multiLine="false" hiddenIfNot="$hours=0"/>
  <field type="text" name="signer" label="Signer" multiLine="false" previewOnly="true" required="true"/>`;

let app: RunningApp;
let phone: Phone;

/**
 * Changes the imported array in place, so it is called before the back end starts and the phone
 * signs in. The translations travel as a JSON string; through them `Bemerkung` reads `Remark` on
 * the English phone, and the tests find the field by that word.
 */
function define(id: number, name: string, formdata: string): void {
  formDefinitions.push({
    ...{ id, label: name, name, extid: name, expiration: 'REQUEST', formdata },
    ...{ showatfinishdialog: false, isbacksyncing: false, isbacksyncingpdf: false },
    formtranslations: JSON.stringify({ en: { Bemerkung: 'Remark' } }),
  });
}

before(async () => {
  define(ID, 'Visit', `<form showPreview="true">${FIELDS}</form>`);
  define(ID_OF_MANY, 'Note', `<form multiinstance="true">${FIELDS}</form>`);
  app = await RunningApp.start({}, APP_FOR_TESTS);
  phone = await app.phone();
  await signIn(app, phone.page);
});
after(() => app.close());

test('keeps what is typed, has the customer sign and sends the form', async () => {
  await openForm(phone.page, ID);
  const { page } = phone;
  // Sending the empty form must fail first, and the message must carry the translated label.
  await page.getByRole('button', { name: 'Submit' }).click();
  await page.getByText('Remark * is a required field.').waitFor();
  await page.getByLabel('Remark').fill('Pump sealed');
  await page.getByText('is a required field').waitFor({ state: 'detached' });
  // Typed with a decimal comma: 1,5 has to be read as 1.5 for the sum to become 3.
  await page.getByLabel('Hours').fill('1,5');
  await untilFilled(page.getByLabel('Sum'), '3');
  await page.getByRole('button', { name: 'Back' }).click();
  // The form must be gone before the kill, which gives the browser no chance to finish anything.
  // What was typed has to be in storage by then.
  await page.locator('app-dyn-form').waitFor({ state: 'detached' });

  await phone.kill();
  // Switching on launches a new browser, so the `page` taken above is dead and the steps below ask
  // `phone.page` afresh.
  await phone.switchOn();
  await phone.page.getByRole('tab', { name: 'Start' }).waitFor();
  await openForm(phone.page, ID);
  await untilFilled(phone.page.getByLabel('Remark'), 'Pump sealed');
  await phone.page.getByRole('button', { name: 'Submit' }).click();

  const summary = phone.page.locator('app-dyn-form-preview');
  await summary.getByText('Pump sealed').waitFor();
  await summary.getByRole('button', { name: 'Submit' }).click();
  // The form itself let `Signer` pass, as that field belongs to the preview; only here does its
  // absence stop the sending.
  await summary.getByText('Signer * is a required field.').waitFor();
  await summary.getByLabel('Signer').fill('Customer');
  await summary.getByRole('button', { name: 'Submit' }).click();
  await phone.page.locator('app-dyn-form').waitFor({ state: 'detached' });

  // Waits until the back end has the action, so the request for the same endpoint on the next line
  // finds it at once.
  const formdata = await app.receivedForm();
  const [{ body }] = await app.received('dynform');
  assert.equal(body['dynformid'], ID);
  assert.match(String(body['image']), /^iVBOR/);
  // The comparison is strict: `sum` has to arrive as the number 3, not as text.
  assert.deepEqual(
    { remark: formdata['remark'], sum: formdata['sum'], signer: formdata['signer'] },
    { remark: 'Pump sealed', sum: 3, signer: 'Customer' },
  );

  // Once sent, the form opens empty again, so the kept input must not outlive the sending.
  await openForm(phone.page, ID);
  await untilFilled(phone.page.getByLabel('Remark'), '');
});

test('lets the user go on with one of several forms', async () => {
  const { page } = phone;
  const leave = async () => {
    await page.getByRole('button', { name: 'Back' }).click();
    await page.locator('app-dyn-form').waitFor({ state: 'detached' });
  };
  // Opens the choice through the app's own action interpreter, which the page for tests puts on
  // `window`. The action to run on a click is nested as a JSON string. Waiting for the popover to
  // go and the field to come keeps the next step off a page that is still changing.
  const choose = async (name: string | RegExp) => {
    const defaultAction = { type: 'form', target: ID_OF_MANY, params: { targetRef: 'kez/Employee' } };
    const params = { defaultClickAction: JSON.stringify(defaultAction) };
    const action = { type: 'action', target: 'popovermultiinstancedynform', params };
    await page.evaluate((given) => runAction(given), action);
    await page.locator('ion-popover').getByText(name).click();
    await page.locator('ion-popover').waitFor({ state: 'detached' });
    await page.getByLabel('Remark').waitFor();
  };
  await leave();
  await choose('Start new form');
  await page.getByLabel('Remark').fill('First note');
  await leave();
  // The parenthesis tells the entry of the note begun above from the one that starts a new form.
  await choose(/Note \(/);
  await untilFilled(page.getByLabel('Remark'), 'First note');
});

test('goes on with a form when the phone goes back from the page above it', async () => {
  const { page } = phone;
  // Imitates the event of a phone's back button, which the toolkit handles because the page for
  // tests turns `hardwareBackButton` on.
  const pressBack = () => page.evaluate(() => document.dispatchEvent(new Event('backbutton')));
  await page.getByLabel('Remark').fill('Before');
  await page.evaluate(() => openPage('/feature/nox-info'));
  const above = page.locator('app-nox-info');
  await above.waitFor();
  // The form's page stays in the document beneath the new one, but hidden. Hence `attached`: the
  // default would wait for it to become visible.
  await page.locator('app-generic-dyn-form.ion-page-hidden').waitFor({ state: 'attached' });
  // The first press may close only the upper page. The form below must still take input and keep
  // it when the second press leaves it.
  await pressBack();
  await above.waitFor({ state: 'detached' });
  await page.getByLabel('Remark').fill('After');
  await pressBack();
  await page.locator('app-dyn-form').waitFor({ state: 'detached' });
  // Returns through the browser's history instead of the menu, and must show the last text,
  // `After`, not `Before`.
  await page.goBack();
  await page.getByLabel('Remark').waitFor();
  await untilFilled(page.getByLabel('Remark'), 'After');
});

test('finds a form of a job again in the workbook', async () => {
  const { page } = phone;
  await page.getByRole('button', { name: 'Back' }).click();
  await page.locator('app-dyn-form').waitFor({ state: 'detached' });
  await page.getByText('Aufträge').click();
  await page.locator('app-object-select').getByRole('listitem').first().click();
  await page.getByText('Servicerapport').click();
  await page.getByLabel('Work done').fill('Valve replaced');
  // An impatient user gets no further back.
  const back = page.getByRole('button', { name: 'Back' }).last();
  // All three clicks happen in one go inside the page, with no waiting between them as separate
  // Playwright clicks would have. They must lead back one step only, to the menu that offers the
  // next entry.
  await back.evaluate((button: HTMLElement) => [1, 2, 3].forEach(() => button.click()));
  await page.locator('app-dyn-form').waitFor({ state: 'detached' });
  await page.getByText('Arbeitsmappe').click();
  await page.locator('app-dyn-form-overview').getByRole('button', { name: 'Servicerapport' }).click();
  await untilFilled(page.getByLabel('Work done'), 'Valve replaced');
});
