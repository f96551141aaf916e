/*
 * Applies the reports on photos, notes, pins, tags and finished tickets to the backend's company
 * data. `documentActions` maps the name of a report to its handler, which changes the lists of the
 * company in place. Photos and notes share `origin`, which works out the owner and the members
 * that link a document to its place. Tag counters come from `tagState`, which creates a state on
 * first use.
 */
import { pdf } from '../files.ts';
import { PHOTO, storedFile } from '../data/ext-files.ts';
import { tagTemplateElements } from '../data/tags.ts';
import { TICKET_STATUS } from '../data/tickets.ts';
import { isObject } from '../request-body.ts';
import { numberOf, textOf } from '../values.ts';
import type { Actions, Report } from './report.ts';

/**
 * Both numbers go to `findMade`, so a report may name a pin by either. Without a match the result
 * is undefined, and callers leave the member out.
 */
export function pinOf(report: Report): { id: number; label: string } | undefined {
  const { pinId, secondaryPinId } = report.body;
  const pin = report.findMade(report.company.pins, pinId, secondaryPinId);
  return pin && { id: pin.id, label: pin.name };
}

/** Members that say where a document of the user belongs. */
function origin(report: Report) {
  const { body, employee, job, time } = report;
  const pin = pinOf(report);
  const isOfTicket = body.objRef === 'kez/DeficiencyTicket';
  // A report that names no object, or number 0, belongs to its job, and without a job to owner 0.
  const owner = {
    objref: textOf(body.objRef) || 'kez/ServiceJob',
    ownerid: numberOf(body.objId) || (job?.id ?? 0),
  };
  return {
    owner: owner.ownerid,
    more: {
      objref: owner.objref,
      eventtstamp: time,
      originemplabel: employee?.label ?? '',
      extfileid: textOf(body.id) || `received-${time}`,
      ...(pin && { pin }),
      ...(isOfTicket && { deficiencyticketid: owner.ownerid }),
      ...(body.jobsectionid ? { jobsectionid: numberOf(body.jobsectionid) } : {}),
    },
  };
}

function addPhoto(report: Report): void {
  const { company, body } = report;
  const { owner, more } = origin(report);
  // A number without a matching element leaves the label empty and skips the counting below, but
  // the photo is stored all the same.
  const tag = tagTemplateElements.find(({ id }) => id === numberOf(body.tagId));
  const id = company.nextId();
  const photo = {
    id,
    name: `Foto ${id}`,
    extension: 'jpg',
    owner,
    content: Buffer.from(textOf(body.image), 'base64'),
    more: { ...PHOTO, ...more, comment: textOf(body.comment), tagslist: tag?.label ?? '' },
  };
  company.extFiles.push(storedFile(photo));
  // Counts the photo for the tag and for each element above it. A tag with a parent and a
  // grandparent raises three counters by 1, all for the same owner.
  for (let element = tag; element; element = parentOf(element)) {
    tagState(report, element.id, owner, more.objref).counter += 1;
  }
}

function parentOf({ parent }: (typeof tagTemplateElements)[number]) {
  return tagTemplateElements.find(({ id }) => id === parent?.id);
}

/**
 * Returns the object that the company itself holds, not a copy, so callers change the counter
 * directly on it. A new state starts at 0 and is in the list before it is returned.
 */
function tagState({ company }: Report, element: number, ownerid: number, ownerref: string) {
  const known = company.tagStates.find(
    (state) => state.tagtemplateelementid === element && state.ownerid === ownerid,
  );
  if (known) return known;
  const state = {
    tagtemplateelementid: element,
    label: '',
    ownerid,
    ownerref,
    counter: 0,
    notpossible: false,
  };
  company.tagStates.push(state);
  return state;
}

function addNote(report: Report): void {
  const { company, body, job } = report;
  const { owner, more } = origin(report);
  // Used three times: its first 40 characters name the file, its lines fill the page, and the
  // whole of it is kept in the record.
  const text = textOf(body.text);
  company.extFiles.push(
    storedFile({
      id: company.nextId(),
      name: text.slice(0, 40) || 'Notiz',
      extension: 'pdf',
      owner,
      content: pdf(job?.label ?? 'Notiz', [text.split('\n')]),
      more: { ...more, extfiletypesyscode: 'NOTE', extfiletypeshortname: 'Notizen', filecontent: text },
    }),
  );
}

function addPin({ company, body, username, time }: Report): void {
  // The pin comes as JSON text inside the body. Text that does not parse throws, while JSON that
  // is no object adds nothing.
  const pin: unknown = JSON.parse(textOf(body.pin));
  if (!isObject(pin)) return;
  company.pins.push({
    id: company.nextId(),
    name: textOf(pin.name),
    description: textOf(pin.description),
    extfileid: numberOf(pin.extFileId),
    pintypeid: numberOf(pin.pinTypeId),
    locationx: numberOf(pin.locationX),
    locationy: numberOf(pin.locationY),
    page: numberOf(pin.page),
    color: textOf(pin.color),
    createdby: textOf(pin.createdBy) || username,
    entitycreatedtstamp: numberOf(pin.timestampCreated) || time,
    entitycreateddevicetoken: numberOf(body.tokenid),
    entitycreatedlocaldeviceid: isObject(pin.id) ? numberOf(pin.id.secondaryId) : 0,
  });
}

export const documentActions: Actions = {
  photodoc: addPhoto,
  // Unlike a photo, this counts for the one element only and leaves its parents alone.
  tagnotpossible: (report) => {
    const { tagId, ownerId, ownerRef } = report.body;
    const state = tagState(report, numberOf(tagId), numberOf(ownerId), textOf(ownerRef));
    state.counter += 1;
    state.notpossible = true;
  },
  note: addNote,
  pincreate: addPin,
  finishdeficiencyticket: (report) => {
    const { dtid, sdtid } = report.body;
    // A ticket that is not found is passed over without an error.
    const ticket = report.findMade(report.company.tickets, dtid, sdtid);
    if (ticket) ticket.status = TICKET_STATUS.finished;
  },
};
