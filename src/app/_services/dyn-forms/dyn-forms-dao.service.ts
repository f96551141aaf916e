/*
 * Lets callers use the stored form definitions without naming a database.
 */
import type { DynForm } from '../../_model/dyn-form';
import { DataDaoService } from '../data/data-dao.service';

export abstract class DynFormsDaoService extends DataDaoService<DynForm[]> {}
