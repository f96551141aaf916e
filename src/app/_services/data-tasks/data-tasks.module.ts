/*
 * Binds the abstract `DataTasksService` to the same instance that `DataTasksZivadOervice` itself
 * resolves to.
 */
import { NgModule } from '@angular/core';
import { DataTasksZivadOervice } from './data-tasks-zivad-oervice';
import { DataTasksService } from './data-tasks.service';

@NgModule({ providers: [{ provide: DataTasksService, useExisting: DataTasksZivadOervice }] })
export class DataTasksModule {}
