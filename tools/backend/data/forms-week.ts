/*
 * Defines three forms that target an employee and cover a week of a whole crew: a grid of working
 * times, a grid of materials, and a list of times with absences. The grids name their columns by
 * day, and colNames and colLabels must keep the same order and the same separators. In the list,
 * the hours are calculated from the other two time columns: the numbers in the equation count from
 * 1 through the listed equation fields, so with from and to, {2}-{1} is the end minus the
 * beginning. Swapping the two fields would turn the sign.
 */
import type { Form } from './forms.ts';

/**
 * The numbers are not consecutive: 70, 71 and then 75. They are taken over into FORM by name, so
 * an entry keeps its number whatever its position, and a new one needs a number that FORM does not
 * use yet.
 */
export const WEEK_FORM = { week: 70, weekMaterials: 71, crewTimes: 75 } as const;

/** What a foreman reports for the whole crew. */
export const weekForms: readonly Form[] = [
  {
    id: WEEK_FORM.week,
    name: 'Wochenrapport',
    extid: 'WEEK',
    expiration: 'REQUEST',
    options: 'targetRef="kez/Employee" skipformscreenshot="true" showPreview="true"',
    fields: `
  <field type="manualweeklytimeaccountings" name="sysarweek" label="Woche" prefillWithTeam="true" allowCompletionAid="true"
    colNames="mo,di,mi,do,fr#sa,so" colLabels="Mo,Di,Mi,Do,Fr#Sa,So"
    rowFieldNames="job" rowFieldTypes="servicejobselect" rowFieldLabels="Auftrag"
    cellFieldNames="work,worktypeid,worktype,rest"
    cellFieldTypes="fromto,selectworktype,hiddenworktypelabel,remainingabsence"
    cellFieldLabels="Von;Bis;Std.,Tätigkeit,,Abwesend" />`,
  },
  {
    id: WEEK_FORM.weekMaterials,
    name: 'Wochenmaterial',
    extid: 'WEEKMATERIALS',
    expiration: 'REQUEST',
    options: 'targetRef="kez/Employee" skipformscreenshot="true" showPreview="true"',
    fields: `
  <field type="weeklymaterials" name="sysarmaterials" label="Material der Woche" rowLabel="Artikel" cellFieldLabel="Menge"
    colNames="mo,di,mi,do,fr#sa" colLabels="Mo,Di,Mi,Do,Fr#Sa" allowCompletionAid="true" />`,
  },
  {
    id: WEEK_FORM.crewTimes,
    name: 'Zeiten und Absenzen',
    extid: 'CREWTIMES',
    // A day would lose what was entered for the week.
    expiration: 'REQUEST',
    options:
      'targetRef="kez/Employee" skipformscreenshot="true" dataTasks="manualtimeaccpreselect(#dynformid|#objid|#objref|lastfinished)"',
    fields: `
  <field type="workweek" name="ww" label="KW" inline="true" />
  <field type="manualtimeaccountings" name="sysarmanualzeitbuchungen" label="Arbeitszeit" required="true" allowCopy="true"
    prefillWithTeam="true"
    fieldNames="empid,employee,from,to,hours,comment,worktypeid,worktype"
    fieldTypes="hidden,readonly,time,time,number,text,selectworktype,hiddenworktypelabel"
    fieldLabels="Nr.,Mitarbeiter,Von,Bis,Stunden,Bemerkung,Tätigkeit,Tätigkeit"
    fieldAlignments=",left,,,right,left,," fieldRequired="true,true,true,true,true,false,true,true"
    fieldPrefill="true,true,false,false,false,false,false,false" minuteValues="0,15,30,45"
    timeAccFormularResultFieldNames="hours" timeAccFormularEquations="{2}-{1}" timeAccFormularEquationFields="from,to" />
  <field type="manualabsences" name="absences" label="Absenzen" />
  <field type="timematrix" name="sysartimemaxtrix" label="Mannschaft" />
  <field type="workdone" name="done" label="Erledigt" required="true" />`,
  },
];
