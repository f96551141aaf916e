/*
 * Gives the storage of job sections an abstract class, which also serves as its injection token.
 */
import type { JobSection } from '../../_model/job-section';
import { DataDaoService } from '../data/data-dao.service';

export abstract class JobSectionsDaoService extends DataDaoService<JobSection[]> {}
