/*
 * Checks fields that show or carry data instead of asking for it: lists, job information,
 * paragraphs, separators and the tour that is taken over. Services are replaced by small fixed
 * objects, so the expected values follow from the jobs, branches and team set up here. Most tests
 * compare what the form stores with what it shows, since the two differ on purpose for several of
 * these fields.
 */
import { BehaviorSubject } from 'rxjs';
import { KEZObject } from '../../../_model/kez-object';
import { BranchesService } from '../../../_services/branches/branches.service';
import { ClientStateService } from '../../../_services/client-state/client-state.service';
import { EmployeeService } from '../../../_services/employee/employee.service';
import { ServicejobsService } from '../../../_services/servicejobs/servicejobs.service';
import { TestForm } from '../../../../testing/form-fields';

const object = (id: number, label: string, more: object = {}) =>
  Object.assign(new KEZObject(id, undefined, label, 'kez/Any'), more);

const shop = object(1, 'Shop', { location: object(5, 'Bern') });
const depot = object(2, 'Depot', { location: object(6, '') });
/**
 * First and fourth share a branch, to show that it is listed once, and the second has none. The
 * databags differ in what they hold, with a null number in the second.
 */
const JOBS = [
  object(1, 'First', { leadingBranch: shop, branch: shop, databag: { id: 1, label: 'First', nr: 'A' } }),
  object(2, 'Second', { leadingBranch: undefined, databag: { id: 2, label: 'Second', nr: null } }),
  object(3, 'Third', { leadingBranch: depot, databag: {} }),
  object(4, 'Fourth', { leadingBranch: shop, databag: {} }),
];

/**
 * By default the state names neither tour nor stop. A tour yields all four jobs, a stop only the
 * first two.
 */
const open = (xml: string, { state = {}, stored = {}, team = [object(1, 'Anna')] } = {}) =>
  TestForm.open(xml, {
    stored,
    placeholders: { '#firm': 'Company' },
    providers: [
      { provide: ClientStateService, useValue: { theState: new BehaviorSubject(state) } },
      {
        provide: ServicejobsService,
        useValue: {
          getServiceJobsForTourId: () => JOBS,
          getServiceJobsForTourStopId: () => JOBS.slice(0, 2),
        },
      },
      {
        provide: BranchesService,
        useValue: { getBranchById: (id: unknown) => [shop, depot].find((branch) => branch.id === id) },
      },
      { provide: EmployeeService, useValue: { team$: new BehaviorSubject(team) } },
    ],
  });

const value = (text: string) => ({ value: text });

it('lists each branch of the tour once, and the team', async () => {
  const form = await open(
    `<field type="list" name="stops" optionListSource="tourbranchlist"/>
     <field type="list" name="team" optionListSource="currentteam"/>
     <field type="list" name="none" optionListSource="cars"/>`,
    { state: { tourId: { kezId: 1 } }, stored: { team: 'not a list' } },
  );
  // The depot's location has an empty label, so its entry gets no dash. A stored value that is not
  // a list gives way to the current team, and an unknown source gives an empty list.
  expect(form.values).toMatchObject({
    stops: [
      { title: value('Shop'), text: value('Bern'), label: value('Shop - Bern') },
      { title: value('Depot'), label: value('Depot') },
    ],
    team: [{ title: value('Anna'), label: value('Anna') }],
    none: [],
  });
  const { element } = await form.show('stops');
  expect([...element.querySelectorAll('li')].map(({ textContent }) => textContent.trim())).toEqual([
    'ShopBern',
    'Depot',
  ]);
});

it('shows the submitted list until the form is edited again', async () => {
  const stored = { team: [{ title: value('Ben'), label: value('Ben') }] };
  const form = await open('<field type="list" name="team" optionListSource="currentteam"/>', { stored });
  expect(form.values).toMatchObject(stored);
  // Until here Ben stays, although the team now consists of Anna; editing rebuilds the list from
  // the current source.
  form.fields[0]?.startEditing();
  expect(form.values).toMatchObject({ team: [{ title: value('Anna') }] });
});

const SOURCE = 'dataSource="localaffectedjobkezidlist"';

// The value is JSON text. A missing branch or a null number leaves its key out, so the second job
// becomes {} when only nr is asked for. Without a stop or a source the list is empty, and the
// stored text is replaced in each case.
it.each([
  [SOURCE, { tourStopId: {} }, '[{"id":1,"label":"First","branchid":1},{"id":2,"label":"Second"}]'],
  [`${SOURCE} fieldNames="nr"`, { tourStopId: {} }, '[{"nr":"A","branchid":1},{}]'],
  [SOURCE, {}, '[]'],
  ['', { tourStopId: {} }, '[]'],
])('tells with %s the jobs of the stop %o', async (attributes, state, expected) => {
  const xml = `<field type="hiddenobjinfo" name="jobs" ${attributes}/>`;
  const form = await open(xml, { state, stored: { jobs: 'stored' } });
  expect(form.values).toMatchObject({ jobs: expected });
  expect((await form.show('jobs')).element.textContent).toBe('');
});

it('sends the text of a paragraph and shows it as it is now', async () => {
  const form = await open('<field type="paragraph" name="firm" defValue="#firm" align="center"/>', {
    stored: { firm: 'Former company' },
  });
  // The stored text wins in the values, while the view resolves the placeholder afresh.
  expect(form.values).toMatchObject({ firm: 'Former company' });
  expect((await form.show('firm')).element.textContent.trim()).toBe('Company');
});

// The three sizes are the margin above, the margin below and the height of the bar. A transparent
// bar has no height but keeps its margins, and the preview uses tighter ones.
it.each([
  ['color="#transparent" topMargin="8"', {}, ['8px', '16px', '0px']],
  ['', { isPreview: true }, ['4px', '4px', '3px']],
])('leaves with %s and %o the space %o', async (attributes, inputs, expected) => {
  const form = await open(`<field type="separator" name="bar" ${attributes}/>`);
  const style = (await form.show('bar', inputs)).element.querySelector('div')?.style;
  expect([style?.marginTop, style?.marginBottom, style?.height]).toEqual(expected);
  // A separator has nothing to answer, so its name must not turn up among the values.
  expect(form.values).not.toHaveProperty('bar');
});

it('carries the value of the tour that is taken over without showing it', async () => {
  const form = await open('<field type="takeovertour" name="tour" defValue="7" label="Tour"/>');
  // The default is carried as text, not as a number, and the label stays hidden too.
  expect(form.values).toMatchObject({ tour: '7' });
  expect((await form.show('tour')).element.textContent).toBe('');
});
