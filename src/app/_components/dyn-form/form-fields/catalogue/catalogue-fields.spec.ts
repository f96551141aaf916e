/*
 * Tests the fields whose rows come from a catalogue, one definition type after another. Each test
 * calls open(), which builds a form from a piece of XML, optional stored values and stubbed
 * services, and returns the form with its field. The test then acts on the field directly or on
 * the elements that form.show() renders, and compares what the form would hand over. Opening a
 * second form with the values of a first one stands for a user who comes back to it.
 */
import { TestBed } from '@angular/core/testing';
import { PopoverController } from '@ionic/angular/popover-controller';
import { TranslateService } from '@ngx-translate/core';
import { BehaviorSubject } from 'rxjs';
import { CodeId } from '../../../../../../plugins/nox-peripherals/src/definitions';
import { TestForm } from '../../../../../testing/form-fields';
import { ShownAlerts } from '../../../../../testing/shown-alerts';
import { BillOfQuantitiesPosition } from '../../../../_model/bill-of-quantities-position';
import { BillOfQuantity } from '../../../../_model/bill-of-quantity';
import { Employee } from '../../../../_model/employee';
import { Material } from '../../../../_model/material';
import { ProcessStep } from '../../../../_model/process-step';
import { Reason } from '../../../../_model/reason';
import { Servicejob } from '../../../../_model/servicejob';
import { ActivityTypesService } from '../../../../_services/activity-types/activity-types.service';
import { AlertPresenter } from '../../../../_services/alert/alert-presenter';
import { AppParameterService } from '../../../../_services/app-parameter/app-parameter.service';
import { AppService } from '../../../../_services/app/app.service';
import { BarcodeParser } from '../../../../_services/barcode-parser/barcode-parser';
import { BillOfQuantitiesPositionsService } from '../../../../_services/bill-of-quantities-positions/bill-of-quantities-positions.service';
import { BillOfQuantitiesService } from '../../../../_services/bill-of-quantities/bill-of-quantities.service';
import { ClientStateService } from '../../../../_services/client-state/client-state.service';
import { EmployeeService } from '../../../../_services/employee/employee.service';
import { EventService } from '../../../../_services/event/event.service';
import { KEZEventMessageType, KEZEventSourceType } from '../../../../_services/event/kez-event';
import type { Values } from '../../../../_services/form-engine/controls/control-node';
import { DynFormStateKeys } from '../../../../_services/form-engine/dyn-form-state';
import { HapticsService } from '../../../../_services/haptics/haptics.service';
import { ImageService } from '../../../../_services/image/image.service';
import { MaterialInfoService } from '../../../../_services/materials/material-info.service';
import { MaterialsService } from '../../../../_services/materials/materials.service';
import { ProcessStepsService } from '../../../../_services/process-steps/process-steps.service';
import { ReasonsService } from '../../../../_services/reasons/reasons.service';
import { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import { ToastService } from '../../../../_services/toast/toast.service';
import { WorktypesService } from '../../../../_services/worktypes/worktypes.service';
import { CatalogueRowsFormField } from './catalogue-rows-form-field';

/**
 * The identifier is what the scan test relies on, and 12 is the only id that the stub of
 * MaterialsService finds.
 */
const beer = Material.fromDto(
  { id: 12, label: 'Beer', unit: 'pc' },
  { puamount: 20, itemidentifier: [{ label: '4006381333931', syscode: 'NOTHING' }] },
);
/**
 * The price is text with a decimal comma, so the cost test also covers reading it as 12.5.
 */
const pipe = BillOfQuantitiesPosition.fromDto(
  { id: 21, label: 'Pipe', shortname: 'Pipe' },
  { materialsellingprice: '12,50' },
);
const paint = ProcessStep.fromDto({ id: 31, label: 'Painting' });

/**
 * Replaced by each open(), so it holds only the questions asked since the latest one.
 */
let alerts: ShownAlerts;

/**
 * The field argument continues an opening tag that already has its name, so the caller must close
 * it, with /> or with children and an end tag. Leaving out stored means a form opened for the
 * first time, which differs from stored rows that are an empty list.
 */
async function open(field: string, stored?: Values) {
  alerts = new ShownAlerts();
  const provide = (token: unknown, useValue: unknown) => ({ provide: token, useValue });
  // The ids are 53 and 54 for the codes 3 and 4, so mixing up id and code shows in a test.
  const reasons = [3, 4].map((code) =>
    Reason.fromDto({ id: code + 50, label: `Reason ${code}` }, { code, type: 'reclamation' }),
  );
  const employees = [17, 18].map((id) => Employee.fromDto({ id, label: `Employee ${id}` }));
  const form = await TestForm.open(`<field name="rows" ${field}`, {
    ...(stored && { stored }),
    providers: [
      provide(AlertPresenter, alerts),
      provide(AppService, { getDeviceInfo: async () => ({ operatingSystem: 'android' }) }),
      provide(MaterialsService, {
        materials$: new BehaviorSubject([beer]),
        materialsOnTheMove$: new BehaviorSubject([]),
        // Any other id gives undefined, which lets a test name an article that does not exist.
        getMaterialById: ({ kezId }: { kezId: number }) => (kezId === 12 ? beer : undefined),
      }),
      provide(ReasonsService, { reasons$: new BehaviorSubject(reasons), getReasonById: () => reasons[0] }),
      provide(EmployeeService, {
        team$: new BehaviorSubject(employees),
        employees$: new BehaviorSubject([]),
        getEmployeeById: () => employees[0],
      }),
      provide(ProcessStepsService, { processSteps$: new BehaviorSubject([paint]) }),
      provide(AppParameterService, { appParameters$: { value: undefined } }),
      provide(HapticsService, { playAudioFeedback: async () => undefined }),
      provide(ToastService, { show: async () => undefined }),
      provide(ImageService, {}),
      provide(BarcodeParser, []),
      provide(MaterialInfoService, {}),
      provide(PopoverController, {}),
      provide(ActivityTypesService, { activityTypes$: new BehaviorSubject([]) }),
      provide(WorktypesService, { worktypes$: new BehaviorSubject([]) }),
      provide(ClientStateService, { theState: new BehaviorSubject({ serviceJobId: { kezId: 500 } }) }),
      provide(ServicejobsService, {
        // The positions are reached in steps: the client state names job 500, the job names bill
        // 9, and the bill leads to the pipe. These stubs ignore the id they are asked for, so the
        // tests do not prove that the right one is passed.
        getServiceJobById: () =>
          Servicejob.fromDto({ id: 500, label: 'J' }, undefined, {
            billofquantitiestemplatevalid: { id: 9, label: 'B' },
          }),
      }),
      provide(BillOfQuantitiesService, {
        getBillOfQuantityById: () => BillOfQuantity.fromDto({ id: 9, label: 'B' }),
      }),
      provide(BillOfQuantitiesPositionsService, {
        getBillOfQuantitiesPositionsForBillOfQuantityId: () => [pipe],
      }),
    ],
  });
  return { form, field: form.field('rows', CatalogueRowsFormField) };
}

/**
 * Left without its end so that tests can add attributes. Of the two prefilled ids only 12 exists,
 * and the reason that needs a photo is given by its code, 3.
 */
const USED = `type="material" defValue="1" prefillIds="12,99" requiredPhotoReasonIds="3"
  fieldNames="matid,material,amount,unit,puamount,reason,photo"
  fieldTypes="hidden,readonly,number,readonly,readonly,selectreason,photo"`;

describe('material', () => {
  it('begins with the articles of the definition, which what was stored replaces', async () => {
    const { form, field } = await open(`${USED}/>`);
    const row = { kezid: 12, matid: 12, material: 'Beer', amount: '1', unit: 'pc', puamount: '' };
    // Id 99 leaves no row behind. The row also has reasonlabel and reasoncode, which the
    // definition does not name.
    expect(form.values['rows']).toEqual([
      { ...row, reason: null, photo: null, reasonlabel: null, reasoncode: null },
    ]);
    expect(field.isRequiredAsDependentForm()).toBe(true);
    field.addPicked();
    // Only the typed row is stored. The prefilled Beer must not come back beside it on reopening,
    // or an article the user removed would return each time.
    const typed = { rows: [{ ...field.rows[1]?.raw(), material: 'Nails' }] };
    const { form: reopened } = await open(`${USED}/>`, typed);
    expect(reopened.values['rows']).toEqual([expect.objectContaining({ material: 'Nails', amount: '1' })]);
    // The typed row began with a kezid of null. On reopening, known() drops such unset extras, so
    // there is no control at all rather than an empty one.
    expect(reopened.group.get('rows.0.kezid')).toBeUndefined();
  });

  it('asks for a photo as long as the reason needs one', async () => {
    const { form, field } = await open(`${USED}/>`);
    for (const [reasoncode, photo, isValid] of [
      [3, null, false],
      [3, '#binaryFile:a.jpg', true],
      [4, null, true],
    ] as const) {
      // The same row is patched each time, so the last step also shows that the photo stops being
      // required once the code changes from 3 to 4.
      field.rows[0]?.patch({ reasoncode, photo });
      // Code and photo stand on both sides only so that a failure tells which case it was.
      expect([reasoncode, photo, form.group.valid()]).toEqual([reasoncode, photo, isValid]);
    }
  });

  it('keeps a reason whose code is 0', async () => {
    // 0 is falsy, so a plain truth test on the way in would lose it.
    const { form } = await open(`${USED}/>`, { rows: [{ matid: 12, reason: 50, reasoncode: 0 }] });
    expect(form.values['rows']).toMatchObject([{ reason: 50, reasoncode: 0 }]);
  });

  it('leaves rows that lack something out of the summary', async () => {
    const definition = `${USED} previewHideEmptyRows="true" previewRowNotEmptyIf="amount"/>`;
    const text = async (amounts: unknown[]) => {
      const rows = amounts.map((amount, index) => ({ material: `Article ${index}`, amount }));
      const { form } = await open(definition, { rows });
      return (await form.show('rows', { isPreview: true })).element.textContent;
    };
    // An amount of 0 counts as filled, an empty text does not. The lookahead rejects Article 0
    // anywhere in the text, and the s flag lets the dots pass line breaks.
    expect(await text(['', 0])).toMatch(/^(?!.*Article 0).*Article 1/s);
    // With every row hidden, the label goes too and nothing is rendered.
    expect(await text([null])).toBe('');
  });
});

it('names the row in the question before it goes, also in the words of a company', async () => {
  const { field, form } = await open('type="addorderitem"/>');
  const message = { 'MATERIAL-FORM-FIELD': { 'DELETE-ENTRY': { MESSAGE: '{{name}} weg?' } } };
  // The last argument merges the message into the existing texts; without it the other German
  // texts would be replaced. It must come after open(), which sets up the services.
  TestBed.inject(TranslateService).setTranslation('de', { COMPONENT: message }, true);
  field.addPicked(beer);
  const { element } = await form.show('rows');
  element.querySelector<HTMLElement>('.action button')?.click();
  // The question appears some time after the click, hence the wait.
  await vi.waitFor(() => expect(alerts.last.message).toBe('Beer weg?'));
});

it('offers for steps only those whose times are entered, and stores the name of whom the user picks', async () => {
  const columns = `fieldNames="psid,processstep,amount,who,name"
    fieldTypes="hidden,readonly,number,selectemployee,hiddenemployeelabel"`;
  const { form, field } = await open(`type="processstep" required="true" ${columns}/>`);
  // The employees to offer come from the state of the form, not from the definition.
  form.state.set(DynFormStateKeys.AFFECTED_EMP_IDS, [18, 17]);
  const { element, settled } = await form.show('rows');
  // The choice fills the row first with employee 18. The selection below must then change both the
  // id in who and the text in name.
  field.addPicked(paint, { value: 18, label: 'Employee 18' });
  await settled();
  const select = element.querySelector('ion-select');
  select?.dispatchEvent(new CustomEvent('ionChange', { detail: { value: 17 } }));
  const row = { kezid: 31, psid: 31, processstep: 'Painting', amount: '', who: 17, name: 'Employee 17' };
  expect(form.values['rows']).toEqual([row]);
  // Feeding the form its own values must not add the row a second time.
  field.updateValue(form.values, false);
  expect(field.rows).toHaveLength(1);

  const { form: emptied, field: taken } = await open('type="processstep"/>', { rows: [] });
  // A list that was stored as empty stays empty, even when an update brings a row. The form is
  // valid all the same because this definition does not set required.
  taken.updateValue({ rows: [row] }, false);
  expect([emptied.values['rows'], emptied.group.valid()]).toEqual([[], true]);
});

describe('billofquantities', () => {
  // The hidden price column is there for the calculation: cost is the amount times
  // materialsellingprice.
  const POSITIONS = `type="billofquantities" showcalculation="true" fieldNames="shortName,materialsellingprice,amountInput,cost"
    fieldTypes="label,hidden,amount,label" extraKeyMappingFrom="x" extraKeyMappingTo="*" required="true"/>`;

  it('calculates the amount from a formula, and the cost from that', async () => {
    const { form, field } = await open(POSITIONS);
    const { element, settled } = await form.show('rows');
    // Looked up anew on each call, since the text area disappears once an amount stands without a
    // formula.
    const formula = () => element.querySelector<HTMLTextAreaElement>('textarea[name=formular]');
    const enter = async (text: string) => {
      const input = formula();
      if (!input) throw new Error('The formula is locked');
      // Not by `focus()`: test files share one page, in which another one may take the focus.
      input.dispatchEvent(new Event('focusin', { bubbles: true }));
      // Setting the value from a script fires no events, so typing, committing and leaving are
      // dispatched by hand in the order a browser uses.
      input.value = text;
      for (const event of ['input', 'change', 'focusout'])
        input.dispatchEvent(new Event(event, { bubbles: true }));
      await settled();
    };
    const row = () => field.rows[0]?.raw();
    await enter('1,5x2');
    // The comma is a decimal sign and x multiplies: 1.5 times 2 is 3, and 3 times 12.5 is 37.5.
    expect(row()).toMatchObject({ kezid: 21, formular: '1,5x2', amountInput: 3, cost: 37.5 });
    await enter('2*');
    // An unfinished formula keeps its text for the user to correct, but clears the amount, so that
    // the earlier 3 does not remain beside it.
    expect(row()).toMatchObject({ formular: '2*', amountInput: null, cost: 0 });
    expect(element.textContent).toContain('Fehler');
    await enter('');
    // The formula was emptied first, so this amount counts as entered directly. That locks the
    // formula, and the cost follows: 4 times 12.5 is 50.
    field.rows[0]?.patch({ amountInput: 4 });
    await settled();
    expect(formula()).toBeNull();
    expect(row()).toMatchObject({ amountInput: 4, cost: 50 });
  });

  // The stored amount is 5 in all cases. A complete formula replaces it with 12, a broken one
  // clears it, and only an empty formula leaves it alone.
  it.each([
    ['3x4', 12],
    ['3x', null],
    ['', 5],
  ])('has the amount of a formula that was left while it was typed: %j', async (formular, amountInput) => {
    // Nothing is rendered here, so the amount has to be worked out while the form is opened, not
    // by the text area.
    const { form } = await open(POSITIONS, { rows: [{ kezid: 21, formular, amountInput: 5 }] });
    expect(form.values).toMatchObject({ rows: [{ formular, amountInput }] });
  });

  it('keeps an emptied list empty', async () => {
    // Without stored rows the pipe would be listed; an empty list must not be filled up with it
    // again.
    const { form } = await open(POSITIONS, { rows: [] });
    expect(form.values['rows']).toEqual([]);
  });
});

describe('unannouncedreturnorderitems', () => {
  const TYPED = 'type="unannouncedreturnorderitems" fieldNames="matid,comment,amtdlv"';

  it('does not ask for the article of a typed row, also when the form is opened again', async () => {
    const { form, field } = await open(`${TYPED} abortIfNoneAvailable="true"/>`);
    // There are no rows yet. Once a row is filled in, the same call gives false.
    expect(field.shouldAbortDistribution()).toBe(true);
    field.addPicked();
    // The new row is empty and blocks the form. A comment and an amount are enough to make it
    // valid, although matid stays null.
    expect(form.group.valid()).toBe(false);
    field.rows[0]?.patch({ comment: 'Pallet', amtdlv: 2 });
    expect([form.group.valid(), field.shouldAbortDistribution()]).toEqual([true, false]);
    // Neither added name is a column of the definition, yet both must survive reopening and a
    // further update.
    const booked = { ...field.rows[0]?.raw(), newPosidx: 'app1', assignedsjobid: 5 };
    const again = await open(`${TYPED}/>`, { rows: [booked] });
    again.field.updateValue(again.form.values, false);
    expect(again.form.group.valid()).toBe(true);
    // Beside the rows, the form hands over which key holds them, here the field's name, and their
    // type.
    expect(again.form.values).toMatchObject({
      rows: [{ matid: null, comment: 'Pallet', newPosidx: 'app1', assignedsjobid: 5 }],
      formpi_unannoucedreturnorderitem: true,
      formpi_unannoucedreturnorderitem_key: 'rows',
      formpi_unannoucedreturnorderitem_type: 'OITRT',
    });
  });
});

it('counts scanned articles while the search is open, and hands over what was added', async () => {
  const { form, field } = await open(`type="addorderitem" fieldNames="matid,material,amtord,note"
    fieldTypes="hidden,readonly,number,text">
    <scanConfig><action>APPENDFIELD</action><actionParam><fieldName>note</fieldName></actionParam>
      <contentPrefix>L</contentPrefix></scanConfig>
    <scanConfig><action>CUSTOM</action></scanConfig></field>`);
  const { element, settled } = await form.show('rows');
  // Sends the code through the event service, as coming from a scanner, so no element needs the
  // focus for it.
  const scan = async (message: string) => {
    const contentType = { kind: KEZEventMessageType.CODE, codeId: CodeId.CODE128 };
    const source = { objId: undefined, type: KEZEventSourceType.SCANNER, contentType };
    await TestBed.inject(EventService).sendEvent({ message, source });
  };
  await scan('0104006381333931');
  // The search has not been entered, so the scan counts nothing.
  expect(field.rows).toHaveLength(0);
  // Entering the search is what makes the field listen to scans.
  element.querySelector('ion-input')?.dispatchEvent(new CustomEvent('ionFocus'));
  await settled();
  field.addPicked(beer);
  // Picking the same article twice makes two rows. The amount is text on purpose: the scan must
  // add to it as a number, giving 6 and not 51.
  field.addPicked(beer).patch({ amtord: '5' });
  // This is the identifier of Beer with 010 in front, which must still find the article.
  await scan('0104006381333931');
  // The prefix L selects the first scanConfig and is cut off, so 7 ends up in the note of the row
  // without an amount.
  await scan('L7');
  const row = { kezid: 12, isalternativearticle: false, matid: 12, material: 'Beer' };
  expect(form.values).toMatchObject({
    rows: [
      { ...row, amtord: null, note: '7' },
      { ...row, amtord: 6, note: null },
    ],
    formpi_addorderitem: true,
    formpi_addorderitem_key: 'rows',
    formpi_addorderitem_isalternative: false,
  });
});
