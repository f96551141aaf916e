/*
 * Tests detailRows with real model objects and with masks that pass through MaskDefinition, as a
 * server would deliver them. One test covers choice, order and links of the rows, the other the
 * text of states and dates, with the built-in mask and with one from the server.
 */
import { SilentLogger } from '../../../testing/silent-logger';
import { DeficiencyTicket } from '../../_model/deficiency-ticket';
import type { FieldMasks } from '../../_model/field-mask';
import { MaskDefinition } from '../../_model/mask-definition';
import { Servicejob } from '../../_model/servicejob';
import { detailRows } from './detail-rows';

const masks = (server: Record<string, FieldMasks>, maskid: string, objRef: string) =>
  new MaskDefinition(server).getFieldMasks(maskid, objRef) ?? {};

describe('The details of an object', () => {
  const logger = new SilentLogger();

  it('are what the mask shows and the object has, in the order of the mask', () => {
    const job = Servicejob.fromDto({
      id: 1,
      name: 'Boiler',
      validphonenumber: '061 1',
      validmail: 'a@b.ch',
      location: { id: 2, label: 'Basel' },
    });
    // Mixes texts and booleans on purpose, since both forms of "visible" have to work. "unknown"
    // is visible but missing from the object, so it must give no row.
    const server: FieldMasks = {
      location: { visible: 'true', order: 3 },
      phonenumber: { visible: true, order: 2 },
      description: { visible: 'false', order: 1 },
      mail: { visible: true },
      contactinfo: { visible: true, order: 4 },
      unknown: { visible: true, order: 1 },
    };
    const rows = detailRows(
      job,
      'kez/ServiceJob',
      masks({ servicejobdetail: server }, 'servicejobdetail', 'kez/ServiceJob'),
      logger,
    );
    // The mail has no order and is still expected last. That has to come from MaskDefinition,
    // because detailRows counts a missing order as 0.
    expect(rows.map(({ labelKey, text, link, opensMap }) => [labelKey, text, link, opensMap])).toEqual([
      ['OBJECTS.kez/ServiceJob.phonenumber', '061 1', 'tel:061 1', false],
      ['OBJECTS.kez/ServiceJob.location', 'Basel', undefined, true],
      ['OBJECTS.kez/ServiceJob.contactinfo', 'KEZOBJECT.LABELS.EMPTY', undefined, false],
      ['OBJECTS.kez/ServiceJob.email', 'a@b.ch', 'mailto:a@b.ch', false],
    ]);
  });

  it.each([
    ['the built-in mask', {}],
    [
      'a mask of the server',
      {
        deficiencyticketdetail: {
          status: { visible: true },
          completiondate: { visible: true },
          latestcompletiondate: { visible: true },
        },
      },
    ],
  ])('tell states in words and times as dates with %s', (_, server) => {
    // Months count from 0, so 2 is March and the day reads 05.03.2026. "soon" is no date and must
    // end as "error" instead of throwing.
    const ticket = DeficiencyTicket.fromDto({
      id: 1,
      title: 'Leak',
      status: 10,
      completiondate: new Date(2026, 2, 5).getTime(),
      latestcompletiondate: 'soon' as unknown as number,
    });
    const rows = detailRows(
      ticket,
      'kez/DeficiencyTicket',
      masks(server, 'deficiencyticketdetail', 'kez/DeficiencyTicket'),
      logger,
    );
    // Keyed by the last part of the label key, such as "status".
    const shown = new Map(rows.map(({ labelKey, text }) => [labelKey.split('.').at(-1), text]));
    expect(shown.get('status')).toBe('OBJECT.DEFICIENCYTICKET.STATUS.OPEN');
    expect(shown.get('completiondate')).toBe('05.03.2026');
    expect(shown.get('latestcompletiondate')).toBe('error');
  });
});
