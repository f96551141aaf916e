import type { JsonObject } from './endpoint.ts';
import { isObject } from './request-body.ts';

/** Members of requests, which arrive in any form. */

/** Amounts and ids come as numbers or as text, also with a comma. */
export function numberOf(value: unknown): number {
  const number = typeof value === 'string' ? Number(value.replace(',', '.')) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : 0;
}

export function textOf(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value) : '';
}

/** The objects of a list; anything else counts as an empty one. */
export function rowsOf(value: unknown): JsonObject[] {
  return Array.isArray(value) ? value.filter(isObject) : [];
}

/** The numbers of a text such as "7,9,12". */
export function idsOf(list: unknown): Set<number> {
  return new Set(typeof list === 'string' && list ? list.split(',').map(Number) : []);
}
