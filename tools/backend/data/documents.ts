/*
 * Defines a small fixed set of files and the records that point into it. FILES keeps content and
 * metadata together; extFiles publishes the metadata, and fileContent hands out the bytes under
 * the same id. Pins refer to the plan, and the first ticket refers to the first pin, so these ids
 * have to change together. Pins and tickets are built anew on every call, while the exported lists
 * are built once, when the module loads.
 */
import { pdf, plan, png } from '../files.ts';
import { employees } from './employees.ts';
import { reasons } from './kinds.ts';
import { reference } from './reference.ts';
import { today } from './today.ts';
import { JOB, TAG_TEMPLATE } from './work.ts';

/** Files, plans with their pins, deficiency tickets and photo tags. */

const PLAN_ID = 7001;

interface StoredFile {
  readonly id: number;
  readonly name: string;
  readonly extension: 'pdf' | 'png';
  readonly owner: number;
  readonly content: Buffer;
  /**
   * Fields that replace or extend the defaults set in extFiles.
   */
  readonly more?: object;
}

/**
 * Contents are produced while the module loads, so a later request only hands out a finished
 * buffer.
 */
const FILES: readonly StoredFile[] = [
  {
    id: PLAN_ID,
    name: 'Grundriss Technikraum',
    extension: 'pdf',
    owner: JOB.heating,
    content: plan('Grundriss Technikraum'),
    more: { enableplanmarker: true, synctype: 'ALWAYS', extfiletypeshortname: 'Pläne' },
  },
  {
    id: 7002,
    name: 'Montageanleitung Verteiler',
    extension: 'pdf',
    owner: JOB.heating,
    content: pdf('Montageanleitung', ['1. Verteiler ausrichten', '2. Anschlüsse prüfen', '3. Kreise füllen']),
  },
  {
    id: 7003,
    name: 'Wartungsprotokoll Vorjahr',
    extension: 'pdf',
    owner: JOB.ventilation,
    content: pdf('Wartungsprotokoll', ['Filter getauscht', 'Keilriemen in Ordnung']),
  },
  {
    id: 7004,
    name: 'Eingang Lieferanten',
    extension: 'png',
    owner: 1003,
    content: png('Eingang Lieferanten'),
    more: {
      objref: 'kez/Branch',
      extfiletypesyscode: 'PHOTODOC',
      extfiletypeshortname: 'Fotos',
      tagslist: 'Zufahrt',
      comment: 'Rampe links',
      eventtstamp: today(9, 15, -20),
    },
  },
];

/**
 * The extra fields are spread last and therefore win: file 7004 replaces the default objref with
 * 'kez/Branch', which makes its owner 1003 a branch and not a job. filesize is the buffer's length
 * in bytes.
 */
export const extFiles = FILES.map(({ id, name, extension, owner, content, more }) => ({
  id,
  fid: `F${id}`,
  extfileid: `file-${id}`,
  dispname: name,
  fileextension: extension,
  synctype: 'ONDEMAND',
  extfiletypesyscode: 'NOTHING',
  extfiletypeshortname: 'Dokumente',
  filesize: content.length,
  objref: 'kez/ServiceJob',
  ownerid: owner,
  version: 1,
  enableplanmarker: false,
  ...more,
}));

export function fileContent(id: number): { content: Buffer; type: string } | undefined {
  // An unknown id gives undefined, which the caller has to handle before using the content.
  const found = FILES.find((candidate) => candidate.id === id);
  // StoredFile allows two extensions, so whatever is not 'pdf' is a PNG here.
  return (
    found && { content: found.content, type: found.extension === 'pdf' ? 'application/pdf' : 'image/png' }
  );
}

export const pinTypes = [
  pinType(1, 'Mangel', 'triangle-exclamation', '#d9480f'),
  pinType(2, 'Notiz', 'note-sticky', '#1971c2'),
];

/**
 * Has to stay a function declaration: pinTypes calls it further up while the module loads, which a
 * constant holding a function would not allow.
 */
function pinType(id: number, name: string, icon: string, defaultcolor: string) {
  return { id, name, description: '', icon, pinsize: 32, anchor: 'BOTTOM_CENTER', defaultcolor };
}

export function pins() {
  return [pin(1, 1, 'Leitung undicht', 180, 420), pin(2, 2, 'Hauptabsperrung', 390, 610)];
}

function pin(id: number, pintypeid: number, name: string, locationx: number, locationy: number) {
  // The colour is looked up by type, so pin 1 gets '#d9480f' from 'Mangel'. A type id that is not
  // in pinTypes would leave the colour undefined.
  return {
    id,
    name,
    description: '',
    extfileid: PLAN_ID,
    pintypeid,
    locationx,
    locationy,
    page: 1,
    color: pinTypes.find((type) => type.id === pintypeid)?.defaultcolor,
    entitycreatedtstamp: today(14, 0, -2),
    createdby: 'petra',
  };
}

export function deficiencyTickets() {
  // What both tickets share; it is spread first, so a ticket can still override a field.
  const ticket = {
    ownerobjref: 'kez/ServiceJob',
    owner: { id: JOB.heating, label: `A-${JOB.heating}` },
    creator: reference(employees, 20),
    assigneeobjref: 'kez/Employee',
    assignee: reference(employees, 1),
    entitycreatedtstamp: today(14, 0, -2),
    entitycreateduser: 'petra',
    external: false,
    alertcount: 0,
  };
  // The first ticket carries a pin, a reason and a latest completion date, the second none of
  // them. Readers of this list must therefore treat these keys as optional.
  return [
    {
      ...ticket,
      id: 1,
      label: 'Leitung undicht',
      title: 'Leitung undicht',
      description: 'Tropft an der Verschraubung hinter dem Verteiler.',
      extcode: 'DEFECT',
      casenumber: 101,
      casenumberwithprefix: 'M-101',
      status: 10,
      priority: 30,
      pin: { id: 1, label: 'Leitung undicht' },
      reason: reference(reasons, 1),
      completiondate: today(0, 0, 3),
      latestcompletiondate: today(0, 0, 7),
    },
    {
      ...ticket,
      id: 2,
      label: 'Beschriftung fehlt',
      title: 'Beschriftung fehlt',
      description: 'Heizkreise beschriften.',
      extcode: 'TASK',
      casenumber: 102,
      casenumberwithprefix: 'M-102',
      status: 20,
      priority: 20,
      completiondate: today(0, 0, 10),
    },
  ];
}

export const tagTemplates = [
  { ...TAG_TEMPLATE, name: TAG_TEMPLATE.label, description: 'Fotos für die Abnahme' },
];

/**
 * Kept apart because the child tags embed it as their parent.
 */
const TAG_ROOT = { id: 11, label: 'Technikraum' };

/**
 * Tags 12 and 13 hang below 'Technikraum' and are required; 14 has no parent and stands beside it.
 */
export const tagTemplateElements = [
  tag(TAG_ROOT.id, TAG_ROOT.label, {}),
  tag(12, 'Verteiler', { parent: TAG_ROOT, required: true }),
  tag(13, 'Typenschild', { parent: TAG_ROOT, required: true }),
  tag(14, 'Allgemein', {}),
];

function tag(id: number, label: string, more: object) {
  return { id, label, name: label, tagtemplate: TAG_TEMPLATE, ...more };
}

/**
 * Points at element 13, 'Typenschild', for the heating job; the two ids have to stay in step.
 */
export const tagStates = [
  {
    tagtemplateelementid: 13,
    label: '',
    counter: 1,
    notpossible: false,
    ownerid: JOB.heating,
    ownerref: 'kez/ServiceJob',
  },
];
