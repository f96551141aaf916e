/*
 * Collects the files of a company and pairs each one's metadata with its bytes. Fixed files, photo
 * rows and delivery notes are first brought into one common plan form; createExtFiles joins them,
 * fills up to the wanted count and passes the result through storedFile, which adds the defaults.
 * Fixed contents are produced once at load, whereas delivery notes depend on the jobs and order
 * items handed in and are written on each call.
 */
import { pdf, plan, png } from '../files.ts';
import { JOB, type Job } from './jobs.ts';
import type { OrderItem } from './orders.ts';
import type { SentRecord } from './reference.ts';
import { today } from './today.ts';

/** Documents, plans and photos that belong to jobs and customers. */

export const PLAN = { heating: 7001, bathrooms: 7005 } as const;

export interface ExtFile extends SentRecord {
  readonly dispname: string;
  readonly extfileid: string;
  readonly fileextension: string;
  readonly extfiletypesyscode: string;
  readonly extfiletypeshortname: string;
  readonly objref: string;
  readonly ownerid: number;
  readonly filesize: number;
  readonly enableplanmarker: boolean;
}

/** What the app hears of a file, and the file itself. */
export interface StoredFile {
  readonly record: ExtFile;
  readonly content: Buffer;
}

interface FilePlan {
  readonly id: number;
  readonly name: string;
  readonly extension: string;
  readonly owner: number;
  readonly content: Buffer;
  /**
   * Overrides for the defaults in storedFile; without it a file counts as a document of a job.
   */
  readonly more?: Partial<ExtFile>;
}

export const PHOTO = { extfiletypesyscode: 'PHOTODOC', extfiletypeshortname: 'Fotos' } as const;
/**
 * Switches on plan markers, which are off by default.
 */
const DRAWING = {
  enableplanmarker: true,
  synctype: 'ALWAYS',
  extfiletypeshortname: 'Pläne',
};

/**
 * The ids of the two plans come from PLAN, so that other modules can refer to them without
 * repeating numbers.
 */
const FILES: readonly FilePlan[] = [
  {
    id: PLAN.heating,
    name: 'Grundriss Haus A',
    extension: 'pdf',
    owner: JOB.heating,
    content: plan('Haus A', ['Untergeschoss', 'Erdgeschoss']),
    more: DRAWING,
  },
  {
    id: 7002,
    name: 'Montageanleitung Verteiler',
    extension: 'pdf',
    owner: JOB.heating,
    content: pdf('Montageanleitung', [
      ['1. Verteiler ausrichten', '2. Anschlüsse prüfen', '3. Kreise füllen'],
      ['Anzugsmomente', '1/2": 30 Nm', '3/4": 45 Nm', '1": 60 Nm'],
    ]),
    more: { extfiletypeshortname: 'Anleitungen' },
  },
  {
    id: 7003,
    name: 'Wartungsprotokoll Vorjahr',
    extension: 'pdf',
    owner: JOB.ventilation,
    content: pdf('Wartungsprotokoll', [['Filter getauscht', 'Keilriemen in Ordnung']]),
  },
  {
    id: 7004,
    name: 'Eingang Lieferanten',
    extension: 'png',
    owner: 1003,
    content: png('Eingang Lieferanten'),
    more: {
      ...PHOTO,
      objref: 'kez/Branch',
      tagslist: 'Zufahrt',
      comment: 'Rampe links',
      eventtstamp: today(9, 15, -20),
      originemplabel: 'Katrin Vogt',
    },
  },
  {
    id: PLAN.bathrooms,
    name: 'Grundriss Gebäude West',
    extension: 'pdf',
    owner: JOB.bathrooms,
    content: plan('Gebäude West', ['Station 1', 'Station 2']),
    more: DRAWING,
  },
  {
    id: 7006,
    name: 'Leckstelle',
    extension: 'png',
    owner: JOB.heating,
    content: png('Leckstelle'),
    more: {
      ...PHOTO,
      tagslist: 'Verteiler',
      comment: 'Tropft',
      eventtstamp: today(14, 0, -2),
      originemplabel: 'Petra Sutter',
      pin: { id: 1, label: 'Leitung undicht' },
      deficiencyticketid: 1,
    },
  },
  {
    id: 7007,
    name: 'Typenschild Verteiler',
    extension: 'png',
    owner: JOB.heating,
    content: png('Typenschild Verteiler'),
    more: {
      ...PHOTO,
      tagslist: 'Typenschild',
      eventtstamp: today(14, 5, -2),
      originemplabel: 'Anna Keller',
    },
  },
  {
    id: 7008,
    name: 'Archivunterlagen',
    extension: 'pdf',
    owner: JOB.cooling,
    content: pdf('Archivunterlagen', [['Liegen im Büro.']]),
    more: { synctype: 'NEVER' },
  },
];

/**
 * Several tags stand in one string, separated by commas, and an empty string means none. daysAgo
 * counts backwards, so 0 is today.
 */
type PhotoRow = [
  id: number,
  owner: number,
  name: string,
  daysAgo: number,
  hour: number,
  tags: string,
  pin?: readonly [id: number, label: string],
];

/** Over several days, with none, one and two tags, on pins and beside them. */
const PHOTO_ROWS: readonly PhotoRow[] = [
  [7011, JOB.heating, 'Absperrung', 0, 7, 'Verteiler', [2, 'Hauptabsperrung']],
  [7012, JOB.heating, 'Anschlüsse', 0, 8, 'Verteiler,Typenschild'],
  [7013, JOB.heating, 'Heizkreise', 0, 9, 'Verteiler', [3, 'Beschriftung fehlt']],
  [7014, JOB.heating, 'Werkzeug', 0, 9, ''],
  [7015, JOB.heating, 'Zugang', 1, 16, 'Allgemein'],
  [7016, JOB.heating, 'Alter Verteiler', 9, 11, 'Verteiler,Allgemein', [2, 'Hauptabsperrung']],
  [7017, JOB.bathrooms, 'Schacht', 1, 10, 'Allgemein', [4, 'Schacht offen']],
  [7018, JOB.bathrooms, 'Bodenablauf', 3, 14, ''],
];

/**
 * Row 7016 becomes a photo taken nine days ago at 11:00 with pin 2. Rows without a pin get no pin
 * key at all.
 */
const PHOTOS = PHOTO_ROWS.map(([id, owner, name, daysAgo, hour, tagslist, pin]): FilePlan => ({
  id,
  name,
  extension: 'png',
  owner,
  content: png(name),
  more: {
    ...PHOTO,
    tagslist,
    eventtstamp: today(hour, 0, -daysAgo),
    originemplabel: 'Anna Keller',
    ...(pin && { pin: { id: pin[0], label: pin[1] } }),
  },
}));

/**
 * Lies above the photo ids, which end at 7018.
 */
const FIRST_DELIVERY_NOTE = 7101;

const DELIVERY_NOTE = {
  extfiletypesyscode: 'DELIVERY_NOTE',
  extfiletypeshortname: 'Lieferscheine',
  synctype: 'ALWAYS',
};
/**
 * Leaves room for 2,900 delivery notes from 7101 on before the two ranges would meet.
 */
const FIRST_MADE_UP = 10_001;

/** Those above and a note for each delivery; beyond them, made-up ones spread over all jobs. */
export function createExtFiles(
  jobs: readonly Job[],
  deliveries: readonly Job[],
  items: readonly OrderItem[],
  count = 0,
): StoredFile[] {
  // A new array, so the pushes below do not grow FILES or PHOTOS, which later calls use again.
  const files = [
    ...FILES,
    ...PHOTOS,
    ...deliveries.map((job, index): FilePlan => {
      // Items without a job match no delivery and appear on no note.
      const ordered = items.filter(({ servicejob }) => servicejob?.id === job.id);
      return {
        id: FIRST_DELIVERY_NOTE + index,
        name: `Lieferschein ${job.accountingnumber}`,
        extension: 'pdf',
        owner: job.id,
        content: deliveryNote(job, ordered),
        more: DELIVERY_NOTE,
      };
    }),
  ];
  // Made-up files share this one buffer, so thousands of them cost the memory of a single
  // document.
  const content = pdf('Unterlage', [['Zum Messen']]);
  // The count is a minimum: the 16 fixed files and the notes stay even if it is smaller. With two
  // deliveries and a count of 20, two files are made up.
  for (let made = 0; files.length < count; made += 1) {
    // Goes round the jobs in turn. With an empty job list the remainder is NaN, the lookup finds
    // nothing, and the heating job becomes the owner.
    const owner = jobs[made % jobs.length]?.id ?? JOB.heating;
    files.push({ id: FIRST_MADE_UP + made, name: `Unterlage ${made + 1}`, extension: 'pdf', owner, content });
  }
  // The defaults are applied only here, so the steps above can treat fixed and made-up files
  // alike.
  return files.map(storedFile);
}

function deliveryNote(job: Job, items: readonly OrderItem[]): Buffer {
  const lines = items.map(({ posidx, amtord, unit, label }) => `${posidx}   ${amtord} ${unit}   ${label}`);
  // Without matching items the note still holds the customer's label and a blank line.
  return pdf(`Lieferschein ${job.accountingnumber}`, [[job.branch.label, '', ...lines]]);
}

export function storedFile({ id, name, extension, owner, content, more }: FilePlan): StoredFile {
  // The overrides come last and win: file 7008 turns 'ONDEMAND' into 'NEVER', and a photo replaces
  // the type 'Dokumente' with 'Fotos'. filesize is measured from the content, so it fits the bytes
  // unless an override sets it.
  const record = {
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
  };
  return { record, content };
}
