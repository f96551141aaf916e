/*
 * Measures how long a form with a weekly time sheet takes to open, for a given number of
 * employees.
 */
import type { EnvironmentInjector } from '@angular/core';
import { openForm } from './form.page';
import { whenReady } from './goods.page';

/**
 * Serves both as the columns of the field and as the keys of each employee's days, which therefore
 * match.
 */
const DAYS = ['mo', 'di', 'mi', 'do', 'fr', 'sa', 'so'];
const FIELD = `<field type="manualweeklytimeaccountings" name="sysarweek" colNames="${DAYS.join()}" colLabels="${DAYS.join()}"
  cellFieldNames="hours,breaks,bonus,remark" cellFieldTypes="number,number,number,text"
  cellFieldLabels="Hours,Breaks,Bonus,Remark" />`;

/** Milliseconds until the first employees of a week are on the screen. */
export async function openWeek(injector: EnvironmentInjector, employees: number): Promise<number> {
  await whenReady(injector);
  const rows = Array.from({ length: employees }, (_, index) => ({
    kezid: index + 1,
    empid: index + 1,
    employee: `Employee ${index + 1}`,
    days: Object.fromEntries(DAYS.map((day) => [day, { hours: 8, breaks: 1, remark: '' }])),
  }));
  // The key has to be the name given in FIELD.
  return openForm(injector, FIELD, { sysarweek: rows });
}
