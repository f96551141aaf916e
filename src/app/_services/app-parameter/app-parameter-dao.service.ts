/*
 * Narrows the general data store contract to the app parameters or undefined.
 */
import type { AppParameter } from '../../_model/app-parameter';
import { DataDaoService } from '../data/data-dao.service';

export abstract class AppParameterDaoService extends DataDaoService<AppParameter | undefined> {}
