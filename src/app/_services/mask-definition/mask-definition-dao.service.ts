/*
 * Injection token and contract for storing the mask definition, which may be undefined.
 */
import type { MaskDefinition } from '../../_model/mask-definition';
import { DataDaoService } from '../data/data-dao.service';

export abstract class MaskDefinitionDaoService extends DataDaoService<MaskDefinition | undefined> {}
