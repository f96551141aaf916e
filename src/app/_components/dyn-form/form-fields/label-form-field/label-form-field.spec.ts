/*
 * Checks the label field in both its roles, as a line of text and as the pager of a form. Each
 * test opens a form with a single label named "a" and stubbed services, then looks at the text
 * shown or at the events that the field emits.
 */
import { BehaviorSubject } from 'rxjs';
import { AppParameter } from '../../../../_model/app-parameter';
import { AppParameterService } from '../../../../_services/app-parameter/app-parameter.service';
import { BlockingModalService } from '../../../../_services/blocking-modal/blocking-modal.service';
import { TestForm } from '../../../../../testing/form-fields';
import type { FieldEvent } from '../../../../_services/form-engine/abstract-form-field';

/**
 * By default the dialog answers with {}, which has no role and so counts as not confirmed.
 */
const open = (attributes: string, stored = {}, ask = async (): Promise<unknown> => ({})) =>
  TestForm.open(`<field type="label" name="a" ${attributes}/>`, {
    stored,
    providers: [
      {
        provide: AppParameterService,
        useValue: { appParameters$: new BehaviorSubject(new AppParameter()) },
      },
      { provide: BlockingModalService, useValue: { ask } },
    ],
  });

// A stored 13 replaces only the default that is a reference, "#form.X.y", while the plain default
// 12 stays. The ISO date comes out as month and year.
it.each([
  ['label="Heading"', {}, 'Heading'],
  ['label="#?" defValue="12 m"', {}, '12 m'],
  ['label="#?" defValue="2025-03-05T10:00:00.000Z"', {}, 'März 2025'],
  ['label="#?" defValue="12"', { a: '13' }, '12'],
  ['label="#?" defValue="#form.X.y"', {}, '#form.X.y'],
  ['label="#?" defValue="#form.X.y"', { a: '13' }, '13'],
])('of %s with %o stored shows "%s" and stores nothing', async (attributes, stored, expected) => {
  const form = await open(attributes, stored);
  expect((await form.show('a')).element.textContent.trim()).toBe(expected);
  expect(form.values).not.toHaveProperty('a');
});

/**
 * The month counts from 0, as in Date, so periodFrom(2023, 11, 25) is 25 December 2023. The
 * component ignores what follows the dash.
 */
const periodFrom = (year: number, month: number, day: number) => `${new Date(year, month, day).getTime()}-0`;

// The week cases lie at the turn of the year, where the ISO year may already be the next one. The
// type "day" and a missing variable both give an empty text.
it.each([
  ['week', periodFrom(2023, 11, 25), 'KW 52 2023'],
  ['week', periodFrom(2025, 11, 29), 'KW 1 2026'],
  ['week', periodFrom(2026, 11, 28), 'KW 53 2026'],
  ['month', periodFrom(2025, 2, 1), 'März 2025'],
  ['day', periodFrom(2025, 2, 1), ''],
  ['month', undefined, ''],
])('shows the %s of %s as "%s"', async (pagingType, pagingVar, expected) => {
  const { element } = await (await open('subtype="paginglabel"')).show('a', { pagingType, pagingVar });
  expect(element.textContent.trim()).toBe(expected);
});

it('asks the form for another period', async () => {
  const newDate = new Date(2025, 4, 5);
  const form = await open('subtype="paginglabel"', {}, async () => ({ role: 'confirm', data: newDate }));
  const events: FieldEvent[] = [];
  form.fields[0]?.eventEmitter.subscribe((event) => events.push(event));
  const { element, settled } = await form.show('a', {
    pagingType: 'month',
    pagingVar: periodFrom(2025, 2, 1),
  });
  for (const button of element.querySelectorAll('button')) button.click();
  await settled();
  // The picker's event comes only after an import and the answer of the dialog, so it is the last
  // and has to be waited for.
  await vi.waitFor(() => expect(events).toHaveLength(3));
  expect(events.map(({ type, params }) => [type, params])).toEqual([
    ['paging', { direction: -1 }],
    ['paging', { direction: 1 }],
    ['paging', { newDate }],
  ]);
});
