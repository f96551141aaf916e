import { Injectable, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { map } from 'rxjs';
import type { DataListItem } from '../../_model/data-list-item';
import { KEZObject } from '../../_model/kez-object';
import { BranchesService } from '../branches/branches.service';
import { CarsService } from '../cars/cars.service';
import { EmpJobMappingsService } from '../emp-job-mapping/emp-job-mappings.service';
import { EmployeeService } from '../employee/employee.service';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { loadedText } from '../texts/texts';
import { PickerService } from '../picker/picker.service';
import { ObjectFilter, ObjectLists, selectableObjects } from './selectable-objects';

/** Lets the user pick an object before something is done for it, such as filling in a form. */
@Injectable({ providedIn: 'root' })
export class ObjectSelectService {
  private readonly lists: ObjectLists;

  constructor(
    private readonly picker: PickerService,
    private readonly translate: TranslateService,
    branches: BranchesService,
    cars: CarsService,
    employees: EmployeeService,
    jobs: ServicejobsService,
    plans: EmpJobMappingsService,
  ) {
    this.lists = { branches, cars, employees, jobs, plans };
  }

  /**
   * @param objRef "kez/ServiceJob", "kez/Branch", "kez/Car" or "kez/Employee"
   * @param heading finished text
   */
  async select(objRef: string, heading: string, filter: ObjectFilter = {}): Promise<KEZObject | undefined> {
    const rows = signal<readonly DataListItem[]>([]);
    // Copies: the view model sorts in place, and the lists belong to their services.
    const objects = selectableObjects(this.lists, objRef, filter).pipe(map((list) => [...list]));
    const following = KEZObject.convertToViewModel(objects).items.subscribe((items) => rows.set(items));
    try {
      const placeholder = await loadedText(this.translate, 'COMPONENT.OBJECT-SELECT-MODAL.PLACEHOLDER');
      return (await this.picker.pick<KEZObject>({ heading, placeholder, rows }))?.id;
    } finally {
      following.unsubscribe();
    }
  }
}
