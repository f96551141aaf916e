/*
 * Turns the server's record of a stop into an object that knows its jobs and branches only by id.
 * The ids stay in the record as joined text and are parsed anew on each access. Payment questions
 * go from those ids through `objectResolver` to jobs already on the device, whereas the delivery
 * window and the notes are worked out from jobs that the caller passes in.
 */
import { objectResolver } from '../_util/functions/label-format';
import { isValueSet, toText } from '../_util/functions/values';
import { member, readOnly, withDatabagProperties } from './databag-properties';
import type { Databag, KEZObject } from './kez-object';
import type { KEZObjectId } from './kez-object-id';
import { objectId, ServerRecordOf } from './kez-record';
import { reference } from './reference';
import { formatTimeWindow, Servicejob } from './servicejob';

/**
 * An empty text reads as undefined, so "no list" has a single form.
 */
const text = (stored: unknown) => toText(stored) || undefined;

/** A place on a tour where one or more jobs are done. */
export class TourStop extends withDatabagProperties({
  /** Server ids joined by "_". */
  sjidlist: readOnly(member('sjidlist', text)),
  branchidlist: readOnly(member('branchidlist', text)),
}) {
  tour?: KEZObject;

  static fromDto(dto: ServerRecordOf<TourStop>, databag?: Databag): TourStop {
    const stop = new TourStop(objectId(dto, 'kez/TourStop'), dto.label);
    stop.tour = reference(dto.tour, 'kez/Tour');
    return stop.withDatabag(databag ?? dto);
  }

  get servicejobIds(): KEZObjectId[] {
    return idsFrom(this.sjidlist, 'kez/ServiceJob');
  }

  get branchIds(): KEZObjectId[] {
    return idsFrom(this.branchidlist, 'kez/Branch');
  }

  /** Whether one of the jobs is paid in cash. */
  get needsCashing(): boolean {
    return this.servicejobIds.some((id) => loadedJob(id)?.cashing);
  }

  get cashingTranslationKey(): string {
    // Asks the first id alone: "99_12" gives '' while job 99 is not loaded, even if 12 is.
    return loadedJob(this.servicejobIds[0])?.cashingTranslationKey ?? '';
  }

  /** "07:30 - 12:00" over the normal and the alternative windows of all jobs. */
  calculateDeliveryWindow(servicejobs: readonly Servicejob[]): string | undefined {
    const starts = servicejobs.flatMap((job) => [job.arrivalEarliest, job.arrivalAlternativeEarliest]);
    const ends = servicejobs.flatMap((job) => [job.arrivalLatest, job.arrivalAlternativeLatest]);
    // Starts sort upwards and ends downwards, so the first entry is the extreme; with no usable
    // time it is undefined.
    const [earliest] = starts.filter(isTime).sort((a, b) => a - b);
    const [latest] = ends.filter(isTime).sort((a, b) => b - a);
    return formatTimeWindow(earliest, latest);
  }

  /** HTML, each note once. */
  fetchDeliveryNotes(servicejobs: readonly Servicejob[]): string {
    const notes = servicejobs.map(({ additionalinfotext }) => additionalinfotext).filter(isValueSet);
    return [...new Set(notes)].join('<br>');
  }
}

/** Whether a later copy of a stop has a job that the earlier one lacks. */
export function hasGainedJob(earlier: KEZObject, later: KEZObject): boolean {
  if (!(earlier instanceof TourStop && later instanceof TourStop)) return false;
  const known = new Set(earlier.servicejobIds.map(({ kezId }) => kezId));
  // Compares numbers, as the id objects are built anew on each access. Going from "12" to "12_34"
  // gives true, from "12_34" to "12" false.
  return later.servicejobIds.some(({ kezId }) => !known.has(kezId));
}

function idsFrom(list: string | undefined, objRef: string): KEZObjectId[] {
  // Without the check an empty list would become one id of 0, since `Number('')` is 0.
  return list ? list.split('_').map((id) => ({ kezId: Number(id), objRef })) : [];
}

function loadedJob(id: KEZObjectId | undefined): Servicejob | undefined {
  const job = id && objectResolver.getObject(id);
  return job instanceof Servicejob ? job : undefined;
}

function isTime(time: number | undefined): time is number {
  return Boolean(time);
}
