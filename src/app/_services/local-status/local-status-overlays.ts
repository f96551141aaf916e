import type { KEZObjectId } from '../../_model/kez-object-id';
import type { KEZRecord } from '../../_model/kez-record';
import type { LocalStatus } from '../../_model/local-status';
import { KeyValuePersistenceService } from '../persistence/key-value-persistence.service';

type StoredOverlays = Record<string, Record<string, unknown>>;

/**
 * The values that the device holds of some attributes of all objects of a kind, whatever the downloads say. Objects
 * without a server id have none.
 */
export class LocalStatusOverlays<T extends KEZRecord> {
  /** By server id. */
  private overlays?: StoredOverlays | undefined;
  private isStored = true;

  constructor(
    private readonly keyValues: KeyValuePersistenceService,
    private readonly key: string,
    private readonly attributes: readonly string[],
  ) {}

  /** Must have ended before `of` is asked. */
  async load(): Promise<void> {
    const stored = this.overlays ?? (await this.keyValues.load<StoredOverlays>(this.key)) ?? {};
    this.overlays ??= stored;
  }

  of(kezId: KEZObjectId['kezId'] | null): LocalStatus | undefined {
    return kezId == null ? undefined : this.overlays?.[kezId];
  }

  /**
   * Keeps the present values of the objects. Written once for all, and only when something is new; what a
   * failed write left out goes with the next one.
   */
  async remember(objects: readonly T[]): Promise<void> {
    await this.load();
    for (const object of objects) this.update(object);
    if (this.isStored) return;
    this.isStored = true;
    try {
      await this.keyValues.store(this.key, this.overlays);
    } catch (error) {
      this.isStored = false;
      throw error;
    }
  }

  /** The next use reads the storage anew. */
  forget(): void {
    this.overlays = undefined;
    this.isStored = true;
  }

  private update(object: T): void {
    const { kezId } = object.id;
    if (!this.overlays || kezId === undefined) return;
    const overlay = (this.overlays[kezId] ??= {});
    for (const attribute of this.attributes) {
      const value = object.getValueFromDatabag(attribute);
      if (overlay[attribute] === value) continue;
      overlay[attribute] = value;
      this.isStored = false;
    }
  }
}
