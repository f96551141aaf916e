/*
 * Exercises the advice field through a test form with fixed stops, jobs and placeholders in place
 * of the real services. Each test opens the field in one of its two modes, with or without a
 * stored advice, starts editing and then checks the values or the rendered summary. Together they
 * cover filling the template, offering and ticking stops, and what happens to stored data.
 */
import { BehaviorSubject } from 'rxjs';
import { TestForm } from '../../../../../testing/form-fields';
import { Servicejob } from '../../../../_model/servicejob';
import { TourStop } from '../../../../_model/tour-stop';
import { BranchesService } from '../../../../_services/branches/branches.service';
import { ClientStateService } from '../../../../_services/client-state/client-state.service';
import { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import { TourStopsService } from '../../../../_services/tour-stop/tour-stops.service';
import { AvisoFormField } from './aviso-form-field';

/**
 * The doubled backslash leaves a literal backslash and n in the definition, which the field turns
 * into a line break. [MIN] stands twice in the body and once in the subject, to show that only its
 * first place in the body is filled. The second reason has no subject.
 */
const OPTIONS = `
  <options><name>Late</name><reasoncode>LATE</reasoncode>
    <message subject="[MIN] late">
      Dear customer,\\nwe arrive [MIN] minutes late on [DAY] ([WHY]). [MIN]
    </message>
    <templateparams><label>Minutes</label><placeholder>[MIN]</placeholder><defvalue>30</defvalue>
      <type>input</type></templateparams>
    <templateparams><placeholder>[DAY]</placeholder><type>placeholder</type>
      <placeholderkey>#curDate</placeholderkey></templateparams>
    <templateparams><placeholder>[WHY]</placeholder><defvalue>traffic</defvalue><type>select</type></templateparams>
  </options>
  <options><name>Early</name><reasoncode>EARLY</reasoncode><message>Soon</message></options>`;

/**
 * Status 40 counts as finished here and 20 as open. Stop 93 has one job of each, so it is still to
 * come, and its place in the tour is 3, the smaller of 3 and 9.
 */
const jobs = [
  { id: 1, status: 40, tourordernumber: 1, stop: 91 },
  { id: 2, status: 20, tourordernumber: 7, stop: 92 },
  { id: 3, status: 20, tourordernumber: 3, stop: 93 },
  { id: 4, status: 40, tourordernumber: 9, stop: 93 },
].map(({ stop, ...dto }) => Servicejob.fromDto({ ...dto, label: 'J', tourstop: { id: stop, label: 'S' } }));
/**
 * The order differs from the tour on purpose: Last has place 7 and Next place 3. Empty has no
 * jobs, hence none that is open, and is not offered.
 */
const stops = [
  { id: 91, label: 'Done', sjidlist: '1' },
  { id: 92, label: 'Last', sjidlist: '2' },
  { id: 93, label: 'Next', sjidlist: '3_4' },
  { id: 94, label: 'Empty', sjidlist: '' },
].map((dto) => TourStop.fromDto(dto));

/**
 * The current stop is always the third one, Next, whatever id is asked for. The value of #curDate
 * contains $&, which a plain string replacement would expand to the matched text.
 */
async function open(attributes: string, stored?: unknown) {
  const form = await TestForm.open(
    `<field name="advice" type="aviso" required="true" ${attributes}>${OPTIONS}</field>`,
    {
      stored: stored ? { advice: stored } : undefined,
      placeholders: { '#curDate': '5$&' },
      providers: [
        { provide: ClientStateService, useValue: { theState: new BehaviorSubject({ tourStopId: {} }) } },
        {
          provide: TourStopsService,
          useValue: { getTourStopById: () => stops[2], getTourStopsByTourId: () => stops },
        },
        {
          provide: ServicejobsService,
          useValue: {
            // Picks the jobs by the stop they point to, independently of the stop's own sjidlist.
            getServiceJobsForTourStopId: ({ kezId }: { kezId: number }) =>
              jobs.filter(({ tourStop }) => tourStop?.id.kezId === kezId),
          },
        },
        { provide: BranchesService, useValue: { getBranchById: () => undefined } },
      ],
    },
  );
  return { form, field: form.field('advice', AvisoFormField) };
}

it('fills the first message in for the current stop, each place once and as typed', async () => {
  const { form, field } = await open('mode="current"');
  form.startEditing();
  // The trailing [MIN] is expected to stay, because each parameter replaces one occurrence only.
  const message = (minutes: string) =>
    `Dear customer,\nwe arrive ${minutes} minutes late on 5$& (traffic). [MIN]`;
  // Starting to edit has ticked the current stop and chosen the first reason. The subject is taken
  // over unfilled.
  expect(form.values['advice']).toEqual({ jobids: '3_4', message: message('30'), subject: '[MIN] late' });
  const [minutes] = field.options[0]?.templateParams ?? [];
  // An emptied input must not fall back to the default 30.
  if (minutes) field.setValue(minutes, '');
  expect(field.messageControl.value).toBe(message(''));
  field.choose(field.options[1]);
  // The second reason sets the subject to undefined, and as the field is required, the group
  // becomes invalid although stop and message are set.
  expect([field.messageControl.value, form.group.valid()]).toEqual(['Soon', false]);
});

it('offers the stops that are still to come, in the order of the tour', async () => {
  const { form, field } = await open('mode="select"');
  form.startEditing();
  // Done is finished and not ticked, so two of the four stops remain, with place 3 before place 7.
  const [next, last] = field.recipients();
  // Invalid at first, since in this mode starting to edit ticks nobody.
  expect([next?.name, last?.name, field.recipients().length, form.group.valid()]).toEqual([
    'Next',
    'Last',
    2,
    false,
  ]);
  // Ticks in reverse, which shows that the value keeps the order of ticking: commas separate
  // stops, underscores the jobs of one stop.
  for (const recipient of [last, next]) if (recipient) field.tick(recipient, true);
  expect(field.sjobsControl.value).toBe('2,3_4');
  if (last) field.tick(last, false);
  expect(field.sjobsControl.value).toBe('3_4');
});

it('keeps a stored advice until another reason is chosen, and shows that in the summary', async () => {
  // Job 8 belongs to no stop, but job 2 still identifies Last. Job 1 identifies Done, which is
  // finished and appears only because it is ticked.
  const stored = { jobids: '2_8,1', message: 'As agreed', subject: 'Late' };
  const { form } = await open('mode="select"', stored);
  form.startEditing();
  expect(form.values['advice']).toEqual(stored);
  const { element } = await form.show('advice', { isPreview: true });
  // The summary follows the tour, so Done precedes Last although it was stored after it.
  expect(element.textContent).toMatch(/Done[^]*Last[^]*As agreed/);
  expect(element.textContent).not.toContain('Next');
  expect(element.querySelectorAll('ion-select, ion-input, ion-checkbox')).toHaveLength(0);
});

it('goes to the stop that is current now, not to the one at which it was begun', async () => {
  const { form } = await open('mode="current"', { jobids: '2', message: 'Soon', subject: 'S' });
  // The stored job 2 shares nothing with the current stop's 3_4, so the recipient is replaced. The
  // message is set already and therefore stays.
  form.startEditing();
  expect(form.values['advice']).toMatchObject({ jobids: '3_4', message: 'Soon' });
});
