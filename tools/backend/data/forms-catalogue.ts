/*
 * Defines five form definitions in XML field markup: two filled in at a service job and kept with
 * expiration JOB, three filled in at a tour stop with expiration REQUEST. The import from forms.ts
 * is a type only and vanishes at run time, while forms.ts imports the values here, so the two
 * modules do not wait for each other when they load. Within a field, the comma-separated
 * attributes pair up by position: a column added to fieldNames needs its entry at the same place
 * in fieldTypes and fieldLabels. A leading comma in fieldAlignments leaves the first column, here
 * a hidden id, without an alignment.
 */
import type { Form } from './forms.ts';

/**
 * These ids go two ways: the entries below take them as their id, and forms.ts spreads them into
 * FORM. A key that FORM already has would replace the earlier id there without an error, so names
 * must be unique across the id lists as well as numbers. The numbers 61 to 65 follow the 60 of the
 * inventory.
 */
export const CATALOGUE_FORM = {
  materials: 61,
  measuredWork: 62,
  additionalSale: 63,
  returns: 64,
  deposits: 65,
} as const;

/** What users find in the lists of the company: articles, steps of work, positions of a bill of quantities. */
export const catalogueForms: readonly Form[] = [
  {
    id: CATALOGUE_FORM.materials,
    name: 'Material und Arbeit',
    extid: 'MATERIALS',
    expiration: 'JOB',
    options: 'targetRef="kez/ServiceJob" showPreview="true"',
    fields: `
  <field type="material" name="materials" label="Material" defValue="1" allowDuplicateEntries="false" showPreviewHeader="true"
    fieldNames="matid,material,amount,unit,reason,photo" fieldTypes="hidden,readonly,number,readonly,selectreason,photo"
    fieldLabels="Id,Artikel,Menge,Einheit,Grund,Foto" fieldAlignments=",left,right,left,left,center"
    fieldRequired="false,false,true,false,true" fieldPreviewSize="1,4,2,1,3,2"
    reasonType="material" requiredPhotoReasonIds="12" />
  <field type="processstep" name="steps" label="Arbeitsgänge"
    fieldNames="psid,processstep,amount,unit,empid,empname"
    fieldTypes="hidden,readonly,number,text,selectemployee,hiddenemployeelabel"
    fieldLabels="Id,Arbeitsgang,Menge,Einheit,Wer,Name" fieldAlignments=",left,right,left,left" />`,
  },
  {
    id: CATALOGUE_FORM.measuredWork,
    name: 'Ausmass',
    extid: 'MEASUREDWORK',
    expiration: 'JOB',
    options: 'targetRef="kez/ServiceJob" showPreview="true"',
    fields: `
  <field type="billofquantities" name="positions" label="Positionen" showcalculation="true" showSearch="true"
    extraKeyMappingFrom="x" extraKeyMappingTo="*"
    fieldNames="boqPosNr,shortName,amountInput,unit,materialsellingprice,cost" fieldTypes="label,label,amount,label,label,label"
    fieldLabels="Pos.,Leistung,Menge,Einheit,Preis,Kosten" fieldAlignments="center,left,right,left,right,right" />`,
  },
  {
    id: CATALOGUE_FORM.additionalSale,
    name: 'Zusätzlich verkauft',
    extid: 'ADDITIONALSALE',
    expiration: 'REQUEST',
    options: 'targetRef="kez/TourStop"',
    fields: `
  <field type="addorderitem" name="sold" label="Artikel" eventPriority="5"
    fieldNames="matid,material,amtord,price,info" fieldTypes="hidden,readonly,number,number,popovermaterialinfo"
    fieldLabels="Id,Artikel,Menge,Preis,Info" fieldAlignments=",left,right,right,center">
    <scanConfig><action>CUSTOM</action></scanConfig>
  </field>`,
  },
  {
    id: CATALOGUE_FORM.returns,
    name: 'Ware zurück',
    extid: 'RETURNS',
    expiration: 'REQUEST',
    options: 'targetRef="kez/TourStop"',
    fields: `
  <field type="unannouncedreturnorderitems" name="returned" label="Zurückgegeben" fieldNames="comment,amtdlv,unit"
    fieldTypes="text,number,text" fieldLabels="Was,Menge,Einheit" fieldAlignments="left,right,left" />`,
  },
  {
    id: CATALOGUE_FORM.deposits,
    name: 'Leergut zurück',
    extid: 'DEPOSITS',
    expiration: 'REQUEST',
    options: 'targetRef="kez/TourStop"',
    fields: `
  <field type="unannouncedreturnorderitems" name="returned" label="Leergut" usematerial="true" isdeposit="true"
    fieldNames="matid,material,amtdlv,unit" fieldTypes="hidden,readonly,number,readonly" fieldLabels="Id,Artikel,Menge,Einheit"
    fieldAlignments=",left,right,left" />`,
  },
];
