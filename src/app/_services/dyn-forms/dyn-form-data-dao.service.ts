import { Injectable } from '@angular/core';
import { startOfDay, startOfISOWeek, subDays } from 'date-fns';
import type { DynForm } from '../../_model/dyn-form';
import type { DynFormData } from '../../_model/dyn-form-data';
import type { KEZObject } from '../../_model/kez-object';
import type { TourStop } from '../../_model/tour-stop';
import { isUndefinedOrNull, toText } from '../../_util/functions/values';
import type { InstanceAmounts } from '../badges/badges.service';
import { LoggingService } from '../logging/logging.service';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import { DbRow, DbValue, insertStatement } from '../persistence/db-query';
import type { DbTarget } from '../persistence/db-target';
import { DynFormDataDbTableDefinition } from './dyn-form-db-table-definitions';
import { FormTarget, formTarget, stopIdOf } from './form-target';

const NAME = 'DynFormDataDaoService';
const JOB_SECTION = '_js';

/** Beside each other in a WHERE clause, with the values of their "?". */
type Condition = readonly [sql: string, ...values: DbValue[]];

const IS_FINISHED: Condition = ['isformfinished = 1'];
// Written like the condition of the index.
const IS_OPEN: Condition = ['isformfinished = 0'];
const HAS_STOP = 'EXISTS (SELECT 1 FROM tourstops WHERE tourstops.id = stopid)';

/** Keeps what was entered into the forms. All operations reject when the database fails. */
@Injectable({ providedIn: 'root' })
export class DynFormDataDaoService {
  private readonly table: string;

  constructor(
    private readonly logger: LoggingService,
    private readonly persistence: DbPersistenceService,
    table: DynFormDataDbTableDefinition,
  ) {
    this.table = table.tableName;
  }

  /** Nothing when it is of another form or object: whoever names it may have an old or a foreign id. */
  async find(formDataId: number, form: DynForm, object: KEZObject): Promise<DynFormData | undefined> {
    const conditions: Condition[] = [
      ['id = ? AND formId = ?', formDataId, Number(form.id.kezId)],
      ofObject(object),
    ];
    return (await this.read(conditions, ''))[0];
  }

  /** What the user goes on with, if there is something that the form's expiration still lets count. */
  async findCurrent(form: DynForm, target: FormTarget): Promise<DynFormData | undefined> {
    const counts = form.expiration === 'REQUEST' ? [IS_OPEN] : this.sincePeriodStart(form);
    return (await this.read([ofTarget(form.id.kezId, target), ...counts], NEWEST))[0];
  }

  /** A new one beside those that there are. */
  async create(form: DynForm, target: FormTarget): Promise<DynFormData> {
    const now = Date.now();
    const created: DynFormData = {
      isFormFinished: false,
      entityCreatedTstamp: now,
      referenceTs: now,
      _formpi_manuallysavedatleastonce: false,
      hasChanges: false,
    };
    const formDataId = await this.save({ ...created, formData: {} }, form, target);
    return { ...created, formDataId };
  }

  /**
   * Gives the row id. What is stored already stays with its object, unless that is a stop that is gone, and keeps the keys
   * of its submission.
   */
  async save(
    data: DynFormData,
    form: DynForm,
    { object, objRef, objKey }: FormTarget,
    within?: DbTarget,
  ): Promise<number> {
    if (data.shownDrafts?.length && (data.hasChanges || data.isFormFinished))
      await this.keepAsShown(data.shownDrafts, within);
    const changed = {
      isformfinished: data.isFormFinished ? 1 : 0,
      finishRawTstamp: data.finishTs,
      formdata: toJson(data.formData && withEmptied(data.formData)),
      entityCreatedTstamp: data.entityCreatedTstamp || Date.now(),
      referenceTs: data.referenceTs,
      manuallysavedatleastonce: data._formpi_manuallysavedatleastonce ? 1 : 0,
      extFileId: data.extFileId,
      origformdata: toJson(data.origFormData),
      takenover: toJson(data.takenOver),
      jobids: data.jobIds?.join('_'),
    };
    const owner = { objRef, objId: objKey, stopid: stopIdOf(object) };
    const row = {
      id: data.formDataId,
      formId: Number(form.id.kezId),
      haschanges: data.hasChanges,
      ...owner,
      ...changed,
    };
    const updates = Object.keys(changed).map((column) => `${column} = excluded.${column}`);
    // What counts as entered by now stays so when a form that was only looked at is left.
    updates.push('haschanges = CASE excluded.haschanges WHEN 0 THEN haschanges ELSE excluded.haschanges END');
    updates.push(`stopid = CASE WHEN ${HAS_STOP} THEN stopid ELSE excluded.stopid END`);
    const { lastId } = await this.run(
      `${insertStatement('INSERT', this.table, Object.keys(row))} ON CONFLICT(id) DO UPDATE SET ${updates.join(', ')}`,
      Object.values(row),
      within,
    );
    const id = data.formDataId ?? lastId;
    if (!id) throw new Error('The database gave no id for what was entered into a form');
    return id;
  }

  /** Stores other values as long as nobody has entered any. */
  async renew({ formDataId, formData = {}, takenOver }: DynFormData): Promise<void> {
    const statement = `UPDATE ${this.table} SET formdata = ?, takenover = ? WHERE id = ? AND haschanges = 0 AND isformfinished = 0`;
    await this.run(statement, [toJson(withEmptied(formData)), toJson(takenOver), formDataId]);
  }

  async updateAcuKey(formDataId: number, acukey: string, acid: number): Promise<void> {
    const statement = `UPDATE ${this.table} SET acukey = ?, acid = ? WHERE id = ?`;
    await this.run(statement, [acukey, acid, formDataId]);
  }

  async delete({ formDataId }: DynFormData, within?: DbTarget): Promise<void> {
    await this.run(`DELETE FROM ${this.table} WHERE id = ?`, [formDataId], within);
  }

  /** @param maxAgeDays 0: finished today */
  async isFinished(form: DynForm, target: FormTarget, maxAgeDays = 0): Promise<boolean> {
    const conditions = [
      ofTarget(form.id.kezId, target),
      IS_FINISHED,
      ...this.sincePeriodStart(form, maxAgeDays),
    ];
    return (await this.read(conditions, NEWEST)).length > 0;
  }

  async findLastFinished(formId: number | undefined, target?: FormTarget): Promise<DynFormData | undefined> {
    return (await this.read([ofTarget(formId, target), IS_FINISHED], NEWEST))[0];
  }

  async findFirst(formId: number | undefined, target?: FormTarget): Promise<DynFormData | undefined> {
    return (await this.read([ofTarget(formId, target)], 'ORDER BY id LIMIT 1'))[0];
  }

  /** Those of all forms, the latest first, without those of job sections and the like. */
  findAll(object: KEZObject): Promise<DynFormData[]> {
    return this.read([ofKey(formTarget(object))], 'ORDER BY entityCreatedTstamp DESC LIMIT 100', (row) => ({
      dynFormId: Number(row['formId']),
    }));
  }

  findOpen(form: DynForm, target: FormTarget): Promise<DynFormData[]> {
    return this.read([ofTarget(form.id.kezId, target), IS_OPEN], 'ORDER BY id');
  }

  /** Those of all sections of the job. */
  findOpenOfJobSections(form: DynForm, job: KEZObject): Promise<DynFormData[]> {
    const start = job.getDynFormDataKey() + JOB_SECTION;
    const conditions: Condition[] = [
      ['formId = ? AND objRef = ?', Number(form.id.kezId), job.id.objRef],
      // Not LIKE, for which "_" stands for any character.
      ['substr(objId, 1, ?) = ?', start.length, start],
      IS_OPEN,
    ];
    return this.read(conditions, 'ORDER BY id', ({ objId }) => ({
      jobSectionId: toText(objId).slice(start.length),
    }));
  }

  async countFinishedSince(
    formId: number | undefined,
    target: FormTarget,
    timestamp: number,
  ): Promise<number> {
    const where = and([ofTarget(formId, target), IS_FINISHED, ['referenceTs > ?', timestamp]]);
    const { values } = await this.run(
      `SELECT COUNT(*) AS amount FROM ${this.table} WHERE ${where.sql}`,
      where.values,
    );
    return Number(values[0]?.['amount']);
  }

  /** The ids of the jobs for which the form has been submitted: at this stop, or today at one that they may have left. */
  async findReportedJobs(form: DynForm, { object }: FormTarget): Promise<string[]> {
    const formId = Number(form.id.kezId);
    // Not those that it has from a stop that is gone: on another day, the same jobs are planned for a further visit.
    const here: Condition = ['formId = ? AND stopid = ?', formId, stopIdOf(object)];
    const today = and([['formId = ?', formId], finishedToday(), IS_FINISHED]);
    const parts = [and([here, IS_FINISHED]), today];
    const selects = parts.map(({ sql }) => `SELECT objRef, objId, jobids FROM ${this.table} WHERE ${sql}`);
    const { values } = await this.run(
      // A plain UNION would be sorted, and SQLite then goes through all that was ever submitted of the form.
      selects.join(' UNION ALL '),
      parts.flatMap((part) => part.values),
    );
    return values.flatMap((row) => jobIdsIn(row) ?? []);
  }

  /** Whether any holds the text, also in what it was before a change. */
  async isAnywhere(text: string): Promise<boolean> {
    const written = JSON.stringify(text).slice(1, -1);
    const either: Condition = ['(instr(formdata, ?) OR instr(origformdata, ?))', written, written];
    return (await this.read([either], 'LIMIT 1')).length > 0;
  }

  /** Whether one that is still filled in holds the text. */
  async isOpenWith(text: string): Promise<boolean> {
    const written = JSON.stringify(text).slice(1, -1);
    return (await this.read([['instr(formdata, ?)', written], IS_OPEN], 'LIMIT 1')).length > 0;
  }

  /** The numbers of unfinished ones, as menus show them. Those of a stop count under the key that it has now, or had last. */
  async countOpen(
    keyOfStop: (id: number) => string | undefined,
  ): Promise<{ all: InstanceAmounts; byJob: InstanceAmounts }> {
    const { values } = await this.run(
      `SELECT formId, objRef, objId, stopid, COUNT(*) AS amount FROM ${this.table} WHERE ${IS_OPEN[0]}
       GROUP BY formId, objRef, objId, stopid`,
      [],
    );
    const all: InstanceAmounts = {};
    const byJob: InstanceAmounts = {};
    for (const { formId, objRef, objId, stopid, amount } of values) {
      const objKey = (stopid && keyOfStop(Number(stopid))) ?? objId;
      const key = [formId, objRef, objKey].map(toText).join(';');
      all[key] = (all[key] ?? 0) + Number(amount);
      const [job = '', section] = key.split(JOB_SECTION);
      if (section !== undefined) byJob[job] = (byJob[job] ?? 0) + Number(amount);
    }
    return { all, byJob };
  }

  /** The back end has taken over an object of this device. */
  async moveTo(old: KEZObject, taken: KEZObject): Promise<void> {
    const [ofOld, ...values] = ofObject(old);
    await this.run(`UPDATE ${this.table} SET objId = ? || substr(objId, ?) WHERE ${ofOld}`, [
      taken.getDynFormDataKey(),
      old.getDynFormDataKey().length + 1,
      ...values,
    ]);
  }

  /**
   * A download has changed the jobs of some stops: what these had goes along, also from one that is gone. What was submitted
   * there on another day stays behind: the same jobs are planned for a further visit.
   */
  async followTourStops(
    before: readonly TourStop[],
    after: readonly TourStop[],
    within?: DbTarget,
  ): Promise<void> {
    const present = new Map(after.map((stop) => [stop.getKezId(), stop.getDynFormDataKey()]));
    // Naming the forms lets SQLite use an index.
    const isOfForm: Condition = ['formId IN (SELECT id FROM dynForms)'];
    for (const stop of before) {
      const key = present.get(stop.getKezId());
      if (key === undefined || key === stop.getDynFormDataKey()) continue;
      const id = stop.getKezId();
      const gone = ofGoneStop(stop);
      const parts = [[['stopid = ?', id]], [IS_OPEN, gone], [isOfForm, finishedToday(), gone]] as const;
      for (const { sql, values } of parts.map(and))
        await this.run(
          `UPDATE ${this.table} SET stopid = ?, jobids = COALESCE(jobids, objId), objId = ? WHERE ${sql}`,
          [id, key, ...values],
          within,
        );
    }
  }

  async clear(within?: DbTarget): Promise<void> {
    await this.persistence.truncateTable(within ?? (await this.persistence.getKezDb()), this.table);
  }

  /** The period that the form's expiration names, in local time. */
  private sincePeriodStart({ expiration = '' }: DynForm, daysBefore = 0): Condition[] {
    const from = (start: Date): Condition[] => [['referenceTs >= ?', start.getTime()]];
    switch (expiration) {
      case 'REQUEST':
      case 'DAY':
        return from(startOfDay(subDays(Date.now(), daysBefore)));
      case 'WEEK':
        return from(startOfISOWeek(Date.now()));
      case 'JOB':
        return [];
      default:
        this.logger.log(NAME, 'expiration', expiration, 'not yet implemented');
        return [];
    }
  }

  private async keepAsShown(formDataIds: readonly number[], within?: DbTarget): Promise<void> {
    const ids = formDataIds.map(() => '?').join();
    const statement = `UPDATE ${this.table} SET haschanges = NULL WHERE id IN (${ids}) AND haschanges = 0 AND isformfinished = 0`;
    await this.run(statement, formDataIds, within);
  }

  private async read(
    conditions: readonly Condition[],
    order: string,
    more: (row: DbRow) => Partial<DynFormData> = () => ({}),
  ): Promise<DynFormData[]> {
    const { sql, values } = and(conditions);
    const rows = await this.run(`SELECT * FROM ${this.table} WHERE ${sql} ${order}`, values);
    return rows.values.map((row) => ({ ...toData(row), ...more(row) }));
  }

  private async run(statement: string, parameters: readonly DbValue[], within?: DbTarget) {
    try {
      return await (within ?? (await this.persistence.getKezDb())).run({ statement, parameters });
    } catch (error) {
      this.logger.error(NAME, '- the database refused', statement, error);
      throw error;
    }
  }
}

/** Those of a stop itself go before those that it has from another one. */
const NEWEST = `ORDER BY ${HAS_STOP} DESC, referenceTs DESC, id DESC LIMIT 1`;

function finishedToday(): Condition {
  return ['finishRawTstamp >= ?', startOfDay(Date.now()).getTime()];
}

function ofTarget(formId: number | undefined, target?: FormTarget): Condition {
  const id = Number(formId);
  const ofForm: Condition = ['formId = ?', id];
  const atStop = target && ofStop(target.object, ofForm);
  const ofOther = target ? [ofForm, ofKey(target)] : [ofForm];
  // With the "+" SQLite looks for the stop, and not through all that was ever submitted of the form.
  const { sql, values } = and(atStop ? [['+formId = ?', id], atStop] : ofOther);
  return [sql, ...values];
}

function ofKey({ object, objRef, objKey }: FormTarget): Condition {
  return ofStop(object) ?? ['objRef = ? AND objId = ?', objRef, objKey];
}

/** Those of the stop itself, and of one that is gone and had the very same jobs: the office may plan them anew. */
function ofStop(object: KEZObject, ...more: readonly Condition[]): Condition | undefined {
  const id = stopIdOf(object);
  if (id === undefined) return undefined;
  const { sql, values } = and([...more, ofGoneStop(object)]);
  return [`(stopid = ? OR ${sql})`, id, ...values];
}

/** A stop without jobs takes the place of no other. */
function ofGoneStop(stop: KEZObject): Condition {
  const condition = `objRef = ? AND objId = ? AND objId <> '' AND NOT ${HAS_STOP}`;
  return [condition, stop.id.objRef, stop.getDynFormDataKey()];
}

/** Also what is kept apart by a job section and the like. */
function ofObject(object: KEZObject): Condition {
  const key = object.getDynFormDataKey();
  const condition = 'objRef = ? AND (objId = ? OR substr(objId, 1, ?) = ?)';
  return ofStop(object) ?? [condition, object.id.objRef, key, key.length + 1, `${key}_`];
}

function and(conditions: readonly Condition[]): { sql: string; values: DbValue[] } {
  return {
    sql: conditions.map(([sql]) => sql).join(' AND '),
    values: conditions.flatMap(([, ...values]) => values),
  };
}

/** JSON leaves out what has no value, and a choice that was taken back would have its default again. */
function withEmptied(values: Record<string, unknown>): Record<string, unknown> {
  return Object.fromEntries(Object.entries(values).map(([name, value]) => [name, value ?? null]));
}

function toJson(values: Record<string, unknown> | undefined): string | undefined {
  return values && JSON.stringify(values);
}

function fromJson(json: unknown): Record<string, unknown> | undefined {
  return json ? (JSON.parse(toText(json)) as Record<string, unknown>) : undefined;
}

function toData(row: DbRow): DynFormData {
  return {
    formDataId: Number(row['id']),
    formData: fromJson(row['formdata']),
    isFormFinished: row['isformfinished'] === 1,
    finishTs: numberIn(row['finishRawTstamp']),
    entityCreatedTstamp: Number(row['entityCreatedTstamp']),
    referenceTs: Number(row['referenceTs']),
    _formpi_manuallysavedatleastonce: row['manuallysavedatleastonce'] === 1,
    hasChanges: isUndefinedOrNull(row['haschanges']) ? undefined : row['haschanges'] === 1,
    extFileId: toText(row['extFileId']) || undefined,
    acukey: toText(row['acukey']) || undefined,
    acid: numberIn(row['acid']),
    origFormData: fromJson(row['origformdata']),
    takenOver: fromJson(row['takenover']),
    jobIds: jobIdsIn(row),
  };
}

/** Where none are noted, those that the stop had when the form was begun. */
function jobIdsIn({ objRef, jobids, objId }: DbRow): string[] | undefined {
  return objRef === 'kez/TourStop'
    ? toText(jobids ?? objId)
        .split('_')
        .filter(Boolean)
    : undefined;
}

function numberIn(column: unknown): number | undefined {
  return column === null || column === undefined ? undefined : Number(column);
}
