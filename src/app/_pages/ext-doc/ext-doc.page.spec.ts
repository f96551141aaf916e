/*
 * Checks which object `documentOwner` picks from a client state: a ticket goes before a job, and a
 * state with neither gives undefined.
 */
import { ClientState, SystemState } from '../../_model/client-state';
import { documentOwner } from './ext-doc.page';

const job = (kezId: number) => ({ kezId, objRef: 'kez/ServiceJob' });
const TICKET = { kezId: 3, objRef: 'kez/DeficiencyTicket' };
/**
 * Holds both jobs at once, so that the system state has to decide between them.
 */
const JOBS = { serviceJobId: job(1), targetServiceJobId: job(2) };

it.each([
  ['the current job', SystemState.SERVICEJOBSTARTED, JOBS, job(1)],
  ['the job of the trip', SystemState.TRAVEL, JOBS, job(2)],
  ['the ticket, also on a trip', SystemState.TRAVEL, { ...JOBS, deficiencyTicketId: TICKET }, TICKET],
  ['nothing', SystemState.NONE, {}, undefined],
])('shows the documents of %s', (_, systemState, ids, expected) => {
  expect(documentOwner(new ClientState({ systemState, ...ids }))).toEqual(expected);
});
