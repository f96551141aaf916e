import { Injectable } from '@angular/core';
import { AppParameter } from '../../_model/app-parameter';
import { isDict } from '../../_util/functions/values';
import { KeyValueDaoService } from '../data/key-value-dao.service';

@Injectable({ providedIn: 'root' })
export class AppParameterStorageDaoService extends KeyValueDaoService<AppParameter | undefined> {
  readonly empty = undefined;
  protected readonly key = 'app_parameters';

  /** "true" and "false" become booleans, so that a plain truth test of a parameter is right. */
  fromServer(reply: unknown): AppParameter {
    if (!isDict(reply)) throw new Error('The back end did not answer with app parameters');
    const parameters = new AppParameter(reply);
    for (const key of Object.keys(parameters)) {
      if (parameters[key] === 'true') parameters[key] = true;
      if (parameters[key] === 'false') parameters[key] = false;
    }
    return parameters;
  }

  /** The built-in defaults while nothing is stored. */
  override async load(): Promise<AppParameter> {
    return new AppParameter(await this.keyValues.load<object>(this.key));
  }
}
