import { BehaviorSubject } from 'rxjs';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { Material } from '../../_model/material';
import type { LoadedLater } from '../initialize/loaded-later';
import { Syncable } from '../sync/syncable';

/** The article master. It is large, so it is loaded only after the first page is shown. */
export abstract class MaterialsService extends Syncable implements LoadedLater {
  abstract whenLoaded(): Promise<void>;
  abstract readonly materials$: BehaviorSubject<Material[]>;
  /** Ids of the articles that pickers show in bold. */
  abstract readonly materialsOnTheMove$: BehaviorSubject<number[]>;
  /** Both parts of the id must match exactly; its `objRef` is not compared. */
  abstract getMaterialById(id: KEZObjectId | undefined): Material | undefined;
  /** Stands for the articles of order items that the catalogue lacks. */
  abstract getUnknownMaterialPlaceholder(): Material | undefined;
  /** The next `sync` then downloads every article, not only the changes. */
  abstract reset(): Promise<void>;
}
