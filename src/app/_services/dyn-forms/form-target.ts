import type { KEZObject } from '../../_model/kez-object';

/** The object for which a form is filled in, and the key under which that is stored. */
export interface FormTarget {
  readonly object: KEZObject;
  readonly objRef: string;
  /** The object's id, or that with a job section, a ticket or a tour: each then has a form of its own. */
  readonly objKey: string;
}

/** The same when the back end has taken over the object: what keeps the form apart stays. */
export function targetFor(object: KEZObject, { object: old, objKey }: FormTarget): FormTarget {
  return formTarget(object, objKey.slice(old.getDynFormDataKey().length));
}

/** Nothing for any other object. The key of a stop changes with its jobs, and may pass to another stop: its id does not. */
export function stopIdOf(object: KEZObject): number | undefined {
  return object.id.objRef === 'kez/TourStop' ? object.getKezId() : undefined;
}

export function formTarget(object: KEZObject, additionalDataKey?: string): FormTarget {
  return { object, objRef: object.id.objRef, objKey: object.getDynFormDataKey(additionalDataKey) };
}
