/*
 * Stores the mask definition as a single value under one key. The model object wraps plain data: a
 * server reply is wrapped on arrival, and only the data inside is written back.
 */
import { Injectable } from '@angular/core';
import { MaskDefinition, MaskDefinitionData } from '../../_model/mask-definition';
import { KeyValueDaoService } from '../data/key-value-dao.service';
import { definitionFromServer } from '../data/record-class';

@Injectable({ providedIn: 'root' })
export class MaskDefinitionStorageDaoService extends KeyValueDaoService<MaskDefinition | undefined> {
  readonly empty = undefined;
  protected readonly key = 'maskdefinition';

  fromServer(reply: unknown): MaskDefinition {
    return new MaskDefinition(definitionFromServer(reply) as MaskDefinitionData | undefined);
  }

  protected override toStored(masks: MaskDefinition | undefined): unknown {
    return masks?.data;
  }

  /** Without stored masks the built-in ones hold. */
  override async load(): Promise<MaskDefinition> {
    // Callers of load therefore get an object even before the first sync, although the type of the
    // stored value allows undefined.
    return (await super.load()) ?? new MaskDefinition(undefined);
  }
}
