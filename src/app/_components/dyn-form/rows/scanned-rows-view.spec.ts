/*
 * Tests how codes sent through the `EventService` reach the rows of a `ScannedRowsView`, using two
 * small views with empty templates. `open` reads a field from XML, fills `rows` and `revealed`
 * anew and returns `scan`, which sends a code as a scanner would. The views work on these two
 * shared variables, so each test has to call `open` before it looks at them. An article marks its
 * row, and later texts go to the marked row.
 */
import { ChangeDetectionStrategy, Component, inputBinding, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { CodeId } from '../../../../../plugins/nox-peripherals/src/definitions';
import { TestForm } from '../../../../testing/form-fields';
import { AppParameterService } from '../../../_services/app-parameter/app-parameter.service';
import { BarcodeParser } from '../../../_services/barcode-parser/barcode-parser';
import { EventService } from '../../../_services/event/event.service';
import { KEZEventMessageType, KEZEventSourceType } from '../../../_services/event/kez-event';
import type { AbstractFormField } from '../../../_services/form-engine/abstract-form-field';
import { Control } from '../../../_services/form-engine/controls/control';
import { ControlGroup } from '../../../_services/form-engine/controls/control-group';
import { HapticsService } from '../../../_services/haptics/haptics.service';
import { ToastService } from '../../../_services/toast/toast.service';
import { ScannedArticle, ScannedRows, ScannedRowsView } from './scanned-rows-view';

/**
 * `kilos` starts as undefined and `place` as null, so a test can tell that nothing was written.
 * `matid` is the id by which the base class finds the marked row.
 */
const row = (matid: number, gtin: string) =>
  new ControlGroup([
    ['matid', new Control<unknown>(matid)],
    ['gtin', new Control<unknown>(gtin)],
    ['kilos', new Control<unknown>(undefined)],
    ['place', new Control<unknown>(null)],
  ]);

let rows: ControlGroup[];
let revealed: ControlGroup[];

@Component({ selector: 'app-counted-rows', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
class CountedRowsComponent extends ScannedRowsView<AbstractFormField & ScannedRows> {
  /**
   * Stands in for the table: it notes the row that would be revealed instead of scrolling to it.
   */
  protected readonly table = signal({ reveal: async (each: ControlGroup) => void revealed.push(each) });

  protected take({ gtin, kilos }: ScannedArticle) {
    // Compares with the GTIN as the base class hands it over, without leading zeros:
    // `04006381333931` arrives as `4006381333931`. Without a match the result is undefined, which
    // means that nobody takes the article.
    const found = rows.find((each) => each.valueAt('gtin') === gtin);
    found?.patch({ kilos });
    return found;
  }
  /**
   * The base class gives an empty list here, with which no text could be written into a row.
   */
  protected override rowsForTexts() {
    return rows;
  }
  get marked() {
    // Gives the ids of all marked rows, so a mark too many would show as well.
    return rows.filter((each) => this.wasLastScannedItem(each)).map((each) => each.valueAt('matid'));
  }
}

@Component({ selector: 'app-patient-rows', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
class PatientRowsComponent extends CountedRowsComponent {
  protected override readonly keepsMark = true;
}

/**
 * Names the control that a text is written to.
 */
const PLACE = `<actionParam><fieldName>place</fieldName></actionParam>`;
/**
 * The prefix chooses the action and is cut off: `LP9` replaces the text by `9`, `+7` appends `7`.
 * The action without a prefix takes the articles.
 */
const FIELD = `<field name="a" type="text">
  <scanConfig><action>UPDATEFIELD</action>${PLACE}<contentPrefix>LP</contentPrefix></scanConfig>
  <scanConfig><action>APPENDFIELD</action>${PLACE}<contentPrefix>+</contentPrefix></scanConfig>
  <scanConfig><action>CUSTOM</action></scanConfig>
</field>`;

async function open(inputs: Record<string, unknown> = {}, view = CountedRowsComponent, xml = FIELD) {
  rows = [row(1, '4006381333931'), row(2, '4006381333948')];
  revealed = [];
  const used = (provide: unknown, useValue: unknown) => ({ provide, useValue });
  const form = await TestForm.open(xml, {
    providers: [
      used(AppParameterService, { appParameters$: { value: undefined } }),
      used(HapticsService, { playAudioFeedback: async () => undefined }),
      used(ToastService, { show: async () => undefined }),
      used(BarcodeParser, []),
    ],
  });
  const [field] = form.fields;
  // Adds the signal to the parsed field itself, so the form and the view go on sharing one object.
  const formField = Object.assign(field ?? {}, { lastScannedItemId: signal<unknown>(undefined) });
  // The inputs of a test come last and so replace the defaults of the same name.
  const all = { formField, formGroup: form.group, dynFormState: form.state, ...inputs };
  const fixture = TestBed.createComponent(view, {
    bindings: Object.entries(all).map(([name, value]) => inputBinding(name, () => value)),
  });
  await fixture.whenStable();
  const scan = (message: string, codeId = CodeId.CODE128) => {
    const contentType = { kind: KEZEventMessageType.CODE, codeId };
    const source = { objId: undefined, type: KEZEventSourceType.SCANNER, contentType };
    // Returned so that a test can wait until the listeners are done with the code.
    return TestBed.inject(EventService).sendEvent({ message, source });
  };
  return { fixture, view: fixture.componentInstance, scan };
}

/** With 1.25 kg. */
const FIRST = '01040063813339313103001250';
/**
 * `01` announces a GTIN of 14 digits, here `04006381333948`, the article of the second row. No
 * weight follows, so its `kilos` is handed over as undefined.
 */
const SECOND = '0104006381333948';
/**
 * Neither row holds this article.
 */
const UNKNOWN = '0104006381333955';

it('counts an article and writes texts into its row', async () => {
  const { view, scan } = await open();
  await scan('LP7');
  // No article came before, so no row is marked and the text goes nowhere.
  expect(rows[0]?.valueAt('place')).toBeNull();
  await scan(FIRST);
  // The digits `3103` announce a net weight in kilograms with three decimals, so `001250` becomes
  // 1.25.
  expect([view.marked, rows[0]?.valueAt('kilos'), revealed]).toEqual([[1], 1.25, [rows[0]]]);
  await scan('+7');
  await scan('+8');
  // The first text is appended to null, which counts as empty, the second to `7`.
  expect(rows[0]?.valueAt('place')).toBe('78');
  await scan(SECOND);
  await scan('LP9');
  // The second article moved the mark, so `9` goes to its row and the first keeps `78`.
  expect(rows.map((each) => each.valueAt('place'))).toEqual(['78', '9']);
  expect(view.marked).toEqual([2]);
});

it.each([
  ['forgets', CountedRowsComponent, []],
  ['keeps', PatientRowsComponent, [1]],
])('%s the last row when nobody takes an article, as the field wants it', async (_, component, marked) => {
  const { view, scan } = await open({}, component);
  await scan(FIRST);
  await scan(UNKNOWN);
  expect(view.marked).toEqual(marked);
  // A text without a GTIN is no article at all, so even the view that keeps its mark forgets the
  // row.
  await scan('no article');
  expect(view.marked).toEqual([]);
});

it('forgets the last row when another listener takes a code', async () => {
  const { view, scan } = await open();
  await scan(FIRST);
  // Claims whatever code it is offered by answering true.
  const other = {
    processEvent: async () => true,
    notifyProcessedEventByOtherListener: async () => undefined,
  };
  TestBed.inject(EventService).registerListener(other, 1);
  // The same code that marked the first row before. Now the other listener takes it, and the view,
  // told of that, drops its mark.
  await scan(FIRST);
  expect(view.marked).toEqual([]);
});

// The first three cases close the form through inputs or the field's XML, the last through an
// attribute in the document around it.
it.each([
  ['is finished', { isFormFinished: true }, FIELD, false],
  ['is summed up', { isPreview: true }, FIELD, false],
  ['shows another one', {}, FIELD.replace('<field', '<field isRef="true"'), false],
  ['is covered by its summary', {}, FIELD, true],
])('takes nothing while the form %s', async (_, inputs, xml, isCovered) => {
  const { fixture, scan } = await open(inputs, CountedRowsComponent, xml);
  const element = fixture.nativeElement as HTMLElement;
  // Set on the parent, because the view looks upwards from its host for a hidden element.
  if (isCovered) element.parentElement?.setAttribute('aria-hidden', 'true');
  await scan(FIRST);
  // Taken off before the expectation, so that a failure cannot leave the attribute behind for
  // later tests.
  element.parentElement?.removeAttribute('aria-hidden');
  // The weight is checked along with the revealed rows, as a row could change without being
  // revealed.
  expect([revealed, rows[0]?.valueAt('kilos')]).toEqual([[], undefined]);
});
