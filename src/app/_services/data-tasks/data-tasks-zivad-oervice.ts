/*
 * Answers named data tasks, each with a key and a value. The mode selects a task from a table, and
 * the task takes its parameters by position. Some tasks ask the back end through one shared
 * method, which yields nothing while no user is signed in; the two form data tasks read what is
 * stored on the device. Failed downloads are logged and passed on to the caller.
 */
import { Injectable } from '@angular/core';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { PositionLog } from '../../_model/position-log';
import type { RemoteActionData } from '../../_model/remote-action';
import { isDict } from '../../_util/functions/values';
import { ClientStateService } from '../client-state/client-state.service';
import { MissingObjectError } from '../client-state/missing-object-error';
import { DownloadService } from '../data/download.service';
import { DynFormsService } from '../dyn-forms/dyn-forms.service';
import { LoggingService } from '../logging/logging.service';
import { DataTaskAnswer, DataTasksService } from './data-tasks.service';
import { readPeriod } from './period';

const NAME = 'DataTasksZivadOervice';

export const MOVE_TO_TOUR_DATA_KEY = 'movetotourdata';
/**
 * Serves twice: as the key of the answer and as the member of the stored form data that holds the
 * value.
 */
const MANUAL_TIME_ACCOUNTINGS_KEY = 'sysarmanualzeitbuchungen';

interface DataTask {
  key: string;
  run: (params: string[]) => Promise<unknown>;
}

@Injectable({ providedIn: 'root' })
export class DataTasksZivadOervice extends DataTasksService {
  /**
   * Maps a mode to its task; the key of the answer can differ from the mode, as "loadlastdata"
   * answers under "formdata". The arrow functions put off the use of the injected services until a
   * task runs, as the map is built during construction.
   */
  private readonly tasks = new Map<string, DataTask>([
    ['remotetimeaccountings', { key: 'timeaccountings', run: (params) => this.getTimeAccountings(params) }],
    ['wtdtimeacclist', { key: 'wtdtimeacclist', run: (params) => this.getWtdTimeAccList(params) }],
    ['drivelog', { key: 'drivelog', run: (params) => this.getDriveLog(params) }],
    [
      'manualtimeaccpreselect',
      { key: MANUAL_TIME_ACCOUNTINGS_KEY, run: (params) => this.getManualTimeAccountings(params) },
    ],
    ['loadlastdata', { key: 'formdata', run: (params) => this.getLastFormData(params) }],
    ['availabletargettours', { key: MOVE_TO_TOUR_DATA_KEY, run: () => this.getAvailableTargetTours() }],
  ]);

  constructor(
    private readonly logger: LoggingService,
    private readonly downloads: DownloadService,
    private readonly clientStateService: ClientStateService,
    private readonly dynFormsService: DynFormsService,
  ) {
    super();
  }

  /**
   * Null means signed out as well as a reply that is no object; a failed download rejects.
   */
  async getCarPosition(carId: number): Promise<PositionLog | null> {
    if (!this.downloads.isSignedIn) return null;
    const position = await this.downloads.fetch('carposition', { carid: carId });
    return isDict(position) ? PositionLog.fromDto(position) : null;
  }

  /**
   * An unknown mode gives undefined as a whole. A known one gives an answer even without data,
   * with value undefined.
   */
  async getDataTask(mode: string, params: string[]): Promise<DataTaskAnswer | undefined> {
    const task = this.tasks.get(mode);
    if (!task) {
      this.logger.warn(NAME, '- No datatask for', mode, 'implemented!');
      return undefined;
    }
    this.logger.log(NAME, '- Start datatask', mode, params);
    return { key: task.key, value: await task.run(params) };
  }

  /**
   * Empty parameters count as missing: without any, the request asks for "curweek" with list view
   * 3 and setting "all". Of the reply only the member "drivelog" is returned.
   */
  getDriveLog([period, listView, privateSetting]: string[]): Promise<unknown> {
    return this.ask('Drive Log', 'datataskdrivelog', 'drivelog', () => ({
      ...readPeriod(period || 'curweek'),
      btlistview: listView || 3,
      btprivatesetting: privateSetting || 'all',
    }));
  }

  getWtdTimeAccList([period, groupBy = '', sum = '', addOtsInfos = '']: string[]): Promise<unknown> {
    return this.ask('Wtd Time Acc List', 'datataskwtdtimeacclist', undefined, () => ({
      ...readPeriod(period || 'today'),
      taccgroupby: groupBy,
      taccsum: sum,
      addotsinfos: addOtsInfos,
    }));
  }

  getTimeAccountings([mode]: string[]): Promise<unknown> {
    return this.ask('Time Accountings', 'datatasktimeaccountings', undefined, () => {
      const job = this.clientStateService.theState.value?.serviceJobId;
      // Thrown while ask builds the request, so it is logged like a failed download. When signed
      // out, no current job is needed, as the request is not built at all.
      if (!job) throw new MissingObjectError('The time accountings of a job need a current job');
      return { mode, jobid: job.kezId, lastfinishtstamp: Date.now() };
    });
  }

  /** Works on what is stored on the device, also when no user is signed in. */
  async getLastFormData(params: string[]): Promise<Record<string, unknown>> {
    // The first four parameters belong to findFormData. With {a: 1, b: 2} stored and the list "a",
    // "include" gives {a: 1} and "exclude" gives {b: 2}; without a mode and list, all values are
    // returned.
    const [, , , , dataMode, attributeList = ''] = params;
    const stored = await this.findFormData(params);
    if (!stored) return {};
    // The reference time is withheld in both modes, so it is taken out of the values and also out
    // of the requested names.
    const { referencetime: _, ...values } = stored;
    const attributes = attributeList.split(',').filter((name) => name && name !== 'referencetime');
    switch (dataMode || 'exclude') {
      case 'include':
        // A requested name that is not stored appears with the value undefined.
        return Object.fromEntries(attributes.map((name) => [name, values[name]]));
      case 'exclude':
        return Object.fromEntries(Object.entries(values).filter(([name]) => !attributes.includes(name)));
      default:
        return {};
    }
  }

  /** Like `getLastFormData`. */
  async getManualTimeAccountings(params: string[]): Promise<unknown> {
    if (!params.length) {
      this.logger.warn(NAME, 'cannot get datatask for manual time accountings without params');
      return [];
    }
    const stored = await this.findFormData(params);
    const accountings = stored?.[MANUAL_TIME_ACCOUNTINGS_KEY];
    if (!accountings) this.logger.log(NAME, 'Could not find any fitting dynform data');
    // Other empty values such as null become undefined too, while an empty list is returned as it
    // is.
    return accountings || undefined;
  }

  getAvailableTargetTours(): Promise<unknown> {
    return this.ask('Available Target Tours', 'datataskavailabletargettours', undefined, () => ({}));
  }

  /** Nothing while no user is signed in. */
  private async ask(
    name: string,
    endpoint: string,
    member: string | undefined,
    buildRequest: () => RemoteActionData,
  ): Promise<unknown> {
    // Checked before buildRequest runs, so a signed-out call cannot fail for lack of data.
    if (!this.downloads.isSignedIn) return undefined;
    try {
      const reply = await this.downloads.fetch(endpoint, buildRequest());
      // Without a member name the whole reply is the value; with one, a reply that is no object
      // gives undefined.
      if (member === undefined) return reply;
      return isDict(reply) ? reply[member] : undefined;
    } catch (error) {
      this.logger.error(NAME, `Error downloading ${name} DataTask: `, error);
      throw error;
    }
  }

  private async findFormData([formId = '', objectId, objRef, fetchMode]: string[]): Promise<
    Record<string, unknown> | undefined
  > {
    // The ids arrive as JSON text, so malformed text makes the task reject. Without an objectId
    // the object is looked up by its type alone.
    const id = objectId ? (JSON.parse(objectId) as KEZObjectId) : undefined;
    const object = this.clientStateService.getKezObjectForForm(objRef, id);
    // Without an object there is nothing to look up, and formId is not parsed.
    if (!object) return undefined;
    const stored = await this.dynFormsService.getSpecificDynFormDataFor(
      JSON.parse(formId) as KEZObjectId,
      object,
      objRef,
      fetchMode || 'default',
    );
    return stored?.formData;
  }
}
