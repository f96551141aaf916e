/*
 * Binds the names under which forms fetch figures to the functions that work them out. Each call
 * computes its answer afresh, narrowed by a job, period or car where the report takes one.
 */
import { carPosition, driveLog, targetTours, timeAccountings, workingTimes } from '../reports.ts';
import type { Endpoints } from '../endpoint.ts';
import { whole } from './lists.ts';

export const reportEndpoints: Endpoints = {
  datatasktimeaccountings: whole((company, { body }) => timeAccountings(company, Number(body.jobid))),
  datataskwtdtimeacclist: whole((company, { body }) => workingTimes(company, body)),
  datataskdrivelog: whole((company, { body }) => driveLog(company, body)),
  datataskavailabletargettours: whole((company) => targetTours(company)),
  carposition: whole((company, { body }) => carPosition(company, Number(body.carid))),
};
