/*
 * Checks the select field against made-up lists of the device: what the sources offer with and
 * without a filter, what is stored when an option is chosen, and what stays visible once an option
 * is gone. The services are plain objects with a BehaviorSubject per list, as the sources read
 * their current value. The last test replaces the modal service and plays through a cancelled and
 * a confirmed opening.
 */
import { BehaviorSubject } from 'rxjs';
import { BranchesService } from '../../../../_services/branches/branches.service';
import { BlockingModalService } from '../../../../_services/blocking-modal/blocking-modal.service';
import { CarsService } from '../../../../_services/cars/cars.service';
import { EmployeeService } from '../../../../_services/employee/employee.service';
import { ReasonsService } from '../../../../_services/reasons/reasons.service';
import { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import { WorktypesService } from '../../../../_services/worktypes/worktypes.service';
import { KEZObject } from '../../../../_model/kez-object';
import { TestForm } from '../../../../../testing/form-fields';
import { SelectFormField } from './select-form-field';

const object = (id: number, label: string, more: object = {}) =>
  Object.assign(new KEZObject(id, undefined, label, 'kez/Any'), more);
const list = (...values: unknown[]) => new BehaviorSubject(values);

/**
 * The test of 'team' sorts this very array in place, so it may stand in either order later; the
 * other expectations don't depend on it because the employee lists are sorted by text.
 */
const team = [object(7, 'Zoe'), object(8, 'Ben')];
/**
 * Another object than the one in the team, with the same number 7, so 'otheremployees' has to
 * leave it out by number and not by identity.
 */
const me = object(7, 'Zoe');

/**
 * The data hold the edge cases: codes as the number 5 and as the text '6', a branch without
 * branchType, and a status of 0.
 */
const SERVICES = [
  {
    provide: WorktypesService,
    useValue: {
      worktypes$: list(
        object(1, 'Driving', { shortname: 'A' }),
        object(2, 'Building', { shortname: 'B', isteamplanningenabled: true }),
        object(3, 'Other', { shortname: '' }),
      ),
    },
  },
  {
    provide: ReasonsService,
    useValue: { reasons$: list(object(1, 'Broken', { code: 5 }), object(2, 'Late', { code: '6' })) },
  },
  {
    provide: EmployeeService,
    useValue: {
      team$: new BehaviorSubject(team),
      employees$: list(object(9, 'Mia')),
      me$: new BehaviorSubject(me),
    },
  },
  {
    provide: BranchesService,
    useValue: {
      branches$: list(
        object(1, 'West', { branchType: object(3, 'Shop') }),
        object(2, 'East'),
        object(4, 'Ost', { branchType: object(3, 'Shop') }),
      ),
    },
  },
  {
    provide: ServicejobsService,
    useValue: { servicejobs$: list(object(2, 'Pump', { status: 20 }), object(1, 'Boiler', { status: 0 })) },
  },
  {
    provide: CarsService,
    useValue: {
      cars$: list(object(12, 'Van', { isTrailer: false }), object(11, 'Trailer', { isTrailer: true })),
    },
  },
];

const open = (attributes: string, options = '', stored = {}, more: typeof SERVICES = []) =>
  TestForm.open(`<field type="select" name="a" ${attributes}>${options}</field>`, {
    stored,
    providers: [...SERVICES, ...more],
  });

// Each row has the source, the filter and the expected values and labels in turn. 'B,A,B, A' shows
// that the filter sets the order, that a repeated B counts once and that ' A' with its blank finds
// nothing. '6, 5 ,x' is read as numbers instead, so 5 is found despite its blanks. 'Cars' is no
// known name, as case counts, and offers nothing.
it.each([
  ['teamplannedworktypes', undefined, ['B', 'Building']],
  ['worktypes', undefined, ['A', 'Driving', 'B', 'Building', '', 'Other']],
  ['worktypes', 'B,A,B, A', ['B', 'Building', 'A', 'Driving']],
  ['worktypes', '', ['', 'Other']],
  ['reasonlist', '6, 5 ,x', ['6', 'Late', 5, 'Broken']],
  ['branches', undefined, [2, 'East', 4, 'Ost', 1, 'West']],
  ['branches', '3', [4, 'Ost', 1, 'West']],
  ['servicejobs', undefined, [1, 'Boiler', 2, 'Pump']],
  ['servicejobs', '', [1, 'Boiler']],
  [
    'deficiencycodes',
    undefined,
    ['COMPLAINT', 'Reklamation', 'DEFECT', 'Mangel', 'NOTE', 'Notiz', 'TASK', 'Aufgabe'],
  ],
  ['deficiencystatus', undefined, [10, 'Offen', 20, 'In Bearbeitung', 30, 'In Prüfung', 40, 'Erledigt']],
  ['deficiencypriority', undefined, [10, 'Niedrig', 20, 'Mittel', 30, 'Hoch']],
  ['employees', undefined, [8, 'Ben', 9, 'Mia', 7, 'Zoe']],
  ['otheremployees', undefined, [8, 'Ben', 9, 'Mia']],
  ['team', undefined, [8, 'Ben', 7, 'Zoe']],
  ['cars', undefined, [12, 'Van', 11, 'Trailer']],
  ['maincars', undefined, [12, 'Van']],
  ['trailercars', undefined, [11, 'Trailer']],
  ['Cars', undefined, []],
])('offers from "%s" with the filter %o: %o', async (source, filter, expected) => {
  // Without a filter the attribute is left out altogether, because one that is present but empty
  // already filters.
  const attribute = filter === undefined ? '' : `optionListFilter="${filter}"`;
  const form = await open(`optionListSource="${source}" ${attribute}`, '<option value="ignored"/>');
  const { options } = form.field('a', SelectFormField);
  expect(options.flatMap(({ value, label }) => [value, label])).toEqual(expected);
});

const CARS = 'optionListSource="cars"';

it('stores the text of the chosen option, for digits only when the option is a text', async () => {
  const form = await open(`${CARS} defValue="12"`);
  // The text '12' from the definition isn't the number 12 of the car, so no label is found yet;
  // choosing the option below stores the number and the label.
  expect(form.values).toMatchObject({ a: '12', a_selecteddisplayname: undefined });
  const { element } = await form.show('a');
  element.querySelector('ion-select')?.dispatchEvent(new CustomEvent('ionChange', { detail: { value: 12 } }));
  expect(form.values).toMatchObject({ a: 12, a_selecteddisplayname: 'Van' });
});

it('still shows the text of an option that the list no longer has', async () => {
  const form = await open(CARS, '', { a: 99, a_selecteddisplayname: 'Sold van' });
  expect(form.values).toMatchObject({ a: 99, a_selecteddisplayname: 'Sold van' });
  const { element } = await form.show('a');
  expect(Reflect.get(element.querySelector('ion-select') ?? {}, 'selectedText')).toBe('Sold van');
});

it('offers an empty choice first', async () => {
  // The second option has no label and shows its value instead.
  const options = '<option value="1" label="One"/><option value="2"/>';
  const { element } = await (
    await open('emptySelection="true" emptySelectionLabel="None"', options)
  ).show('a');
  const shown = [...element.querySelectorAll('ion-select-option')];
  expect(shown.map((option) => [Reflect.get(option, 'value') as unknown, option.textContent.trim()])).toEqual(
    [
      [null, 'None'],
      ['1', 'One'],
      ['2', '2'],
    ],
  );
});

it('shows several values in the summary', async () => {
  const form = await open('multiple="true"', '', { a: ['x', 'y'] });
  expect((await form.show('a', { isPreview: true })).element.textContent).toMatch(/x, ?y/);
});

it('takes from the long list what was tapped there, once the user confirms it', async () => {
  const roles = ['cancel', 'confirm', 'confirm'];
  // In step with the roles: the first opening taps the van and cancels, the second taps nothing
  // and confirms.
  const tapped = [{ value: 12, label: 'Van' }, undefined, undefined];
  const ask = async (_modal: unknown, inputs: { selectedOption: { set(option: unknown): void } }) => {
    const option = tapped.shift();
    if (option) inputs.selectedOption.set(option);
    return { role: roles.shift() };
  };
  const form = await open(`${CARS} interface="modal"`, '', {}, [
    { provide: BlockingModalService, useValue: { ask } } as never,
  ]);
  const { element } = await form.show('a');
  const openList = async () => {
    const left = roles.length;
    element.querySelector('button')?.click();
    // A shorter list of roles shows that ask has run, which takes a while because the modal is
    // imported on demand.
    await vi.waitFor(() => expect(roles).toHaveLength(left - 1));
    // pickFromList sets the control only after its await on ask; this turn lets it go on.
    await Promise.resolve();
  };
  await openList();
  expect(form.values).toMatchObject({ a: '' });
  await openList();
  expect(form.values).toMatchObject({ a: 12, a_selecteddisplayname: 'Van' });
});
