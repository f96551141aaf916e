import type { Company } from '../data/company.ts';
import { branchTypes, equipmentOf } from '../data/branches.ts';
import { cars } from '../data/cars.ts';
import { activityTypes, archives, processSteps, workTypes } from '../data/kinds.ts';
import { maskDefinitions } from '../data/masks.ts';
import { menuDefinition } from '../data/menu.ts';
import { appParameters } from '../data/parameters.ts';
import { translations } from '../data/translations.ts';
import type { Call, Endpoint, Endpoints } from '../endpoint.ts';
import { json, refuse } from '../reply.ts';

export function whole(data: (company: Company) => unknown): Endpoint {
  return { answer: (_call, { company }) => json(data(company)) };
}

export function paged(list: (company: Company, call: Call) => readonly unknown[]): Endpoint {
  return { answer: (call, { company, pager }) => json(pager.first(list(company, call))) };
}

/** The numbers of a text such as "7,9,12". */
export function idsOf(list: unknown): Set<number> {
  return new Set(typeof list === 'string' && list ? list.split(',').map(Number) : []);
}

export const masterDataEndpoints: Endpoints = {
  appparameters: whole(() => appParameters),
  syncemployees: whole(({ employees }) => employees),
  menudefinition: whole(() => menuDefinition),
  maskdefinition: whole(() => maskDefinitions),
  syncworktypes: whole(() => workTypes),
  syncactivitytypes: whole(() => activityTypes),
  syncprocesssteps: whole(() => processSteps),
  syncarchives: whole(() => archives),
  syncbranches: paged(({ branches }) => branches),
  syncbranchtypes: paged(() => branchTypes),
  synccars: whole(() => cars),
  syncequipment: paged(({ branches }, { body }) => {
    const wanted = idsOf(body.branchidsstr);
    return branches.filter(({ id }) => wanted.has(id)).flatMap(equipmentOf);
  }),
  translations: whole(() => translations),
  syncnextpart: {
    answer: ({ body }, { pager }) => {
      const page = pager.next(body.nextid);
      return page ? json(page) : refuse(400, 'Unknown "nextid"');
    },
  },
};
