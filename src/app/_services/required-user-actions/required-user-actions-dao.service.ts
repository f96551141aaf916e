/*
 * Gives the storage of the required user actions an abstract class, which unlike an interface can
 * serve as an injection token.
 */
import type { RequiredUserAction } from '../../_model/required-user-action';
import { DataDaoService } from '../data/data-dao.service';

export abstract class RequiredUserActionsDaoService extends DataDaoService<readonly RequiredUserAction[]> {}
