/** The forms that menu entries and jobs name by their ids. */
export const FORM = { serviceReport: 17, vehicleCheck: 18, deliveryNote: 19 } as const;

export const forms = [
  {
    id: FORM.serviceReport,
    label: 'Servicerapport',
    name: 'Servicerapport',
    extid: 'SERVICEREPORT',
    expiration: 'JOB',
    showatfinishdialog: false,
    formdata: `<form>
  <field type="label" name="head" label="Servicerapport" />
  <field type="date" name="day" label="Datum" defValue="#curDate" required="true" />
  <field type="text" name="work" label="Ausgeführte Arbeiten" required="true" />
  <field type="radio" name="state" label="Anlage" required="true">
    <option value="ok" label="In Betrieb" />
    <option value="off" label="Ausser Betrieb" />
  </field>
  <field type="text" name="reason" label="Grund" hiddenIfNot="$state=off" />
  <field type="checkbox" name="cleaned" label="Arbeitsplatz gereinigt" />
  <field type="signature" name="customer" label="Unterschrift Kunde" />
</form>`,
    formtranslations: JSON.stringify({
      fr: { Servicerapport: 'Rapport de service', 'Ausgeführte Arbeiten': 'Travaux effectués' },
    }),
  },
  {
    id: FORM.vehicleCheck,
    label: 'Fahrzeugkontrolle',
    name: 'Fahrzeugkontrolle',
    extid: 'VEHICLECHECK',
    expiration: 'DAY',
    showatfinishdialog: false,
    formdata: `<form>
  <field type="numeric" name="km" label="Kilometerstand" required="true" />
  <field type="checkbox" name="lights" label="Beleuchtung in Ordnung" />
  <field type="checkbox" name="tyres" label="Reifen in Ordnung" />
  <field type="text" name="damage" label="Schäden" />
</form>`,
  },
  {
    id: FORM.deliveryNote,
    label: 'Lieferschein',
    name: 'Lieferschein',
    extid: 'DELIVERYNOTE',
    expiration: 'REQUEST',
    showatfinishdialog: true,
    formdata: `<form>
  <field type="text" name="remark" label="Bemerkung" />
  <field type="text" name="receiver" label="Empfänger" required="true" />
  <field type="signature" name="signature" label="Unterschrift" required="true" />
</form>`,
  },
];
