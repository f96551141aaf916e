import type { MenuDefinition } from '../../_model/menu-definition';
import { DataDaoService } from '../data/data-dao.service';

export abstract class MenuDaoService extends DataDaoService<MenuDefinition | undefined> {}
