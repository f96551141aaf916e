/*
 * Finds the object that a text of the server means, from the ids in the client state and the lists
 * of the services. Two maps choose the lookup: one by object reference, which also accepts the
 * target the user travels to, and one by the first word of a path, which does not. The state is
 * read at each call and nothing is cached here, so a later call may give another object. A lookup
 * may end in undefined, which callers must expect.
 */
import { Injectable } from '@angular/core';
import type { Branch } from '../../_model/branch';
import type { Car } from '../../_model/car';
import type { ClientState } from '../../_model/client-state';
import type { DeficiencyTicket } from '../../_model/deficiency-ticket';
import type { Employee } from '../../_model/employee';
import type { JobSection } from '../../_model/job-section';
import type { KEZObject } from '../../_model/kez-object';
import type { Servicejob } from '../../_model/servicejob';
import type { Tour } from '../../_model/tour';
import { BranchesService } from '../branches/branches.service';
import { CarsService } from '../cars/cars.service';
import { ClientStateService } from '../client-state/client-state.service';
import { DeficiencyTicketsService } from '../deficiency-ticket/deficiency-tickets.service';
import { EmployeeService } from '../employee/employee.service';
import { JobSectionsService } from '../job-section/job-sections.service';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { TourService } from '../tour/tour.service';

/** The objects that the user is at now, as texts of the server name them. */
@Injectable({ providedIn: 'root' })
export class CurrentObjects {
  /**
   * Holds functions, so that the state is read at the call and not when the map is built. A target
   * counts only while the id itself is null or undefined: without a `serviceJobId` and with a
   * `targetServiceJobId`, the target job is found.
   */
  private readonly byObjRef = new Map<string | undefined, () => KEZObject | undefined>([
    [
      'kez/ServiceJob',
      () => this.servicejobs.getServiceJobById(this.state?.serviceJobId ?? this.state?.targetServiceJobId),
    ],
    ['kez/Branch', () => this.branches.getBranchById(this.state?.branchId ?? this.state?.targetBranchId)],
    ['kez/Employee', () => this.employee],
    ['kez/DeficiencyTicket', () => this.deficiencyTicket],
  ]);

  /**
   * Goes through the getters, which leave travel targets out. On the way to a job, 'servicejob'
   * therefore finds nothing here, while `forObjRef('kez/ServiceJob')` already gives the target.
   */
  private readonly byKind = new Map<string, () => KEZObject | undefined>([
    ['tour', () => this.tour],
    ['servicejob', () => this.servicejob],
    ['branch', () => this.branch],
    ['employee', () => this.employee],
    ['deficiencyticket', () => this.deficiencyTicket],
    ['car', () => this.car],
  ]);

  constructor(
    private readonly clientState: ClientStateService,
    private readonly servicejobs: ServicejobsService,
    private readonly tours: TourService,
    private readonly jobSections: JobSectionsService,
    private readonly branches: BranchesService,
    private readonly cars: CarsService,
    private readonly employees: EmployeeService,
    private readonly tickets: DeficiencyTicketsService,
  ) {}

  /**
   * May be undefined. The getters below then pass undefined to the lookups instead of failing.
   */
  get state(): ClientState | undefined {
    return this.clientState.theState.value;
  }

  get employee(): Employee | undefined {
    return this.employees.me$.value;
  }

  get tour(): Tour | undefined {
    return this.tours.getTourById(this.state?.tourId);
  }

  get jobSection(): JobSection | undefined {
    return this.jobSections.getJobSectionById(this.state?.jobSectionId);
  }

  get deficiencyTicket(): DeficiencyTicket | undefined {
    return this.tickets.getDeficiencyTicketById(this.state?.deficiencyTicketId);
  }

  /** For "kez/ServiceJob" and "kez/Branch" also where the user travels to. */
  forObjRef(objRef: string | undefined): KEZObject | undefined {
    // The map has no entry for undefined, so a missing reference ends in undefined just like an
    // unknown one.
    return this.byObjRef.get(objRef)?.();
  }

  /** The object that begins a path such as "servicejob.label". */
  ofKind(kind: string): KEZObject | undefined {
    return this.byKind.get(kind)?.();
  }

  private get servicejob(): Servicejob | undefined {
    return this.servicejobs.getServiceJobById(this.state?.serviceJobId);
  }

  private get branch(): Branch | undefined {
    // Without a `branchId` in the state, the leading branch of the current job stands in. Unlike
    // in `forObjRef`, `targetBranchId` is not considered.
    return this.branches.getBranchById(this.state?.branchId ?? this.servicejob?.leadingBranch?.id);
  }

  /** During a tour only its own. */
  private get car(): Car | undefined {
    // A tour without a car gives no car, not the last used one, which may belong to another trip.
    // The id in the state decides, so this holds even when the tour itself is not found.
    return this.cars.getCarById(this.state?.tourId ? this.tour?.car?.id : this.state?.lastUsedCarId);
  }
}
