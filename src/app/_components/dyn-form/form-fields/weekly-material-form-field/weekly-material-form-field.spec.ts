/*
 * Tests the weekly material field in a form built from its XML definition, with one known article
 * and recorded alerts. The tests follow the values through storing, restoring and delivery by a
 * data task, then the shared control for optional days, and last the question before a row is
 * deleted.
 */
import { BehaviorSubject } from 'rxjs';
import { TestForm } from '../../../../../testing/form-fields';
import { ShownAlerts } from '../../../../../testing/shown-alerts';
import { Material } from '../../../../_model/material';
import { AlertPresenter } from '../../../../_services/alert/alert-presenter';
import { MaterialsService } from '../../../../_services/materials/materials.service';
import { WeeklyMaterialFormField } from './weekly-material-form-field';

const pipe = Material.fromDto({ id: 7, label: 'Pipe', unit: 'm', groupid: 'G1' });

async function open(attributes: string, stored?: Record<string, unknown>) {
  const alerts = new ShownAlerts();
  // A BehaviorSubject hands its value to each new subscriber at once, so the article is there from
  // the start.
  const materials = { materials$: new BehaviorSubject([pipe]), materialsOnTheMove$: new BehaviorSubject([]) };
  const form = await TestForm.open(`<field name="sysarmats" type="weeklymaterials" ${attributes}/>`, {
    ...(stored && { stored }),
    providers: [
      { provide: AlertPresenter, useValue: alerts },
      { provide: MaterialsService, useValue: materials },
    ],
  });
  return { alerts, form, field: form.field('sysarmats', WeeklyMaterialFormField) };
}

it('stores the amounts of each day, those of hidden days too, and takes from a data task only the articles', async () => {
  const { form, field } = await open('colNames="mo#sa" cellFieldName="used"');
  field.addMaterial(pipe);
  field.rows[0]?.get('days')?.patch({ mo: { used: 5 }, sa: { used: 2 } });
  const row = { kezid: 7, matid: 7, material: 'Pipe', matunit: 'm' };
  const rows = [{ ...row, days: { mo: { used: 5 }, sa: { used: 2 } } }];
  // The control's name comes from the field's: `sysarmats` loses its leading `sysar` before the
  // postfix is added. The amount for `sa` is kept although that day is hidden.
  expect(form.values).toMatchObject({ sysarmats: rows, mats_optionals_visible: false });

  const again = await open('colNames="mo#sa" cellFieldName="used"', { sysarmats: rows });
  // The restored table already has a row, so the delivered one, which has no days, must not
  // replace its amounts.
  again.field.updateValue({ sysarmats: [row] }, false);
  expect(again.form.values['sysarmats']).toEqual(rows);

  const { field: delivered } = await open('colNames="mo#sa" cellFieldName="used"');
  // An empty table does take the delivered row, but its 5 and 2 are dropped and both days begin
  // with null.
  delivered.updateValue({ sysarmats: rows }, false);
  expect(delivered.rows[0]?.raw()).toEqual({ ...row, days: { mo: { used: null }, sa: { used: null } } });
});

it('follows the control of another field for its optional days', async () => {
  const { form } = await open(
    'colNames="mo#sa" externalOptionalReference="weekend"/><field name="weekend" type="checkbox"',
    { sysarmats: [{ material: 'Pipe' }], weekend: true },
  );
  // With an external reference the field adds no control of its own to the form.
  expect(Object.keys(form.values)).not.toContain('mats_optionals_visible');
  const { element } = await form.show('sysarmats');
  // One input for `mo` and one for `sa`, which shows because `weekend` is true. The stored row has
  // no days; they are made from the columns.
  expect(element.querySelectorAll('.day input')).toHaveLength(2);
});

it('asks before a row goes', async () => {
  const { alerts, form, field } = await open('');
  field.addMaterial(pipe);
  const { element } = await form.show('sysarmats');
  element.querySelector<HTMLElement>('.bin button')?.click();
  // The alert appears some time after the tap, hence the waiting. The row goes only once the
  // deletion is confirmed.
  await vi.waitFor(() => expect(alerts.last.message).toContain('für Pipe löschen'));
  await alerts.tap('Löschen');
  expect(field.rows).toHaveLength(0);
});
