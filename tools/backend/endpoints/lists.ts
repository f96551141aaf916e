import type { Company } from '../data/company.ts';
import type { Call, Endpoint } from '../endpoint.ts';
import { json } from '../reply.ts';

/** A download in a single reply. */
export function whole(data: (company: Company, call: Call) => unknown): Endpoint {
  return { answer: (call, { company }) => json(data(company, call)) };
}

/** A download in pages, of which the later ones come from "syncnextpart". */
export function paged(list: (company: Company, call: Call) => readonly unknown[]): Endpoint {
  return { answer: (call, { company, pager }) => json(pager.first(list(company, call))) };
}

/** The numbers of a text such as "7,9,12". */
export function idsOf(list: unknown): Set<number> {
  return new Set(typeof list === 'string' && list ? list.split(',').map(Number) : []);
}
