/*
 * Stores the employees in two SQL tables, one for the current team and one for everybody else, and
 * remembers the signed-in user under a key in a separate key-value store. Both tables share one
 * mapping, so a person can move between them without conversion. Reads collect page after page and
 * turn a failure into undefined, while failures of writes are not caught here. The key-value entry
 * serves only to pick the user from the lists by id.
 */
import { Injectable } from '@angular/core';
import { Employee } from '../../_model/employee';
import { toText } from '../../_util/functions/values';
import { LeftOutRecords } from '../data/left-out-records';
import { recordsFromServer } from '../data/record-class';
import { Columns, RecordMapping, RecordTable, referenceColumns, referenceFrom } from '../data/record-table';
import { LoggingService } from '../logging/logging.service';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import { KeyValuePersistenceService } from '../persistence/key-value-persistence.service';
import { EmployeeDaoService, Staff } from './employee-dao.service';
import { EmployeeDbTableDefinition, TeamEmployeeDbTableDefinition } from './employee-db-table-definitions';

const NAME = 'EmployeeDBDaoService';
const ME_KEY = 'employee_me';

const MAPPING: RecordMapping<Employee> = {
  recordClass: Employee,
  // Absent texts become empty strings, but label goes in as it is, and its column is NOT NULL. A
  // reference takes two columns, such as primarycarid and primarycarlabel.
  toColumns: (employee) => ({
    label: employee.label,
    name: employee.name || '',
    lastname: employee.lastname || '',
    kezappstatus: employee.kezappstatus || '',
    ...referenceColumns('primarycar', employee.primarycar),
    ...referenceColumns('employmenttype', employee.employmenttype),
    tag: employee.tag || '',
    appusername: employee.appusername || '',
    ...referenceColumns('assignedsvemp', employee.assignedSvEmp),
  }),
  // Puts the column pairs back together as references. The keys are lowercase like the server's
  // fields, so assignedsvemp here is assignedSvEmp in toColumns.
  fromColumns: (columns: Columns) => ({
    primarycar: referenceFrom(columns, 'primarycar'),
    employmenttype: referenceFrom(columns, 'employmenttype'),
    assignedsvemp: referenceFrom(columns, 'assignedsvemp'),
  }),
};

@Injectable({ providedIn: 'root' })
export class EmployeeDBDaoService extends EmployeeDaoService {
  private readonly employees: RecordTable<Employee>;
  private readonly team: RecordTable<Employee>;

  constructor(
    private readonly logger: LoggingService,
    private readonly persistence: DbPersistenceService,
    private readonly keyValues: KeyValuePersistenceService,
    private readonly leftOut: LeftOutRecords,
    employeeTable: EmployeeDbTableDefinition,
    teamTable: TeamEmployeeDbTableDefinition,
  ) {
    super();
    this.employees = new RecordTable(logger, persistence, leftOut, employeeTable, MAPPING);
    this.team = new RecordTable(logger, persistence, leftOut, teamTable, MAPPING);
  }

  fromServer(reply: unknown): Employee[] {
    return recordsFromServer(Employee, reply, undefined, this.leftOut.of('employees'));
  }

  async save(employees: Employee[], team: Employee[]): Promise<void> {
    await this.persistence.transaction(async (transaction) => {
      // Every step gets the same transaction. If the clearing ran outside it, a failure while
      // inserting would leave the tables empty.
      await this.employees.clear(transaction);
      await this.team.clear(transaction);
      await this.employees.save(employees, transaction);
      await this.team.save(team, transaction);
    });
  }

  /**
   * Lies outside the transaction of save, so the lists may already be replaced when this fails.
   */
  async saveMe(me: Employee | undefined): Promise<void> {
    await this.keyValues.store(ME_KEY, me);
  }

  async load(): Promise<Staff> {
    const employees = await this.read(this.employees);
    const team = await this.getTeam();
    const stored = await this.keyValues.load<Partial<Employee>>(ME_KEY);
    // A stored id may be text.
    const isMe = ({ id }: Employee) => stored?.id && toText(id.kezId) === toText(stored.id.kezId);
    // An id found in neither list gives no user, even though the entry exists.
    return { employees, team, me: team?.find(isMe) ?? employees?.find(isMe) };
  }

  getTeam(): Promise<Employee[] | undefined> {
    return this.read(this.team);
  }

  async changeTeam({ join = [], leave = [] }: { join?: Employee[]; leave?: Employee[] }): Promise<void> {
    // A move is a delete from one table and an insert into the other. With 2 joining and 1
    // leaving, the batch deletes 2 from employees, inserts 2 into team_employees, deletes 1 from
    // team_employees and inserts 1 into employees.
    await this.persistence.executeBatch(await this.persistence.getKezDb(), [
      ...join.flatMap((employee) => [this.employees.toDelete(employee), this.team.toInsert(employee)]),
      ...leave.flatMap((employee) => [this.team.toDelete(employee), this.employees.toInsert(employee)]),
    ]);
  }

  async clear(): Promise<void> {
    await this.persistence.transaction(async (transaction) => {
      await this.employees.clear(transaction);
      await this.team.clear(transaction);
    });
    await this.keyValues.delete(ME_KEY);
  }

  /**
   * The pages go into a local list, so a failure halfway gives undefined and not some of the
   * people. An empty table gives an empty list.
   */
  private async read(table: RecordTable<Employee>): Promise<Employee[] | undefined> {
    const employees: Employee[] = [];
    try {
      await table.read((page) => employees.push(...page));
      return employees;
    } catch (error) {
      this.logger.error(NAME, 'Error reading employees from db', error);
      return undefined;
    }
  }
}
