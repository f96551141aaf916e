import { carPosition, driveLog, targetTours, timeAccountings, workingTimes } from '../data/reports.ts';
import type { Endpoints } from '../endpoint.ts';
import { whole } from './lists.ts';

export const reportEndpoints: Endpoints = {
  datatasktimeaccountings: whole(timeAccountings),
  datataskwtdtimeacclist: whole(workingTimes),
  datataskdrivelog: whole(driveLog),
  datataskavailabletargettours: whole(() => targetTours),
  carposition: whole((_company, { body }) => carPosition(Number(body.carid))),
};
