/*
 * Applies what a driver reports during a tour to the tour, its stops, its jobs and the position of
 * its car. Tour and stop are looked up afresh for each report, and the departure times already
 * noted decide which stop is meant, so reports have to come in the order of events. Departure,
 * arrival and return also add an entry to the drives.
 */
import { STATUS } from '../data/jobs.ts';
import { COMPANY_PLACE } from '../data/journal.ts';
import { idsOf, numberOf, rowsOf } from '../values.ts';
import type { Actions, Report } from './report.ts';
import { drive } from './travel.ts';

function tourOf({ company, body }: Report) {
  const id = numberOf(body.tourkezid) || numberOf(body.currenttourid);
  // `currenttourid` counts only when `tourkezid` yields 0.
  return company.tours.find((tour) => tour.id === id);
}

/** The first stop at the reported customer that the driver has not left yet. */
function stopOf(report: Report) {
  const tour = tourOf(report);
  const branch = String(numberOf(report.body.curLocBr));
  // Ids are compared whole, so branch 1 is not found in '12_31'. If a tour visits a customer
  // twice, the second stop is matched once the first has its departure time.
  return report.company.tourStops.find(
    (stop) =>
      stop.tour.id === tour?.id && !stop.departuretstamp && stop.branchidlist.split('_').includes(branch),
  );
}

export const tourActions: Actions = {
  tourdepart: (report) => {
    const tour = tourOf(report);
    if (tour) Object.assign(tour, { status: STATUS.inProgress, startTstamp: report.time });
    drive(report, COMPANY_PLACE, false);
  },
  stoparrival: (report) => {
    const stop = stopOf(report);
    if (!stop) return;
    stop.arrivaltstamp = report.time;
    drive(report, stop.label, false);
  },
  stopleave: (report) => {
    const stop = stopOf(report);
    if (stop) stop.departuretstamp = report.time;
  },
  endoftour: (report) => drive(report, COMPANY_PLACE, true),
  tourend: (report) => {
    const tour = tourOf(report);
    if (tour) Object.assign(tour, { status: STATUS.finished, endTstamp: report.time });
  },
  tourjobend: ({ company, body }) => {
    const ids = idsOf(body.jobidstr);
    for (const job of company.jobs.filter(({ id }) => ids.has(id))) {
      job.status = STATUS.finished;
      if (body.notdelivered) job.notdelivered = true;
    }
  },
  reorderstops: (report) => {
    for (const { id, ordernumber } of rowsOf(report.body.sjoblist)) {
      const job = report.findJob(id);
      if (job) job.tourordernumber = numberOf(ordernumber);
    }
  },
  logposition: (report) => {
    const car = tourOf(report)?.car;
    const { latitude, longitude, loctstamp } = report.body;
    if (!car) return;
    // Keyed by car, so only the latest report of each car is kept.
    report.company.carPositions.set(car.id, {
      latitude: numberOf(latitude),
      longitude: numberOf(longitude),
      positiontstamp: numberOf(loctstamp) || report.time,
    });
  },
};
