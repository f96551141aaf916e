/*
 * Checks where the address of the mail field comes from, when it holds the form back, and for
 * which job or branch it is remembered. Every test opens a form with a text field, a checkbox and
 * the mail field. The services are replaced by fakes that write each update to a list, so a test
 * can tell an update from none at all.
 */
import { TestForm } from '../../../../../testing/form-fields';
import { Branch } from '../../../../_model/branch';
import { Servicejob } from '../../../../_model/servicejob';
import { BranchesService } from '../../../../_services/branches/branches.service';
import { restoreAsEntered } from '../../../../_services/form-engine/form-group';
import { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import { MailDistributeFormField } from './mail-distribute-form-field';

const job = Servicejob.fromDto({ id: 500, label: 'Job', validmail: 'job@a.example' });
/**
 * Branches 70 and 71 each have their own id in the address, which shows in a test whose address
 * was taken.
 */
const branches = [70, 71].map((id) =>
  Branch.fromDto({ id, label: 'B', location: { id: 1, label: 'L' }, email: `${id}@a.example` }),
);

/**
 * Stored values are optional; the form always belongs to the job above.
 */
async function open(attributes: string, stored?: Record<string, unknown>) {
  const remembered: unknown[] = [];
  const form = await TestForm.open(
    `<field name="site" type="text"/><field name="on" type="checkbox"/>
    <field name="mail" type="maildistribute" ${attributes}/>`,
    {
      object: job,
      stored,
      providers: [
        {
          provide: ServicejobsService,
          useValue: {
            getServiceJobById: () => job,
            // A job is recorded by its address alone, a branch below as a pair of id and address.
            // The entry is there as soon as onPreSend resolves, although that does not wait for
            // the update, because the code up to this call runs without a pause.
            updateServicejob: async ({ validmail }: Servicejob) => remembered.push(validmail),
          },
        },
        {
          provide: BranchesService,
          useValue: {
            getBranchById: ({ kezId }: { kezId: number }) => branches.find(({ id }) => id.kezId === kezId),
            updateBranch: async ({ id, email }: Branch) => remembered.push([id.kezId, email]),
          },
        },
      ],
    },
  );
  return { form, remembered, field: form.field('mail', MailDistributeFormField) };
}

// Nothing set means enabled. The default 'false' switches off, a stored true wins over that
// default, and a stored false counts even with an empty address.
it.each([
  ['', {}, false],
  ['defValue="false"', {}, true],
  ['defValue="false"', { mail_enabled: true }, false],
  ['', { mail: '', mail_enabled: false }, true],
])('keeps the form back with %s and %j: %s', async (attributes, stored, isAborted) => {
  const { field } = await open(attributes, stored);
  expect(field.shouldAbortDistribution()).toBe(isAborted);
});

it('begins with the address of the job, and remembers another one', async () => {
  const { form, field, remembered } = await open('required="true"');
  expect(form.values['mail']).toBe('job@a.example');
  // The address is still the one of the job, so this first call records nothing.
  await field.onPreSend();
  field.control?.set('new@a.example');
  await field.onPreSend();
  expect(remembered).toEqual(['new@a.example']);
});

// The branch is named from the start, but the switch is off, so address, id and reference all stay
// undefined until it is turned on.
it('follows the branch that another field names, as long as it is switched on', async () => {
  const { form, field, remembered } = await open(
    'objRef="kez/Branch" objIdFieldName="site" activeIfField="on"',
    {
      site: 70,
    },
  );
  const state = () => [form.values['mail'], form.values['mail_objid'], form.values['mail_objref']];
  expect(state()).toEqual([undefined, undefined, undefined]);
  form.group.get('on')?.patch(true);
  expect(state()).toEqual(['70@a.example', 70, 'kez/Branch']);
  // What is typed replaces the address of the branch but leaves its id, so the new address is
  // remembered for branch 70.
  field.control?.set('typed@a.example');
  expect(state()[0]).toBe('typed@a.example');
  await field.onPreSend();
  expect(remembered).toEqual([[70, 'typed@a.example']]);
  // Switching off with the same branch clears all three values.
  form.group.get('on')?.patch(false);
  expect(state()).toEqual([undefined, undefined, undefined]);
  // The switch is still off here, yet the new branch brings its address.
  form.group.get('site')?.patch(71);
  expect(state()).toEqual(['71@a.example', 71, 'kez/Branch']);
});

it('waits for a change of the branch when nothing switches it', async () => {
  const { form } = await open('objRef="kez/Branch" objIdFieldName="site"', {
    site: 70,
    mail: 'typed@a.example',
  });
  // Branch 70 has another address, but without a switch the one that was stored stays until the
  // branch changes.
  expect(form.values['mail']).toBe('typed@a.example');
  form.group.get('site')?.patch(71);
  expect(form.values['mail']).toBe('71@a.example');
});

it('is sent for the branch that was stored when nobody opens the form again', async () => {
  const { form, field, remembered } = await open('objRef="kez/Branch" objIdFieldName="site"');
  const stored = { mail: 'typed@a.example', mail_objid: 70, mail_objref: 'kez/Branch' };
  // The values are put back without setting the form up again. The field site is empty here, so
  // branch 70 can only come from the stored mail_objid.
  restoreAsEntered(form.fields, form.group, stored);
  expect(form.values).toMatchObject(stored);
  await field.onPreSend();
  expect(remembered).toEqual([[70, 'typed@a.example']]);
});
