/*
 * Binds the abstract service and storage to their implementations. With `useExisting`, the
 * abstract class and the concrete one lead to the same instance, so there is one tree and one set
 * of subjects.
 */
import { NgModule } from '@angular/core';
import { JobSectionsDaoService } from './job-sections-dao.service';
import { JobSectionsDbDaoService } from './job-sections-db-dao.service';
import { JobSectionsZivadOervice } from './job-sections-zivad-oervice';
import { JobSectionsService } from './job-sections.service';

@NgModule({
  providers: [
    { provide: JobSectionsService, useExisting: JobSectionsZivadOervice },
    { provide: JobSectionsDaoService, useExisting: JobSectionsDbDaoService },
  ],
})
export class JobSectionsModule {}
