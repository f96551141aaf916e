/*
 * Narrows the shared data access contract to lists of `MaterialDemand`, adding no members.
 */
import type { MaterialDemand } from '../../_model/material-demand';
import { DataDaoService } from '../data/data-dao.service';

export abstract class MaterialDemandsDaoService extends DataDaoService<MaterialDemand[]> {}
