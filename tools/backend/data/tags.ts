/*
 * Describes one template as a flat list of elements, where a child refers to its parent, and makes
 * the first states for two of them at the heating job. A state finds its element through
 * tagtemplateelementid.
 */
import { JOB, TAG_TEMPLATE } from './jobs.ts';
import type { Reference } from './reference.ts';

/** What must be photographed, as a tree, and what already is. */

export const tagTemplates = [
  { ...TAG_TEMPLATE, name: TAG_TEMPLATE.label, description: 'Fotos für die Abnahme' },
];

const ROOM = { id: 11, label: 'Technikraum' };

/**
 * These calls run while the module loads, so ROOM has to be declared above them.
 */
export const tagTemplateElements = [
  tag(ROOM.id, ROOM.label),
  tag(12, 'Verteiler', ROOM, true),
  tag(13, 'Typenschild', ROOM, true),
  tag(14, 'Allgemein'),
];

export interface TagElement extends Reference {
  readonly parent?: Reference;
}

function tag(id: number, label: string, parent?: Reference, required = false): TagElement {
  const element = { id, label, name: label, tagtemplate: TAG_TEMPLATE, required };
  // A top element gets no parent member at all, rather than one that is undefined.
  return parent ? { ...element, parent } : element;
}

export interface TagState {
  readonly tagtemplateelementid: number;
  readonly label: string;
  readonly ownerid: number;
  readonly ownerref: string;
  counter: number;
  notpossible: boolean;
}

/**
 * New objects at each call, since counter and notpossible can be changed.
 */
export function createTagStates(): TagState[] {
  return [ROOM.id, 13].map((tagtemplateelementid) => ({
    tagtemplateelementid,
    label: '',
    counter: 1,
    notpossible: false,
    ownerid: JOB.heating,
    ownerref: 'kez/ServiceJob',
  }));
}
