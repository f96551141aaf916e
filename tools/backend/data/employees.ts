/*
 * Expands short rows into employee records and turns the numbers for car and supervisor into
 * references. The id and label pairs are built first for the whole table, and the records then
 * draw on them, so a row may name a supervisor who is listed further down.
 */
import { cars } from './cars.ts';
import { reference, type Reference } from './reference.ts';

export interface Employee extends Reference {
  readonly name: string;
  readonly lastname: string;
  readonly kezappstatus: 'qasActive' | 'qasPassive';
  readonly employmenttype: Reference;
  readonly tag: string;
  /** Empty for those who do not use the app. */
  readonly appusername: string;
  /**
   * Left out, not empty, for people without a car of their own, such as drivers 14 and 15.
   */
  readonly primarycar?: Reference;
  readonly assignedsvemp?: Reference;
}

/**
 * The label of a type also becomes the employee's tag.
 */
const TECHNICIAN = { id: 1, label: 'Servicetechnik' };
const DRIVER = { id: 2, label: 'Auslieferung' };
const APPRENTICE = { id: 3, label: 'Lehrling' };
const OFFICE = { id: 4, label: 'Büro' };

/** The user whose day the jobs and the tour fill. */
export const LOGIN_NAME = 'anna';
/**
 * Must be the id of the row whose lower-cased first name is LOGIN_NAME; here 'Anna' in row 1 gives
 * 'anna'. The crew plan uses it as leader.
 */
export const LOGIN_EMPLOYEE_ID = 1;

interface Row {
  id: number;
  name: string;
  lastname: string;
  type: Reference;
  /**
   * An id from this same table; the office rows have none.
   */
  supervisor?: number;
  car?: number;
}

const ROWS: readonly Row[] = [
  { id: 1, name: 'Anna', lastname: 'Keller', type: TECHNICIAN, supervisor: 20, car: 201 },
  { id: 2, name: 'Beat', lastname: 'Zumsteg', type: TECHNICIAN, supervisor: 20, car: 202 },
  { id: 3, name: 'Carla', lastname: 'Bernasconi', type: TECHNICIAN, supervisor: 20, car: 203 },
  { id: 4, name: 'David', lastname: 'Frey', type: TECHNICIAN, supervisor: 20, car: 204 },
  { id: 5, name: 'Elif', lastname: 'Yıldız', type: TECHNICIAN, supervisor: 21, car: 205 },
  { id: 6, name: 'Fabian', lastname: 'Schäuble', type: TECHNICIAN, supervisor: 21, car: 206 },
  { id: 7, name: 'Greta', lastname: 'Lindner', type: TECHNICIAN, supervisor: 21, car: 207 },
  { id: 8, name: 'Hannes', lastname: 'Müller', type: APPRENTICE, supervisor: 1 },
  { id: 9, name: 'Ilaria', lastname: 'Conti', type: APPRENTICE, supervisor: 2 },
  { id: 10, name: 'Jonas', lastname: 'Wyss', type: APPRENTICE, supervisor: 6 },
  { id: 11, name: 'Katrin', lastname: 'Vogt', type: DRIVER, supervisor: 22, car: 211 },
  { id: 12, name: 'Luca', lastname: 'Meier', type: DRIVER, supervisor: 22, car: 212 },
  { id: 13, name: 'Milan', lastname: 'Petrović', type: DRIVER, supervisor: 22, car: 213 },
  { id: 14, name: 'Nadja', lastname: 'Brunner', type: DRIVER, supervisor: 22 },
  { id: 15, name: 'Oskar', lastname: 'Haas', type: DRIVER, supervisor: 22 },
  { id: 20, name: 'Petra', lastname: 'Sutter', type: OFFICE },
  { id: 21, name: 'Ralf', lastname: 'Kiefer', type: OFFICE },
  { id: 22, name: 'Sandra', lastname: 'Gerber', type: OFFICE },
  { id: 23, name: 'Thomas', lastname: 'Ammann', type: OFFICE },
  { id: 24, name: 'Ursula', lastname: 'Roth', type: OFFICE },
];

/**
 * Needed before the records: employee 1 refers to 20, whose own record would not exist yet at that
 * point.
 */
const names = ROWS.map(({ id, name, lastname }) => ({ id, label: `${name} ${lastname}` }));

/**
 * Apprentices are recognised by object identity, so their rows must use the APPRENTICE constant.
 * They become passive and get an empty user name. User names come from first names alone, so two
 * app users with the same first name would clash. A missing car or supervisor spreads to nothing
 * and leaves the key out.
 */
export const employees: readonly Employee[] = ROWS.map(({ id, name, lastname, type, supervisor, car }) => ({
  ...reference(names, id),
  name,
  lastname,
  kezappstatus: type === APPRENTICE ? 'qasPassive' : 'qasActive',
  employmenttype: type,
  tag: type.label,
  appusername: type === APPRENTICE ? '' : name.toLowerCase(),
  ...(car && { primarycar: reference(cars, car) }),
  ...(supervisor && { assignedsvemp: reference(names, supervisor) }),
}));
