/*
 * Holds the catalogue of forms and turns it into the records that the app receives. The ids of the
 * three imported modules are merged into FORM, their definitions are appended to the list here,
 * and at the end each definition passes through one function that wraps its fields and
 * post-processors in a form element. All of this runs once, when the module loads, from top to
 * bottom, so the ids, the shared ticket fields and the inventory rows must stand above the list
 * that uses them. Texts go into the markup unchanged, so they must already be written as valid
 * XML.
 */
import { CATALOGUE_FORM, catalogueForms } from './forms-catalogue.ts';
import { PAYMENT_FORM, paymentForms } from './forms-payment.ts';
import { WEEK_FORM, weekForms } from './forms-week.ts';

/** The forms that menu entries and jobs name by their ids. */
export const FORM = {
  serviceReport: 17,
  ticket: 18,
  deliveryNote: 19,
  vehicleCheck: 20,
  timeSheet: 21,
  takeOverTour: 22,
  deliveryFinish: 23,
  loadCargo: 24,
  stockCheck: 25,
  drivingSale: 26,
  moveToTour: 27,
  ticketChange: 28,
  measurements: 29,
  dayReport: 30,
  driversLog: 31,
  deviceCheck: 32,
  cargoBalance: 33,
  cargoPerJob: 38,
  unloadCargo: 34,
  advice: 36,
  workingTimes: 37,
  stockUnload: 35,
  inventory: 60,
  ...PAYMENT_FORM,
  ...WEEK_FORM,
  ...CATALOGUE_FORM,
} as const;

/** What a form changes besides being sent in: parameters by the fields that hold their values. */
export interface PostProcessor {
  /**
   * Becomes the type attribute of the post-processor element. The two ticket forms use deficiency,
   * and the service report uses updatemodelobject to pass on the text of the work done.
   */
  readonly type: 'deficiency' | 'updatemodelobject';
  /**
   * The key is the name of the parameter and the value is the name of a field in the same form,
   * not the value itself. In the service report, additionalinfotext: 'work' means that the
   * parameter is filled from the field called work. The compiler does not compare these names with
   * the markup, so renaming a field means changing them here too.
   */
  readonly params: Readonly<Record<string, string>>;
}

/**
 * One form as it is written in the lists, before it is turned into markup. The properties with a
 * question mark may be left out: the two flags then become false, options becomes an empty string,
 * and without translations the finished record has no formtranslations property at all. The type
 * is exported so that the modules with further forms can describe their entries with it.
 */
export interface Form {
  /**
   * Taken from FORM or from one of the lists merged into it. It has to be unique, which nothing
   * here checks. Other forms can refer to it: the cash receipt carries the id of the driving sale
   * in its preload task, so that number must stay the same in both places, which passing
   * FORM.drivingSale ensures.
   */
  readonly id: number;
  /**
   * Sent twice, as label and as name. It is also a text that can be translated: the service report
   * has its name as a key in translations, so a changed name needs the same change there, or the
   * key no longer matches.
   */
  readonly name: string;
  /**
   * A second identifier, in capitals, that is passed on unchanged. It is written by hand and not
   * derived from the id or the key in FORM: takeOverTour, for example, has TAKEOVER. Keep it
   * distinct for each form.
   */
  readonly extid: string;
  /**
   * Passed on unchanged. JOB is used for the service report, the materials and the measured work,
   * DAY for the vehicle check, the time sheet and the day report, and REQUEST for the other forms
   * in the lists. The choice decides how long entries last: the crew times cover a week and
   * therefore take REQUEST, as DAY would drop them too early.
   */
  readonly expiration: 'REQUEST' | 'DAY' | 'WEEK' | 'JOB';
  /**
   * Set for the delivery note and for finishing the delivery, both of which belong to a tour stop.
   * Left out, it is sent as false and not as undefined, so the property is present in every
   * record.
   */
  readonly showatfinishdialog?: boolean;
  /** The company files what was sent in as a PDF, which the devices get back. */
  readonly isFiled?: boolean;
  /** Attributes of the form, as in the markup. */
  readonly options?: string;
  /**
   * The XML elements inside the form. The string starts with a line break because it is placed
   * directly behind the opening tag. Field names in it are references: conditions such as
   * $state=off, equations, parentViewId and the post-processors find a field by its name. Since
   * these are template literals, a backslash must be doubled to reach the app: the messages of the
   * advice form contain \\n here and arrive with a backslash and an n, not with a real line break.
   */
  readonly fields: string;
  /**
   * The order of the array is the order in the markup. Left out or empty, the form gets no element
   * for post-processors, not even an empty one.
   */
  readonly postProcessors?: readonly PostProcessor[];
  /** By language: texts as written here and their translations. */
  readonly translations?: Readonly<Record<string, Readonly<Record<string, string>>>>;
}

/**
 * Gives the five fields that creating and changing a ticket have in common, so that both forms use
 * the same field names and can share the parameters below. The arguments are only the default
 * values. Called without any, the empty object steps in and the fields start empty, apart from
 * kind, which starts as DEFECT. The change form passes placeholders such as
 * #deficiencyticket.title instead, which are written into the markup as they are and not resolved
 * here. The result begins with a line break, so it can follow directly behind the two hidden
 * fields of the change form.
 */
const ticketFields = ({ title = '', description = '', kind = 'DEFECT', due = '', assignee = '' } = {}) => `
  <field type="text" name="title" label="Titel" defValue="${title}" multiLine="false" required="true" />
  <field type="text" name="description" label="Beschreibung" defValue="${description}" />
  <field type="select" name="kind" label="Art" defValue="${kind}" optionListSource="deficiencycodes" />
  <field type="date" name="due" label="Zu erledigen bis" defValue="${due}" />
  <field type="select" name="assignee" label="Zuständig" defValue="${assignee}" optionListSource="employees"
    interface="modal" />`;

/**
 * Maps parameters to the field names that ticketFields writes, so the two must change together.
 * The names differ in three cases: deficiencycode comes from kind, completiondate from due and
 * empassigneeid from assignee. The change form spreads this object and adds three parameters of
 * its own, for the status and for the two hidden ids of the ticket, which makes eight.
 */
const TICKET_PARAMS = {
  title: 'title',
  description: 'description',
  deficiencycode: 'kind',
  completiondate: 'due',
  empassigneeid: 'assignee',
};

/**
 * Name, label and content type of the inventory columns. The order must match the values in the
 * rows below, because cells carry no column name and are assigned by position. Two names also have
 * a meaning when the column markup is built: amount is the one that is required, and article is
 * aligned to the left. The type text is aligned to the left as well, so article and remark stand
 * left and the other six columns right. As const keeps the entries as triples, which lets the
 * template take them apart by position.
 */
const INVENTORY_COLUMNS = [
  ['nr', 'Nr.', 'plaintext'],
  ['article', 'Artikel', 'plaintext'],
  ['place', 'Fach', 'plaintext'],
  ['expected', 'Soll', 'plaintext'],
  ['amount', 'Bestand', 'decimal'],
  ['broken', 'Defekt', 'number'],
  ['price', 'Preis', 'decimal'],
  ['remark', 'Bemerkung', 'text'],
] as const;

/** The last article has not been counted. */
const inventoryRows = Array.from({ length: 120 }, (_, index) => {
  // The remainder is 0 for every third index, beginning with 0, and those rows get the long name.
  // So index 0 is an angle grinder with a long text and indexes 1 and 2 are drills; of 120 rows,
  // 40 are long and 80 short.
  const article = index % 3 ? `Bohrer ${index} mm` : `Winkelschleifer mit Ersatzscheiben ${index}`;
  // The count equals the expected stock, which is the same remainder of 9, so counted rows show no
  // difference. Index 118 gets 1, as 13 times 9 is 117. Index 119 is the last one and gets an
  // empty string, although 2 are expected, which leaves a required cell open.
  const amount = index < 119 ? index % 9 : '';
  // In the order of INVENTORY_COLUMNS: number, article, place, expected, amount, broken, price,
  // remark. Index 10 gives 1010, Bohrer 10 mm, R10, 1, 1, 0, 12,5 and an empty remark. The numbers
  // run from 1000 to 1119 and the places repeat from R0 to R11. The price is a string because it
  // is written with a decimal comma, which a number would not give.
  const values = [1000 + index, article, `R${index % 12}`, index % 9, amount, 0, '12,5', ''];
  // An empty value still gets its cell. Without it, the cells behind would move one column to the
  // left. Joining with an empty string matters as well: an array placed directly in a template
  // would put commas between the cells.
  return `<row>${values.map((value) => `<cell><value>${value}</value></cell>`).join('')}</row>`;
});

/**
 * The order here is the order of the finished records. An id in FORM does not create a form: it
 * needs an entry in this list or in one of the three that are spread in at the end. Values with a
 * leading #, such as #curDate, are placeholders that leave this code unresolved. A field that is
 * required under a condition should be hidden under the matching one: in the service report, the
 * reason is shown and required by the same test, $state=off, so it does not block the form while
 * it is hidden.
 */
export const forms: readonly Form[] = [
  {
    id: FORM.serviceReport,
    name: 'Servicerapport',
    extid: 'SERVICEREPORT',
    expiration: 'JOB',
    isFiled: true,
    options: 'targetRef="kez/ServiceJob" editable="true" showPreview="true"',
    fields: `
  <field type="label" name="head" label="Servicerapport" />
  <field type="date" name="day" label="Datum" defValue="#curDate" required="true" />
  <field type="text" name="work" label="Ausgeführte Arbeiten" required="true" />
  <field type="radio" name="state" label="Anlage" required="true">
    <option value="ok" label="In Betrieb" />
    <option value="off" label="Ausser Betrieb" />
  </field>
  <field type="text" name="reason" label="Grund" hiddenIfNot="$state=off" requiredIf="$state=off" />
  <field type="checkbox" name="cleaned" label="Arbeitsplatz gereinigt" />
  <field type="photo" name="photo" label="Foto" imageSources="CAMERA,CAMERAROLL" />
  <field type="radio" name="done" label="Auftrag fertig" bindTo="#jobfinished">
    <option value="Ja" label="Ja" />
    <option value="Nein" label="Nein" />
  </field>
  <field type="signature" name="customer" label="Unterschrift Kunde" previewOnly="true" required="true" />`,
    postProcessors: [{ type: 'updatemodelobject', params: { additionalinfotext: 'work' } }],
    translations: {
      en: { Servicerapport: 'Service report', 'Ausgeführte Arbeiten': 'Work done' },
      fr: { Servicerapport: 'Rapport de service', 'Ausgeführte Arbeiten': 'Travaux effectués' },
      it: { Servicerapport: 'Rapporto di servizio', 'Ausgeführte Arbeiten': 'Lavori eseguiti' },
    },
  },
  {
    id: FORM.ticket,
    name: 'Mangel erfassen',
    extid: 'TICKET',
    expiration: 'REQUEST',
    options: 'targetRef="kez/ServiceJob" planmarkerEnabled="true"',
    fields: ticketFields(),
    postProcessors: [{ type: 'deficiency', params: TICKET_PARAMS }],
  },
  {
    id: FORM.ticketChange,
    name: 'Mangel bearbeiten',
    extid: 'TICKETCHANGE',
    expiration: 'REQUEST',
    options: 'targetRef="kez/ServiceJob" additionalDataKey="deficiencyticket"',
    fields: `
  <field type="hidden" name="ticket" defValue="#dtid" />
  <field type="hidden" name="localticket" defValue="#dtlid" />${ticketFields({
    title: '#deficiencyticket.title',
    description: '#deficiencyticket.description',
    kind: '#deficiencyticket.extCode',
    due: '#deficiencyticket.completionDateStr',
    assignee: '#dtassignee',
  })}
  <field type="select" name="status" label="Stand" required="true" optionListSource="deficiencystatus" />`,
    postProcessors: [
      {
        type: 'deficiency',
        params: {
          ...TICKET_PARAMS,
          status: 'status',
          deficiencyid: 'ticket',
          deficiencylocalid: 'localticket',
        },
      },
    ],
  },
  {
    id: FORM.deliveryNote,
    name: 'Lieferschein',
    extid: 'DELIVERYNOTE',
    expiration: 'REQUEST',
    showatfinishdialog: true,
    isFiled: true,
    // It waits on the device for the end of the delivery.
    options:
      'targetRef="kez/TourStop" showSaveAndCloseButton="true" finishbtntext="COMPONENT.DYNFORM.CUSTOMBUTTON.SAVE" finishbtntexttranslate="true"',
    fields: `
  <field type="orderitemschecklist" name="items" label="Ware" eventPriority="5" showSjobGroupHeader="true"
    showCheckAllButton="true" showUncheckAllButton="true" sortKey="posidx"
    fieldNames="checked,mat.name,amtord,amtdlv,mat.unit,amtbillingdlv,posvalue,reclamation,showformular,matinfo,posidx"
    fieldTypes="checked,label,label,amtdlv,label,amtbillingdlv,posvalue,reclamation,showformular,popovermaterialinfo,hidden"
    fieldLabels="OK,Artikel,Bestellt,Geliefert,Einheit,Verrechnet,Preis,Rekl.,Formel,Info,Pos."
    fieldAlignments="center,left,right,right,left,right,right,center,center,center,left"
    fieldRequired="false,false,false,true"
    reclamationFieldNames="reason,posvaluereduction,info,photo"
    reclamationFieldTypes="selectreason,posvaluereduction,text,photo"
    reclamationFieldLabels="Grund,Rabatt %,Bemerkung,Foto" reclamationFieldAlignments="left,right,left,center"
    reclamationFieldRequired="true" reclamationFieldRequiredIfReasonCode=",,2;3,1">
    <scanConfig><action>CUSTOM</action></scanConfig>
  </field>
  <field type="alternativeorderitems" name="alternatives" label="Ersatzartikel"
    fieldNames="mat.name,amtord,amtdlv,posidx" fieldTypes="label,label,amtdlv,hidden"
    fieldLabels="Artikel,Verfügbar,Geliefert,Pos." fieldAlignments="left,right,right,left">
    <scanConfig><action>CUSTOM</action></scanConfig>
  </field>
  <field type="assigncargoitem" name="cargo" label="Behälter" fieldNames="id,extid,label,amtopen,amtassign,amtreturn"
    fieldTypes="hidden,hidden,label,label,amtassign,amtreturn"
    fieldLabels="Id,Nummer,Behälter,Geladen,Dagelassen,Zurück" fieldAlignments="left,left,left,right,right,right" />
  <field type="text" name="remark" label="Bemerkung" />`,
  },
  {
    id: FORM.deliveryFinish,
    name: 'Lieferung abschliessen',
    extid: 'DELIVERYFINISH',
    expiration: 'REQUEST',
    showatfinishdialog: true,
    options: 'targetRef="kez/TourStop" showSaveAndCloseButton="true"',
    fields: `
  <field type="text" name="receiver" label="Empfänger" multiLine="false" required="true" />
  <field type="text" name="refused" label="Nicht angenommen, weil" multiLine="false" bindTo="#notdelivered" />
  <field type="signature" name="signature" label="Unterschrift" />`,
  },
  {
    id: FORM.vehicleCheck,
    name: 'Fahrzeugkontrolle',
    extid: 'VEHICLECHECK',
    expiration: 'DAY',
    options: 'targetRef="kez/Tour"',
    fields: `
  <field type="numeric" name="km" label="Kilometerstand" multiLine="false" required="true" />
  <field type="checkbox" name="lights" label="Beleuchtung in Ordnung" />
  <field type="checkbox" name="tyres" label="Reifen in Ordnung" />
  <field type="text" name="damage" label="Schäden" />`,
  },
  {
    id: FORM.timeSheet,
    name: 'Stundenzettel',
    extid: 'TIMESHEET',
    expiration: 'DAY',
    isFiled: true,
    options: 'targetRef="kez/Employee" dataTasks="remotetimeaccountings(day)"',
    fields: `
  <field type="referencetime" name="day" label="Tag" defValue="#curDate" />
  <field type="time" name="begin" label="Beginn" minuteValues="0,15,30,45" required="true" />
  <field type="time" name="end" label="Ende" minuteValues="0,15,30,45" required="true" />
  <field type="decimal" name="hours" label="Stunden" multiLine="false" required="true" />
  <field type="decimal" name="rate" label="Zuschlag" defValue="1" multiLine="false" />
  <field type="text" name="total" label="Angerechnet" readOnly="true" multiLine="false"
    formularEquation="{1}*{2}" formularEquationFields="hours,rate" />
  <field type="timeaccountings" name="timeaccountings" label="Gemeldete Zeiten" />
  <field type="signature" name="signature" label="Unterschrift" required="true" />`,
  },
  {
    id: FORM.takeOverTour,
    name: 'Tour übernehmen',
    extid: 'TAKEOVER',
    expiration: 'REQUEST',
    options: 'targetRef="kez/Tour" skipformscreenshot="true"',
    fields: `
  <field type="numeric" name="km" label="Kilometerstand" multiLine="false" required="true" />
  <field type="checkbox" name="loaded" label="Ladung geprüft" />`,
  },
  {
    id: FORM.loadCargo,
    name: 'Behälter laden',
    extid: 'LOADCARGO',
    expiration: 'REQUEST',
    options: 'targetRef="kez/Tour"',
    fields: `
  <field type="loadcargoitem" name="cargo" label="Behälter" />`,
  },
  {
    id: FORM.cargoBalance,
    name: 'Behälterbestand',
    extid: 'CARGOBALANCE',
    expiration: 'REQUEST',
    // At a stop what its customers have, else what the tour brings home.
    options: 'targetRef="kez/Tour"',
    fields: `
  <field type="cargoitem" name="cargo" label="Behälter" tableMode="true" />`,
  },
  {
    id: FORM.cargoPerJob,
    name: 'Behälter je Auftrag',
    extid: 'CARGOPERJOB',
    expiration: 'REQUEST',
    options: 'targetRef="kez/TourStop"',
    // Without the new balance the device and we would take it for 0.
    fields: `
  <field type="jobgroupcargoitem" name="jobs" label="Behälter" showSjobGroupHeader="true"
    fieldNames="cargoItemType,amtopen,amtdlv,amtreturn,newamtopen" fieldTypes="label,label,label,number,newamtopen"
    fieldLabels="Behälter,Offen,Geliefert,Zurück,Neu offen" fieldAlignments="left,right,right,right,right"
    fieldRequired="false" />`,
  },
  {
    id: FORM.advice,
    name: 'Kunden benachrichtigen',
    extid: 'ADVICE',
    expiration: 'REQUEST',
    options: 'targetRef="kez/Tour"',
    fields: `
  <field type="aviso" name="advice" label="Aviso" mode="select" required="true">
    <options><name>Verspätung</name><reasoncode>LATE</reasoncode>
      <message subject="Ihre Lieferung">Guten Tag\\nWir kommen [MIN] Minuten später ([WHY]).</message>
      <templateparams><label>Minuten</label><placeholder>[MIN]</placeholder><defvalue>30</defvalue>
        <type>input</type><mode>numeric</mode></templateparams>
      <templateparams><label>Grund</label><placeholder>[WHY]</placeholder><defvalue>Verkehr</defvalue>
        <type>select</type><selectoptions>Verkehr</selectoptions><selectoptions>Wetter</selectoptions></templateparams>
    </options>
    <options><name>Früher</name><reasoncode>EARLY</reasoncode>
      <message subject="Ihre Lieferung">Guten Tag\\nWir kommen etwas früher.</message></options>
  </field>
  <field type="maildistribute" name="mail" label="Kopie an" allowDisable="true" disableText="Kopie senden" />`,
  },
  {
    id: FORM.unloadCargo,
    name: 'Behälter abladen',
    extid: 'UNLOADCARGO',
    expiration: 'REQUEST',
    options: 'targetRef="kez/Tour"',
    fields: `
  <field type="unloadcargoitem" name="cargo" label="Behälter" required="true" notifyIfDifference="true"
    fieldNames="id,extid,label,amtloaded,amtunloaded" fieldTypes="hidden,hidden,label,label,number"
    fieldLabels="Id,Nummer,Behälter,Geladen,Abgeladen" fieldAlignments="left,left,left,right,right" />`,
  },
  {
    id: FORM.stockCheck,
    name: 'Ladung prüfen',
    extid: 'STOCKCHECK',
    expiration: 'REQUEST',
    options: 'targetRef="kez/Tour"',
    fields: `
  <field type="stockchecklist" name="stock" label="Ladung" openGroups="true" multipleFieldsForCheck="1" eventPriority="5"
    fieldNames="checked,label,amt,correction,localStorageInfo,info,extid"
    fieldTypes="checked,label,amt,correction,text,popovermaterialinfo,label"
    fieldLabels="OK,Artikel,Geladen,Fehlt,Platz,Info,Nummer" fieldAlignments="center,left,right,right,left,center,left">
    <scanConfig>
      <action>UPDATEFIELD</action><actionParam><fieldName>localStorageInfo</fieldName></actionParam>
      <contentPrefix>LP</contentPrefix>
    </scanConfig>
    <scanConfig><action>CUSTOM</action></scanConfig>
  </field>
  <field type="signature" name="signature" label="Unterschrift Lager" hiddenIfNot="dsk_needsSignature" />`,
  },
  {
    id: FORM.stockUnload,
    name: 'Restladung prüfen',
    extid: 'STOCKUNLOAD',
    expiration: 'REQUEST',
    options: 'targetRef="kez/Tour"',
    fields: `
  <field type="stockunloadlist" name="rest" label="Noch im Fahrzeug" eventPriority="5"
    fieldNames="checked,label,amt,unit,correction,reasonid,reason,extid"
    fieldTypes="checked,label,amt,label,correction,selectreason,hiddenreasonlabel,label"
    fieldLabels="OK,Artikel,Rest,Einheit,Fehlt,Begründung,Begründung,Nummer" fieldRequired="true"
    fieldAlignments="center,left,right,left,right,left,left,left">
    <scanConfig><action>CUSTOM</action></scanConfig>
  </field>`,
  },
  {
    id: FORM.drivingSale,
    name: 'Verkauf ab Fahrzeug',
    extid: 'DRIVINGSALE',
    expiration: 'REQUEST',
    options: 'targetRef="kez/TourStop"',
    fields: `
  <field type="drivingsales" name="sales" label="Verkauf" eventPriority="5" calculationDecimalCount="2"
    fieldNames="oi.posidx,label,amtavail,drivingsale,drivingsalebilling,oi.posvalue,info,extid"
    fieldTypes="hidden,label,amtavail,drivingsale,drivingsalebilling,label,popovermaterialinfo,label"
    fieldLabels="Pos.,Artikel,Frei,Verkauft,Verrechnet,Preis,Info,Nummer"
    fieldAlignments="left,left,right,right,right,right,center,left" fieldRequired="false,false,false,false,true">
    <scanConfig><action>CUSTOM</action></scanConfig>
  </field>
  <field type="payment" name="payment" label="Bezahlung" />`,
  },
  {
    id: FORM.moveToTour,
    name: 'Auf andere Tour',
    extid: 'MOVETOTOUR',
    expiration: 'REQUEST',
    options: 'targetRef="kez/TourStop" dataTasks="availabletargettours()"',
    fields: `
  <field type="movetotour" name="tour" label="Neue Tour" required="true" interface="modal" />`,
  },
  {
    id: FORM.measurements,
    name: 'Messwerte',
    extid: 'MEASUREMENTS',
    expiration: 'REQUEST',
    options: 'targetRef="kez/ServiceJob" multiinstance="true" additionalDataKey="jobsection"',
    fields: `
  <field type="dynamicelements2" name="points" label="Messpunkt {counter}" collapsible="true">
    <field type="text" name="place" label="Ort" multiLine="false" required="true" />
    <field type="decimal" name="value" label="Temperatur" multiLine="false" required="true" />
  </field>
  <field type="table" name="parts" label="Material">
    <title><label>Verbautes Material</label></title>
    <colgroup>
      <col name="part" width="50%"><header><label>Artikel</label></header><content type="text" /></col>
      <col name="amount"><header><label>Menge</label></header><content type="decimal" /></col>
      <col name="price"><header><label>Preis</label></header><content type="decimal" /></col>
      <col name="total"><header><label>Summe</label></header><content type="formular">
        <equation>{1}*{2}</equation><equationFields>amount</equationFields><equationFields>price</equationFields>
      </content><footer type="sum" unit="CHF" /></col>
    </colgroup>
    <template />
  </field>`,
  },
  {
    id: FORM.dayReport,
    name: 'Tagesrapport',
    extid: 'DAYREPORT',
    expiration: 'DAY',
    options: 'targetRef="kez/Employee" showPreview="true" stickyHeaderHeight="48"',
    fields: `
  <field type="paragraph" name="firm" defValue="#appownercompname" align="center" colorClass="primary" />
  <field type="referencetime" name="day" label="Tag" defValue="#curDate" />
  <field type="list" name="team" label="Team" optionListSource="currentteam" />
  <field type="label" name="head1" label="Arbeit" sticky="true" />
  <field type="select" name="worktype" label="Tätigkeit" optionListSource="worktypes" required="true" />
  <field type="select" name="branch" label="Ort" optionListSource="branches" interface="modal" />
  <field type="select" name="helpers" label="Zusammen mit" optionListSource="otheremployees" multiple="true" />
  <field type="time" name="begin" label="Beginn" defValue="#curTime" minuteValues="0,15,30,45" />
  <field type="time" name="end" label="Ende" minuteValues="0,30" />
  <field type="date-time" name="delivery" label="Nächste Lieferung" allowNrOfYearsInFuture="2" />
  <field type="month" name="billing" label="Verrechnen im" />
  <field type="readonlydate" name="written" label="Geschrieben am" defValue="#curDate" />
  <field type="separator" name="line" />
  <field type="label" name="head2" label="Abschluss" sticky="true" />
  <field type="select" name="car" label="Fahrzeug" optionListSource="maincars" interface="action-sheet"
    emptySelection="true" emptySelectionLabel="Keines" />
  <field type="radio" name="weather" label="Wetter" orientation="horizontal" allowEmptySelection="true">
    <option value="sun" label="#sunny" />
    <option value="clouds" label="#cloudy" />
    <option value="rain" label="#rainy" />
  </field>
  <field type="radio" name="state" label="Baustelle" required="true">
    <option value="clean" label="Aufgeräumt und abgeschlossen verlassen" />
    <option value="open" label="Es geht morgen weiter" />
  </field>
  <field type="checkbox" name="tools" label="Werkzeug vollständig im Fahrzeug" required="true" />
  <field type="checkbox" name="other" freeLabel="true" freeLabelPlaceholder="Was noch zu tun ist" />
  <field type="approve" name="hours" label="Stunden stimmen" required="true" notokmailtext="Stunden stimmen nicht"
    notokmail="office@example.org" notokshowcomment="true" />
  <field type="hiddenobjinfo" name="jobs" dataSource="localaffectedjobkezidlist" />`,
    translations: { en: { Tag: 'Day', Arbeit: 'Work', Wetter: 'Weather' } },
  },
  {
    id: FORM.workingTimes,
    name: 'Arbeitszeiten',
    extid: 'WORKINGTIMES',
    expiration: 'REQUEST',
    options:
      'targetRef="kez/Employee" skipformscreenshot="true" allowPaging="true" pagingType="week" pagingDtReplaceParam="#p" dataTasks="wtdtimeacclist(#p|day|total|true)"',
    fields: `
  <field type="label" name="period" subtype="paginglabel" pagingButtonColor="primary" />
  <field type="wtdtimeacclist" name="list" fieldNames="#startgrouped,daydate,duration,#endgrouped,startfmt,worktype"
    fieldTypes="text,text" fieldLabels="Tag,Dauer" fieldAlignments="#startgrouped,left,right,#endgrouped,right,left"
    sumFieldNames="duration" sumFieldLabels="Summe"
    enableExtraFieldNames="overtime" enableExtraFieldLabels="Überzeit" enableExtraFieldTypes="decimal" />`,
  },
  {
    id: FORM.driversLog,
    name: 'Fahrtenbuch',
    extid: 'DRIVERSLOG',
    expiration: 'REQUEST',
    options:
      'targetRef="kez/Employee" allowPaging="true" pagingType="month" pagingDtReplaceParam="#p" dataTasks="drivelog(#p)"',
    fields: `
  <field type="label" name="period" subtype="paginglabel" pagingButtonColor="primary" />
  <field type="drivelog" name="drivelog" />
  <field type="checkbox" name="checked" label="Fahrten geprüft" required="true" />`,
  },
  {
    id: FORM.inventory,
    name: 'Werkzeuginventar',
    extid: 'INVENTORY',
    expiration: 'REQUEST',
    options: 'targetRef="kez/Employee"',
    fields: `
  <field type="text" name="counter" label="Gezählt von" multiLine="false" />
  <field type="label" name="shelves" label="Werkzeug in den Fächern" sticky="true" />
  <field type="table" name="tools">
    <colgroup>${INVENTORY_COLUMNS.map(
      ([name, label, type]) => `
      <col name="${name}"><header><label>${label}</label></header><content type="${type}">
        <required>${name === 'amount'}</required>
        <style><align>${name === 'article' || type === 'text' ? 'left' : 'right'}</align></style></content></col>`,
    ).join('')}
    </colgroup>
    ${inventoryRows.join('\n    ')}
  </field>`,
  },
  {
    id: FORM.deviceCheck,
    name: 'Geräteprüfung',
    extid: 'DEVICECHECK',
    expiration: 'REQUEST',
    options: 'targetRef="kez/Employee" stickyHeaderHeight="48"',
    fields: `
  <field type="photo" name="plate" label="Typenschild" imageSources="CAMERA,CAMERAROLL" />
  <field type="dynamicelements2" name="devices" label="Gerät {counter}" collapsible="true" sticky="true"
    autoExtend="true" cannotDeleteFirstEntry="true">
    <field type="text" name="serial" label="Seriennummer" multiLine="false" required="true" />
    <field type="multiphoto" name="pictures" label="Bilder" imageSources="CAMERAROLL" maxImages="3" />
  </field>
  <field type="dynamicelements" name="visitors" label="Anwesend {counter}" maxElements="4" />
  <field type="text" name="visitor" label="Name" multiLine="false" parentViewId="visitors" />
  <field type="table" name="parts" label="Material">
    <colgroup>
      <col name="part" width="50%" requiredForPreview="true"><header><label>Artikel</label></header>
        <content type="text" /><footer><label>Summe</label></footer></col>
      <col name="amount"><header><label>Menge</label></header>
        <content type="decimal"><required>true</required></content></col>
      <col name="price"><header><label>Preis</label></header><content type="decimal" /></col>
      <col name="total"><header><label>Total</label></header><content type="formular">
        <equation>{1}*{2}</equation><equationFields>amount</equationFields><equationFields>price</equationFields>
      </content><footer type="sum" unit="CHF" /></col>
    </colgroup>
    <row><cell><value>Filter</value></cell><cell><value>1</value></cell><cell><value>12,5</value></cell></row>
    <template />
  </field>
  <field type="signature" name="technician" label="Techniker" saveSignatureWithKey="technician" />
  <field type="signature" name="customer" label="Kunde" required="true" note="Danke für Ihren Auftrag."
    feedbackOptions="happy,sad" feedbackValues="good,bad" feedbackReasonType=",dissatisfied"
    feedbackDescriptionText="Sind Sie zufrieden?" />`,
    translations: {
      en: { Seriennummer: 'Serial number', Bilder: 'Pictures', Menge: 'Amount', Kunde: 'Customer' },
    },
  },
  ...paymentForms(FORM.drivingSale),
  ...weekForms,
  ...catalogueForms,
];

/**
 * Turns one definition into the XML string sent as formdata. It puts the parts together by joining
 * strings and neither parses nor escapes anything, so a quote inside an attribute must already be
 * an entity, as in the preload task of the cash receipt. The defaults cover the optional
 * properties; fields has none because the type demands it. The result depends on the definition
 * alone, and the definition is not changed.
 */
function markup({ options = '', fields, postProcessors = [] }: Form): string {
  // One string for each post-processor, in the given order. For the forms without any, the default
  // is an empty array, so the result is empty too and no special case is needed here.
  const processors = postProcessors.map(({ type, params }) => {
    // The key becomes the name of the parameter and the value the associated field. Entries come
    // in the order in which the keys were written, so the change ticket lists the five shared
    // parameters first and then status, deficiencyid and deficiencylocalid.
    const list = Object.entries(params).map(
      ([name, field]) => `\n      <param name="${name}" associatedfield="${field}" />`,
    );
    // Each piece brings its own line break in front, here and in the parameters above. That is why
    // the lists are joined with an empty string; a separator would add blank lines or stray
    // characters to the markup.
    return `\n    <postprocessor type="${type}">${list.join('')}\n    </postprocessor>`;
  });
  // The surrounding element is written if there is at least one post-processor. A length of 0
  // counts as false and gives an empty string, so a form such as the vehicle check closes right
  // after its last field.
  const end = processors.length ? `\n  <postprocessors>${processors.join('')}\n  </postprocessors>` : '';
  // The order is fixed: attributes in the opening tag, then the fields, then the post-processors
  // as their sibling, then the closing tag. No separator is needed behind the opening tag or the
  // fields, since both following parts start with a line break when they are not empty. Loading
  // cargo, for example, yields an opening tag with targetRef, one line for its field and the
  // closing tag.
  return `<form ${options}>${fields}${end}\n</form>`;
}

/** The forms as the app gets them. */
export const formDefinitions = forms.map((form) => ({
  id: form.id,
  label: form.name,
  name: form.name,
  extid: form.extid,
  expiration: form.expiration,
  showatfinishdialog: form.showatfinishdialog ?? false,
  isbacksyncing: form.isFiled ?? false,
  isbacksyncingpdf: form.isFiled ?? false,
  formdata: markup(form),
  ...(form.translations && { formtranslations: JSON.stringify(form.translations) }),
}));
