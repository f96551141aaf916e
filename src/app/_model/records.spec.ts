/*
 * Checks how the record classes turn server records into objects. The first group fills records
 * with telltale values and compares the resulting fields through `ownFields`. The later ones cover
 * ids, data bags, required and optional references, and values derived from several members. The
 * cases build their own records and share no state that changes, so they can run in any order.
 */
import { Archive } from './archive';
import { Branch } from './branch';
import { BranchTyp } from './branch-typ';
import { Car, MANAGEDDEVICE_STATUS } from './car';
import { DeficiencyTicket } from './deficiency-ticket';
import { Employee } from './employee';
import { Equipment } from './equipment';
import { ExtFile } from './ext-file';
import { Databag, KEZObject } from './kez-object';
import { PositionLog } from './position-log';
import { Reason } from './reason';
import { Servicejob } from './servicejob';
import { Worktype } from './worktype';

/** The members that a record class adds, with references as their ids. */
function ownFields(object: KEZObject): Databag {
  // Takes out what the base class holds, so that a test lists only the fields of the class under
  // test. Properties backed by the data bag are not own members of the object and do not appear
  // here either.
  const { label: _label, id: _id, databag: _databag, labelFormatSettings: _settings, ...fields } = object;
  return Object.fromEntries(
    Object.entries(fields).map(([name, value]: [string, unknown]) => [
      name,
      value instanceof KEZObject ? value.id : value,
    ]),
  );
}

/** A record whose every member holds its own name shows at once when a field takes the wrong member. */
const named = (...members: string[]) => Object.fromEntries(members.map((member) => [member, member]));

describe('each field takes its member', () => {
  it('of a branch', () => {
    const texts = named(
      ...['oin', 'defaultpersonphone', 'defaultpersonprimaryphone', 'defaultpersonmobile'],
      ...['defaultpersonemail', 'defaultpersonfax', 'customerid', 'inetaddress', 'validmatchingradius'],
      ...['extid', 'validlongitude', 'validlatitude', 'email', 'name', 'shortname', 'phone', 'fax'],
    );
    const branch = Branch.fromDto({ ...texts, location: { id: 1 }, defaultperson: { id: 2 } });
    // `toEqual` ignores members that are undefined but fails on an additional one with a value.
    // The two flags are missing from the record and must still come out as false, not undefined.
    expect(ownFields(branch)).toEqual({
      ...texts,
      geodataisaddresspreciseormanual: false,
      geodataismanual: false,
      location: { kezId: 1, objRef: 'kez/Location' },
      defaultperson: { kezId: 2, objRef: 'kez/Employee' },
    });
  });

  it('of a work type', () => {
    const members = named(
      ...['syscode', 'iskezappenabled', 'isteamplanningenabled', 'productive', 'absenttime', 'shortname'],
    );
    expect(ownFields(Worktype.fromDto(members))).toEqual(members);
  });

  it('of an employee', () => {
    const texts = named('name', 'lastname', 'kezappstatus', 'tag', 'appusername');
    // The ids differ so that mixed-up references show. The third member is written in lower case
    // in the record and as `assignedSvEmp` in the class.
    const references = { primarycar: { id: 1 }, employmenttype: { id: 2 }, assignedsvemp: { id: 3 } };
    expect(ownFields(Employee.fromDto({ ...texts, ...references }))).toEqual({
      ...texts,
      primarycar: { kezId: 1, objRef: 'kez/Car' },
      employmenttype: { kezId: 2, objRef: 'kez/EmployeeType' },
      assignedSvEmp: { kezId: 3, objRef: 'kez/Employee' },
    });
  });

  it('of an attached file', () => {
    const same = named(
      ...['fid', 'fileextension', 'synctype', 'filecontent', 'extfiletypesyscode', 'filesize', 'ownerid'],
      ...[
        'objref',
        'version',
        'extfileid',
        'extfiletypeshortname',
        'acukey',
        'downloadStatus',
        'downloadKey',
      ],
    );
    // These members change on the way: `dispname` becomes `fileidentifier`, the text "true"
    // becomes a boolean, and the confirmation becomes a reference.
    const dto = { ...same, dispname: 'Plan', enableplanmarker: 'true', activityconfirmation: { id: 1 } };
    expect(ownFields(ExtFile.fromDto(dto))).toEqual({
      ...same,
      fileidentifier: 'Plan',
      enableplanmarker: true,
      activityConfirmation: { kezId: 1, objRef: 'kez/ActivityConfirmation' },
    });
  });

  it('of an archive and a position', () => {
    expect(
      ownFields(Archive.fromDto(named('maxphotosize', 'restricttoobjref', 'onlytransmitviawlan'))),
    ).toEqual({
      maxPhotoSize: 'maxphotosize',
      restrictToObjRef: 'restricttoobjref',
      onlyTransmitviaWlan: 'onlytransmitviawlan',
    });
    // The flags get different texts on purpose: "true" is on, while "yes" is not recognised and
    // gives false. Equal results would hide a swap of the two.
    const position = PositionLog.fromDto({
      ...named('latitude', 'longitude', 'positiontstamp', 'speed', 'height', 'fixtype', 'numsat'),
      isdriving: 'true',
      isignitionon: 'yes',
    });
    expect(ownFields(position)).toEqual({
      ...named('latitude', 'longitude', 'speed'),
      positionTstamp: 'positiontstamp',
      altitude: 'height',
      fixType: 'fixtype',
      numSat: 'numsat',
      isDriving: true,
      isIgnitionOn: false,
    });
  });
});

describe('a record', () => {
  it('made on this device is local, and null is no id', () => {
    // With a null id the secondary id 4 steps in as the record's id, and the record counts as
    // local.
    const employee = Employee.fromDto({ id: null, secondaryid: 4, label: 'Ann' });
    expect([employee.isLocal(), employee.getKezId()]).toEqual([true, 4]);
    // The reverse case: a null secondary id must not be kept as null, or the comparison would
    // fail.
    expect(Employee.fromDto({ id: 1, secondaryid: null }).id).toEqual({ kezId: 1, objRef: 'kez/Employee' });
  });

  it('keeps the stored data bag, else the record itself', () => {
    const dto = { id: 1, label: 'Van', actkm: 5 };
    // `toBe` demands the same object, not a copy, so a later write to a property also changes the
    // record that was passed in.
    expect(Car.fromDto(dto).databag).toBe(dto);
    // The bag wins over the record: 7 is read, not 5.
    expect(Car.fromDto(dto, { actkm: 7 }).actKm).toBe(7);
  });

  it('fails without a reference that it cannot do without', () => {
    // A branch needs a location, though an empty one will do, as the next tests show. The message
    // names the id so that the faulty record can be found.
    expect(() => Branch.fromDto({ id: 3 })).toThrow('branch 3 lacks');
    expect(() => Equipment.fromDto({ id: 4 })).toThrow('equipment 4 lacks');
  });

  it('builds references by the rule of each field', () => {
    // A car with a label but no id is dropped, whereas a default person with only a label is kept
    // without an id. A missing default person gives undefined, not an empty object.
    expect(Employee.fromDto({ primarycar: { label: 'Van' } }).primarycar).toBeUndefined();
    const branch = Branch.fromDto({ location: {}, defaultperson: { label: 'Ann' } });
    expect([branch.defaultperson?.label, branch.defaultperson?.id.kezId]).toEqual(['Ann', undefined]);
    expect(Branch.fromDto({ location: {} }).defaultperson).toBeUndefined();
  });
});

describe('data-bag properties', () => {
  it('write through to the record', () => {
    const car = Car.fromDto({ id: 1, cartype: { id: 2, label: 'Van' } });
    expect(car.carType).toEqual(new KEZObject(2, undefined, 'Van', 'kez/CarType'));
    car.fin = 'W1';
    // Has only a secondary id, to show which id is written to the bag when the first is absent.
    car.carType = new KEZObject(undefined, 3, 'Lorry', 'kez/CarType');
    car.defaultManagedDevice = new KEZObject(5, undefined, 'Box', 'kez/ManagedDevice');
    // A reference is stored as id and label without its type. The lorry's secondary id 3 lands
    // under `id`, and the old car type is replaced as a whole.
    expect(car.databag).toEqual({
      id: 1,
      fin: 'W1',
      cartype: { id: 3, label: 'Lorry' },
      defaultmanageddevice: { id: 5, label: 'Box' },
    });
    // The property is no own member of the object; its value exists only in the bag.
    expect(Object.keys(car)).not.toContain('fin');
    // For a reference this yields the label, not the object.
    expect(car.getValueFromObject('carType')).toBe('Lorry');
  });

  // A warning still counts as active; an error or a missing status does not.
  it.each([
    [undefined, false],
    [MANAGEDDEVICE_STATUS.ERROR, false],
    [MANAGEDDEVICE_STATUS.WARNING, true],
    [MANAGEDDEVICE_STATUS.OK, true],
  ])('a device in status %s is active: %s', (defaultmanageddevicestatus, active) => {
    expect(Car.fromDto({ defaultmanageddevicestatus }).hasActiveManagedDevice).toBe(active);
  });

  it.each([
    [undefined, false],
    [false, false],
    ['false', false],
    [true, true],
    [1, true],
  ])('%s marks a privileged customer: %s', (isvip, expected) => {
    // The flag is passed in the bag, not in the record. The text "false" must be off although a
    // non-empty text is truthy.
    expect(BranchTyp.fromDto({ id: 5, name: 'Retail' }, { isvip }).isVip).toBe(expected);
  });
});

it('names a branch type by its name', () => {
  expect(BranchTyp.fromDto({ id: 5, name: 'Retail', label: 'x' }).label).toBe('Retail');
});

// An empty mobile number still takes precedence over the phone number; only a missing one lets the
// phone number through.
it.each([
  [{ defaultpersonmobile: '', defaultpersonphone: '1' }, ''],
  [{ defaultpersonphone: '1' }, '1'],
])('the phone of %j is "%s"', (contact, phone) => {
  expect(Branch.fromDto({ location: {}, ...contact }).validPhone).toBe(phone);
});

it('a reason without settings shows its label through the label format', () => {
  expect(Reason.fromDto({ id: 1, label: 'Broken' }).displayLabel).toBe('Broken');
});

describe('an attached file', () => {
  // 1536 bytes divided by 1024 give 1.5 KB, and a size of 0 shows no text at all. An empty display
  // name gives way to the file's external id.
  it.each([
    [{ dispname: 'Plan', filesize: 1536 }, 'Plan', '1.5 KB'],
    [{ dispname: '', extfileid: 'x98', filesize: 0 }, 'x98', undefined],
  ])('%o is shown with its name and size', (dto, label, size) => {
    const file = ExtFile.fromDto(dto);
    expect([file.displayLabel, file.fileSizeParsed]).toEqual([label, size]);
  });

  it('has a local name for each version that is safe in an address', () => {
    // The name is built from the type after the slash, the owner, the version and the id:
    // "ServiceJob-17-v2-99". A new version thus gets a new name.
    const dto = { id: 99, objref: 'kez/ServiceJob', ownerid: 17, version: 2 };
    expect(ExtFile.fromDto({ ...dto, fileextension: 'pdf' }).localFileName).toBe('ServiceJob-17-v2-99.pdf');
    // The extension is percent-encoded as UTF-8: "ä" becomes %C3%A4 and the space %20.
    expect(ExtFile.fromDto({ ...dto, fileextension: 'ä b' }).localFileName).toBe(
      'ServiceJob-17-v2-99.%C3%A4%20b',
    );
  });

  it('reads the rest from its record', () => {
    // The record is empty, so every value expected below can only come from the bag.
    const file = ExtFile.fromDto({}, { jobsectionid: 4, eventtstamp: '1767250800000', tagslist: 'a,b' });
    expect(file.jobsectionId).toEqual({ kezId: 4, objRef: 'kez/JobSection' });
    // The bag received the plain `jobsectionid`, yet afterwards it also holds the section in the
    // form of a reference.
    expect(file.databag?.['jobsection']).toEqual({ id: 4 });
    // The time arrives as text and is read as a number.
    expect([file.eventTstamp, file.tagValues, file.pin]).toEqual([1767250800000, ['a', 'b'], undefined]);
    // Without a list of tags the result is one empty text, not an empty array, so its length is 1.
    expect(ExtFile.fromDto({}).tagValues).toEqual(['']);
  });
});

/**
 * A branch cannot be built without a location, so the flag tests for branches supply this one.
 */
const LOCATION = { id: 1 };

it.each([
  ['a branch', (flag: Databag) => Branch.fromDto({ ...flag, location: LOCATION }), 'geodataismanual'],
  [
    'a branch',
    (flag: Databag) => Branch.fromDto({ ...flag, location: LOCATION }),
    'geodataisaddresspreciseormanual',
  ],
  ['a job', (flag: Databag) => Servicejob.fromDto(flag), 'geodataismanual'],
  ['a job', (flag: Databag) => Servicejob.fromDto(flag), 'geodataisaddresspreciseormanual'],
  ['a job', (flag: Databag) => Servicejob.fromDto(flag), 'ispermanentjob'],
  ['a ticket', (flag: Databag) => DeficiencyTicket.fromDto(flag), 'external'],
])('%s has a flag that the server sends as text', (_, build, flag) => {
  // Both values are needed: a field that ignored the record would pass one of them, and a plain
  // truthiness test would take the text "false" for true.
  for (const isOn of [true, false]) expect(build({ [flag]: String(isOn) })).toHaveProperty(flag, isOn);
});
