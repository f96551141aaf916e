/*
 * Checks which tickets selectableTickets offers, and in what order, for each of its ways to
 * choose: named tickets, the current job, the user.
 */
import { DeficiencyTicket } from '../../_model/deficiency-ticket';
import { selectableTickets, type TicketFilter } from './selectable-tickets';

/**
 * Tickets 1 and 3 belong to job 5 and ticket 2 to job 6. Employee 8 is assigned to 1 and created
 * 2. By title the order is 2, 3, 1.
 */
const tickets = [
  { id: 1, title: 'c', owner: { id: 5 }, assignee: { id: 8 } },
  { id: 2, title: 'a', owner: { id: 6 }, creator: { id: 8 } },
  { id: 3, title: 'b', owner: { id: 5 } },
].map((dto) =>
  DeficiencyTicket.fromDto({ ownerobjref: 'kez/ServiceJob', assigneeobjref: 'kez/Employee', ...dto }),
);
const id = (kezId: number, objRef: string) => ({ kezId, objRef });
const ticket = (kezId: number) => ({ id: id(kezId, 'kez/DeficiencyTicket') });

// The job goes before the user, so ticket 2 is missing from the first case. Named tickets go
// before both: 99 is unknown and dropped, and 2 appears although it belongs to another job.
it.each<[string, Partial<TicketFilter>, number[]]>([
  ['those of the current job', { jobId: id(5, 'kez/ServiceJob'), userId: id(8, 'kez/Employee') }, [3, 1]],
  ['else those that the user found or has to mend', { userId: id(8, 'kez/Employee') }, [2, 1]],
  ['none while the user is unknown', {}, []],
  ['the named ones in their order', { only: [3, 99, 2].map(ticket), jobId: id(5, 'kez/ServiceJob') }, [3, 2]],
  ['all others when none is named', { only: [], jobId: id(6, 'kez/ServiceJob') }, [2]],
])('the tickets to pick from are %s', (_, filter, expected) => {
  const shown = selectableTickets(tickets, {
    only: undefined,
    jobId: undefined,
    userId: undefined,
    ...filter,
  });
  expect(shown.map((other) => other.id.kezId)).toEqual(expected);
});
