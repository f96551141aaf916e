import type { Databag } from '../../_model/kez-object';
import type { KEZRecord } from '../../_model/kez-record';
import type { LabelFormatSettings } from '../../_model/label-format-settings';
import type { LocalStatus } from '../../_model/local-status';
import type { Overlays } from '../data/overlays';
import type { RecordClass } from '../data/record-class';
import { isDict } from '../../_util/functions/values';
import { LoggingService } from '../logging/logging.service';
import type { DbTarget } from '../persistence/db-target';
import { CommittedKeyValuesService } from '../persistence/committed-key-values.service';

type StoredOverlays = Record<string, Record<string, unknown>>;

/** A record class whose objects can take values that the device knows better. */
interface OverlaidClass<T> {
  readonly fromDto: (
    dto: Databag,
    localStatus?: LocalStatus,
    databag?: Databag,
    labelFormatSettings?: LabelFormatSettings,
  ) => T;
}

/**
 * The values that the device holds of some attributes of all objects of a kind, whatever the downloads say. Objects
 * without a server id have none.
 */
export class LocalStatusOverlays<T extends KEZRecord> implements Overlays<T> {
  /** By server id. */
  private overlays?: StoredOverlays | undefined;
  private isStored = true;
  /** What open transactions have changed. */
  private readonly drafts = new WeakMap<DbTarget, StoredOverlays>();

  constructor(
    private readonly logger: LoggingService,
    private readonly keyValues: CommittedKeyValuesService,
    private readonly key: string,
    private readonly attributes: readonly string[],
  ) {}

  /** The class as the storage needs it: its objects are built with the device's values. */
  around({ fromDto }: OverlaidClass<T>): RecordClass<T> {
    return {
      fromDto: (dto, databag, labels) => fromDto(dto, this.overlays?.[Number(dto['id'])], databag, labels),
    };
  }

  async load(within?: DbTarget): Promise<void> {
    const stored = this.overlays ?? (await this.keyValues.load<StoredOverlays>(this.key, within));
    this.overlays ??= isDict(stored) ? stored : {};
  }

  async rememberChange(objects: readonly T[], within: DbTarget, before: readonly T[] = []): Promise<void> {
    const former = new Map(before.map((object) => [object.id.kezId, object]));
    const draft = this.drafts.get(within);
    const changes: StoredOverlays = {};
    for (const object of objects) {
      const { kezId } = object.id;
      if (!this.overlays || kezId === undefined) continue;
      const changed = this.changedOverlay(object, draft?.[kezId] ?? this.overlays[kezId], former.get(kezId));
      if (changed) changes[kezId] = changed;
    }
    if (!Object.keys(changes).length) return;
    this.drafts.set(within, { ...draft, ...changes });
    await this.keyValues.change(this.key, changes, within);
    within.afterCommit(() => void Object.assign((this.overlays ??= {}), changes));
  }

  async remember(objects: readonly T[], within?: DbTarget): Promise<void> {
    await this.load(within);
    if (!within) return this.rememberNow(objects);
    within.afterCommit(() => void this.rememberNow(objects));
  }

  /** What is stored has been deleted. */
  forget(): void {
    this.overlays = {};
    this.isStored = true;
  }

  /** Writes only when something is new. What a failed write left out goes with the next one. */
  private async rememberNow(objects: readonly T[]): Promise<void> {
    for (const object of objects) this.update(object);
    if (this.isStored) return;
    this.isStored = true;
    try {
      await this.keyValues.store(this.key, this.overlays);
    } catch (error) {
      this.isStored = false;
      this.logger.error('LocalStatusService', `- could not store ${this.key}`, error);
    }
  }

  private update(object: T): void {
    const { kezId } = object.id;
    if (!this.overlays || kezId === undefined) return;
    const changed = this.changedOverlay(object, this.overlays[kezId]);
    if (!changed) return;
    this.overlays[kezId] = changed;
    this.isStored = false;
  }

  /** Absent when nothing has changed, and for an object of which there is nothing to say: 0 and false lay over nothing. */
  private changedOverlay(
    object: T,
    overlay: LocalStatus | undefined,
    former?: T,
  ): Record<string, unknown> | undefined {
    const values = this.attributes
      .map((name) => [name, object.getValueFromDatabag(name)] as const)
      .filter(([name, value]) => overlay?.[name] || value !== former?.getValueFromDatabag(name));
    const isChanged = overlay
      ? values.some(([name, value]) => overlay[name] !== value)
      : values.some(([, value]) => value);
    return isChanged ? { ...overlay, ...Object.fromEntries(values) } : undefined;
  }
}
