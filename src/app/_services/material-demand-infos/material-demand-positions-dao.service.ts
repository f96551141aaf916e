/*
 * Injection token and contract for storing the list of material demand positions.
 */
import type { MaterialDemandPosition } from '../../_model/material-demand-position';
import { DataDaoService } from '../data/data-dao.service';

export abstract class MaterialDemandPositionsDaoService extends DataDaoService<MaterialDemandPosition[]> {}
