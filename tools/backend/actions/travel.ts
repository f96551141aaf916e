/*
 * Keeps the log of drives and notes what the user does on the way. `drive` appends an entry that
 * opens, continues or closes a trip, and its callers choose the place and whether the trip ends
 * there. The car in use is shared state of the company: a report without a car number falls back
 * to the one used last.
 */
import { COMPANY_PLACE } from '../data/journal.ts';
import { numberOf, textOf } from '../values.ts';
import type { Actions, Report } from './report.ts';

const HOME = 3;

/** Notes where a car is; a trip begins and ends at home or at the company. */
export function drive(report: Report, place: number | string, isEnd: boolean): void {
  const { company, body, time } = report;
  const last = company.drives.at(-1);
  const car = numberOf(body.curcarid) || company.usedCar;
  const km = numberOf(body.ckm) || numberOf(body.mileage);
  company.usedCar = car;
  // The trip number rises only after an entry that closed a trip: entries 1 and 1 (closing) are
  // followed by 2. The driving time is counted only within an open trip, and is 0 when a report is
  // dated before the previous entry.
  company.drives.push({
    tstamp: time,
    businesstripid: last ? last.businesstripid + (last.iseot ? 1 : 0) : 1,
    car,
    place,
    ...(km && { submittedcarkmvalue: km }),
    ...(last && !last.iseot && { durdrive: Math.max(time - last.tstamp, 0) }),
    iseot: isEnd,
  });
  setMileage(report, car, km);
}

function setMileage({ company }: Report, carId: number, km: number): void {
  const car = company.cars.find(({ id }) => id === carId);
  if (car && km) car.actkm = km;
}

function arrive(report: Report): void {
  const { body, job, company } = report;
  const branch = company.branches.find(({ id }) => id === numberOf(body.branchid));
  const kind = numberOf(body.pt_real);
  // Home and company count only when neither a job nor a branch is found; the kind then serves as
  // the place and closes the trip.
  const isBase = !job && !branch && (kind === HOME || kind === COMPANY_PLACE);
  const name = job?.label ?? branch?.label ?? textOf(body.destinationInfo);
  drive(report, isBase ? kind : name, isBase);
  report.startJob(job);
  report.note(job ? 'Arbeit beim Kunden' : 'Arbeit', job);
}

export const travelActions: Actions = {
  traveldepart: (report) => {
    const isUnderWay = report.company.drives.at(-1)?.iseot === false;
    const place = report.job?.label ?? (numberOf(report.body.pt_real) || COMPANY_PLACE);
    // A trip that is still open gets no second start, but the job is left and the drive noted all
    // the same.
    if (!isUnderWay) drive(report, place, false);
    report.leaveJob();
    report.note('Fahrt');
  },
  travelarrive: arrive,
  driverpassengeridentification: (report) => {
    report.company.usedCar = numberOf(report.body.curcarid) || report.company.usedCar;
  },
  mileage: (report) => setMileage(report, numberOf(report.body.curcarid), numberOf(report.body.mileage)),
  startofsteeringpause: (report) => report.note('Lenkpause'),
  endofsteeringpause: (report) => report.note('Fahrt'),
  startofrestingpause: (report) => report.note('Ruhepause'),
  endofrestingpause: (report) => report.note('Fahrt'),
};
