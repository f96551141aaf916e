/*
 * Expands a fixed table of bills into two flat lists: one record per bill, linked to its job, and
 * one record per position, linked to its bill. Both lists take the bill's id from its place in
 * BILLS, so they agree because they walk the same array in the same order. billOf searches the
 * first list by job.
 */
import { JOB } from './jobs.ts';
import type { Reference } from './reference.ts';

/** What was agreed for the building sites, position by position. */

type Row = [title: string, text: string, amount: number, unit: string, price: string];

interface Bill {
  readonly job: number;
  readonly name: string;
  readonly trade: string;
  readonly rows: readonly Row[];
}

const BILLS: readonly Bill[] = [
  {
    job: JOB.heating,
    name: 'Leistungsverzeichnis Erlenmatt',
    trade: '24',
    rows: [
      ['Wärmeverteilung', 'Verteiler montieren', 1, 'Stk', '340'],
      ['Wärmeverteilung', 'Rohrleitung verlegen', 36, 'm', '28,50'],
      ['Wärmeverteilung', 'Armaturen einbauen', 14, 'Stk', '65'],
      ['Dämmung', 'Rohrschalen anbringen', 36, 'm', '14,20'],
      ['Dämmung', 'Verteiler verkleiden', 2.5, 'm2', '180'],
      ['Abschluss', 'Druckprobe mit Protokoll', 1, 'psch', '420'],
    ],
  },
  {
    job: JOB.bathrooms,
    name: 'Leistungsverzeichnis Salinenpark',
    trade: '25',
    rows: [
      ['Demontage', 'Apparate demontieren', 12, 'Stk', '95'],
      ['Montage', 'Vorwandelement WC setzen', 12, 'Stk', '610'],
      ['Montage', 'Abflussleitung verlegen', 48.5, 'm', '46,80'],
      ['Montage', 'Waschtisch anschliessen', 12, 'Stk', '240'],
    ],
  },
];

export const billsOfQuantities = BILLS.map(({ job, name }, index) => ({
  id: index + 1,
  label: name,
  servicejob: { id: job, label: `A-${job}` },
}));

/** The reference that the job's own record carries. */
export function billOf(jobId: number): { billofquantitiestemplatevalid?: Reference } {
  const bill = billsOfQuantities.find(({ servicejob }) => servicejob.id === jobId);
  // Without a bill the result is an empty object, so spreading it into a job adds no key.
  return bill ? { billofquantitiestemplatevalid: { id: bill.id, label: bill.label } } : {};
}

/**
 * Ids leave room for 100 rows per bill: the third row of the second bill gets 202.
 */
export const billPositions = BILLS.flatMap(({ name, trade, rows }, bill) =>
  rows.map(([title, shortname, amount, unit, materialsellingprice], index) => {
    // Rows with the same title share the number of that title's first row.
    const og = String(rows.findIndex((row) => row[0] === title) + 1).padStart(2, '0');
    // Positions count in tens: index 3 gives '040', and with trade '24' and og '04' the baskey
    // '24.04.040'.
    const boqposnr = String((index + 1) * 10).padStart(3, '0');
    return {
      id: (bill + 1) * 100 + index,
      label: shortname,
      hg: trade,
      og,
      lg: '01',
      ulg: '',
      boqposnr,
      baskey: `${trade}.${og}.${boqposnr}`,
      shortname,
      amount,
      unit,
      materialsellingprice,
      billofquantities: { id: bill + 1, label: name },
    };
  }),
);
