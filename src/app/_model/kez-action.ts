export type KEZActionType = 'action' | 'navigation' | 'form' | 'browser';

/** A plain record: menus receive it from the server as JSON, screens and error handlers build it in place. */
export interface KEZAction {
  type: KEZActionType;
  /** Handler key, feature route, id of the form definition or web address, by `type`. */
  target: string;
  params?: Record<string, unknown>;

  // Conditions that must hold before the action runs.
  requireJobSection?: boolean;
  requiredJobSectionLevel?: string;
  alwaysAskHigherJobSectionIfAvailable?: boolean;
  requiredFormIds?: number[];
  /** Object types, parallel to `requiredFormIds`. */
  requiredFormRefs?: string[];
  requiredFormIdsType?: string;
  requireAtLeastOneFormIdOfList?: number[];
  requireAtLeastOneFormIdOfListType?: string;
}
