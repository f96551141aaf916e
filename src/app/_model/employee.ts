import { Databag, KEZObject } from './kez-object';
import { KEZObjectId } from './kez-object-id';
import { KEZRecord, objectId, ServerRecordOf } from './kez-record';
import { referenceWithId } from './reference';

/** How an employee takes part in the app. */
export enum EMP_KEZAPPSTATUS {
  ACTIVE = 'qasActive',
  /** Does not use the app; others record for them. */
  PASSIVE = 'qasPassive',
}

export class Employee extends KEZRecord {
  constructor(
    id: KEZObjectId,
    label: string | undefined,
    /** The first name. */
    public name?: string,
    public lastname?: string,
    public kezappstatus?: EMP_KEZAPPSTATUS,
    public primarycar?: KEZObject,
    public employmenttype?: KEZObject,
    public tag?: string,
    /** The user name with which the employee signs in to the app. */
    public appusername?: string,
    /** The supervisor. */
    public assignedSvEmp?: KEZObject,
  ) {
    super(id, label);
  }

  static fromDto(dto: ServerRecordOf<Employee>, databag?: Databag): Employee {
    return new Employee(
      objectId(dto, 'kez/Employee'),
      dto.label,
      dto.name,
      dto.lastname,
      dto.kezappstatus,
      referenceWithId(dto.primarycar, 'kez/Car'),
      referenceWithId(dto.employmenttype, 'kez/EmployeeType'),
      dto.tag,
      dto.appusername,
      referenceWithId(dto.assignedsvemp, 'kez/Employee'),
    ).withDatabag(databag ?? dto);
  }
}
