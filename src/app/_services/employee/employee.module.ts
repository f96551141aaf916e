/*
 * Binds the abstract employee classes to their implementations; useExisting makes both tokens give
 * the same instance, and so the same subjects and tables.
 */
import { NgModule } from '@angular/core';
import { EmployeeDaoService } from './employee-dao.service';
import { EmployeeDBDaoService } from './employee-db-dao.service';
import { EmployeeZivadOervice } from './employee-zivad-oervice';
import { EmployeeService } from './employee.service';

@NgModule({
  providers: [
    { provide: EmployeeService, useExisting: EmployeeZivadOervice },
    { provide: EmployeeDaoService, useExisting: EmployeeDBDaoService },
  ],
})
export class EmployeeModule {}
