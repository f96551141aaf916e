/*
 * Serves the app's basic data: parameters, menu, masks, translations, kinds of work, employees,
 * cars, branches and their equipment. Some lists go out whole, others in pages. The later pages of
 * a paged list are fetched through "syncnextpart", with the cursor that ended the page before.
 */
import { equipmentOf } from '../data/branches.ts';
import { activityTypes, archives, processSteps, workTypes } from '../data/kinds.ts';
import { peripherals } from '../data/peripherals.ts';
import { requiredUserActions } from '../data/required-actions.ts';
import { maskDefinitions } from '../data/masks.ts';
import { menuDefinition } from '../data/menu.ts';
import { appParameters } from '../data/parameters.ts';
import { translations } from '../data/translations.ts';
import type { Endpoints } from '../endpoint.ts';
import { json, refuse } from '../reply.ts';
import { idsOf } from '../values.ts';
import { paged, whole } from './lists.ts';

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
  syncbranchtypes: paged(({ branchTypes }) => branchTypes),
  synccars: whole(({ cars }) => cars),
  syncequipment: paged(({ branches }, { body }) => {
    // The result follows the company's order of branches, not that of the request, and numbers of
    // unknown branches add nothing.
    const wanted = idsOf(body.branchidsstr);
    return branches.filter(({ id }) => wanted.has(id)).flatMap(equipmentOf);
  }),
  syncperipherals: whole(() => peripherals),
  requireduseractions: whole(() => requiredUserActions),
  translations: whole(() => translations),
  syncnextpart: {
    answer: ({ body }, { pager }) => {
      const page = pager.next(body.nextid);
      // Even an empty page is an array and so counts as found; only a cursor that the pager does
      // not hold leads to the 400.
      return page ? json(page) : refuse(400, 'Unknown "nextid"');
    },
  },
};
