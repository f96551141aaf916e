/*
 * Checks how a job is built from a server record and what it then reports. Each case builds its
 * job through `Servicejob.fromDto`, whose optional second and third arguments add the device's own
 * status and a separate data bag. The expectations then read properties, which come partly from
 * fields set in the constructor and partly from the data bag.
 */
import { Servicejob, SERVICEJOB_LOCALSTATUS_ATTRIBUTES, ServicejobStatus } from './servicejob';

/**
 * A date and time without a zone is parsed as local time, and the delivery window is printed in
 * local time too, so the expected texts hold in every time zone.
 */
const at = (time: string) => new Date(`2024-03-05T${time}`).getTime();

describe('a job', () => {
  it('takes its fields from the members of the record', () => {
    const texts = ['description', 'validpersonstring', 'contactinfo', 'validphonenumber', 'validmail'].concat(
      ['pcdecity', 'fullstreet', 'accountingnumber', 'name', 'additionalinfotext', 'branchname'],
      ['branchfullstreet', 'branchcity', 'appaccountingnumber', 'validcustomername'],
    );
    const references = {
      employee: 'kez/Employee',
      equipment: 'kez/Equipment',
      branch: 'kez/Branch',
      customerbranch: 'kez/Branch',
      recipientbranch: 'kez/Branch',
      location: 'kez/Location',
      projsupervisor: 'kez/Employee',
      supervisor: 'kez/Employee',
      tour: 'kez/Tour',
      tourstop: 'kez/TourStop',
      tagtemplatevalid: 'kez/TagTemplate',
    };
    // Each text is its own member's name, so two swapped assignments would show. The ids are
    // indexes: `employee` gets id 0 and must still become a reference.
    const job = Servicejob.fromDto({
      ...Object.fromEntries(texts.map((name) => [name, name])),
      ...Object.fromEntries(Object.keys(references).map((name, id) => [name, { id, label: name }])),
    });
    for (const name of texts) expect(job).toHaveProperty(name, name);
    for (const [name, objRef] of Object.entries(references))
      expect(Reflect.get(job, name === 'tourstop' ? 'tourStop' : name)).toMatchObject({
        label: name,
        id: { objRef },
      });
    expect(Servicejob.fromDto({}).employee).toBeUndefined();
  });

  // Splitting an empty text would give one empty keyword, hence the case for ''.
  it.each([
    [undefined, []],
    ['', []],
    ['pump,roof', ['pump', 'roof']],
  ])('has the keywords of %j', (keywordlist, expected) => {
    expect(Servicejob.fromDto({ keywordlist }).keywordlist).toEqual(expected);
  });

  it('shows what the device knows better, except for nothing', () => {
    const record = { id: 1, status: 20, paidamtcard: 25, cardtype: 'Maestro' };
    const job = Servicejob.fromDto(record, {
      status: 30,
      paidAmtCard: 0,
      cardType: '',
      customerReceipt: 'r',
    });
    // The local 0 and '' do not replace 25 and 'Maestro', while the local status 30 replaces 20.
    expect([job.status, job.paidAmtCard, job.cardType]).toEqual([30, 25, 'Maestro']);
    expect(job.databag).toMatchObject({ status: 30, paymentcustomerreceiptstring: 'r' });
    expect(SERVICEJOB_LOCALSTATUS_ATTRIBUTES.map((name) => job.getValueFromDatabag(name))).toEqual([
      30,
      'r',
      undefined,
      25,
      0,
      'Maestro',
      undefined,
    ]);
  });

  // The limit is 40: 32 lies below it, 71 above, and a missing status counts as 0.
  it.each([
    [undefined, false],
    [ServicejobStatus.STATUS_WAITING, false],
    [ServicejobStatus.STATUS_FINISHED, true],
    [ServicejobStatus.STATUS_ILC_SEALED, true],
  ])('in status %s is finished: %s', (status, finished) => {
    expect(Servicejob.fromDto({ status }).isJobFinished).toBe(finished);
  });

  it('reads the forms that it needs', () => {
    const job = Servicejob.fromDto({}, undefined, {
      requireddynformids: '3,5',
      requiredatleastonedynformids: '',
    });
    expect([job.requiredDynFormIds, job.requiredAtLeastOneDynFormIds, job.requiredDynFormsMaxAge]).toEqual([
      [3, 5],
      [],
      0,
    ]);
  });

  it('belongs first to the branch that receives the goods', () => {
    const branch = { id: 1, label: 'Customer' };
    expect(Servicejob.fromDto({ branch, recipientbranch: { id: 2 } }).leadingBranch?.id.kezId).toBe(2);
    // An empty record still yields a reference, but one without an id, so the choice falls back to
    // branch 1.
    expect(Servicejob.fromDto({ branch, recipientbranch: {} }).leadingBranch?.id.kezId).toBe(1);
  });

  it('takes over what the user enters', () => {
    const job = Servicejob.fromDto({ status: 20, validphonenumber: '1', phonenumberparsed: '01' });
    expect(job.phoneNumberParsed).toBe('01');
    job.updateObject(
      new Map<string, unknown>([
        ['phonenumber', '2'],
        ['tourordernumber', 4],
        ['status', 40],
        ['email', 'a@b'],
      ]),
    );
    // The entered number also overwrites the parsed one, or '01' would still show. Status stays 20
    // here and becomes 40 only in the data bag.
    expect([job.validphonenumber, job.phoneNumberParsed, job.tourordernumber, job.status, job.mail]).toEqual([
      '2',
      '2',
      4,
      20,
      'a@b',
    ]);
    expect(job.databag).toMatchObject({
      phonenumber: '2',
      phonenumber_kezapp: '2',
      tourordernumber: 4,
      status: 40,
    });
  });

  it('is named by its number, and shows when it can be delivered', () => {
    const job = Servicejob.fromDto({ accountingnumber: '', appaccountingnumber: 'A1' }, undefined, {
      arrivalearliest: at('08:00'),
      arrivallatest: at('10:30'),
      arrivalalternativeearliest: at('14:00'),
    });
    // An empty number must give way to the device's own, not just a missing one.
    expect(job.getSecondaryKey()).toBe('A1');
    expect(job.calculateDeliveryWindow()).toBe('08:00 - 10:30');
    // Only the earliest time is set, and half a window is not shown.
    expect(job.calculateAlternativeDeliveryWindow()).toBeUndefined();
  });
});
