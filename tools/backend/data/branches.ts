/*
 * Builds customer sites from a fixed table and derives the plants that stand at them.
 * createBranches walks the table as often as the wanted count needs and hands each row to
 * createBranch with a running id and the number of the round. The other details are computed from
 * these three inputs without chance or clock, so equal counts give equal lists. equipmentOf later
 * works from the finished branch and its id alone.
 */
import { reference, referenceTo, type Reference } from './reference.ts';

export interface BranchType {
  readonly id: number;
  readonly name: string;
  readonly shortname: string;
  readonly isvip: boolean;
}

export interface Branch extends Reference {
  readonly name: string;
  readonly shortname: string;
  readonly branchtype: Reference;
  readonly location: Reference;
  readonly fullstreet: string;
  readonly pcdecity: string;
  /**
   * The coordinates and the two geodata flags can be changed after creation. createBranches builds
   * new objects on every call, so such a change stays within one list and does not reach the
   * table.
   */
  validlatitude: number;
  validlongitude: number;
  readonly validmatchingradius: number;
  geodataisaddresspreciseormanual: boolean;
  geodataismanual: boolean;
  readonly oin: string;
  readonly extid: string;
  readonly customerid: number;
  readonly phone: string;
  readonly email: string;
  readonly inetaddress: string;
  readonly defaultperson: Reference;
  readonly defaultpersonphone: string;
  readonly defaultpersonmobile: string;
  readonly defaultpersonemail: string;
  /** Language in which forms are shown to this customer. */
  readonly custom1: string;
}

export const branchTypes: readonly BranchType[] = [
  { id: 1, name: 'Gastronomie', shortname: 'GAS', isvip: false },
  { id: 2, name: 'Hotel', shortname: 'HOT', isvip: true },
  { id: 3, name: 'Liegenschaft', shortname: 'LIE', isvip: false },
  { id: 4, name: 'Gesundheit', shortname: 'GES', isvip: true },
  { id: 5, name: 'Gewerbe', shortname: 'GEW', isvip: false },
  { id: 6, name: 'Eigener Standort', shortname: 'EIG', isvip: false },
];

/**
 * The number in type is an id from branchTypes, and the coordinates are decimal degrees.
 */
type Row = [
  name: string,
  type: number,
  street: string,
  city: string,
  latitude: number,
  longitude: number,
  contact: string,
];

/** The first one is the company's own site. */
const ROWS: readonly Row[] = [
  ['Alpenhof Haustechnik, Zentrale', 6, 'Hafenstrasse 25', 'CH-4057 Basel', 47.5842, 7.5907, 'Petra Sutter'],
  ['Gasthaus Zum Wilden Mann', 1, 'Spalenberg 41', 'CH-4051 Basel', 47.5571, 7.5851, 'Rosa Bieri'],
  ['Hotel Rheinblick', 2, 'Oberer Rheinweg 19', 'CH-4058 Basel', 47.5608, 7.5939, 'Marc Tschudin'],
  ['Wohnpark Gellert', 3, 'Gellertstrasse 120', 'CH-4052 Basel', 47.5496, 7.6148, 'Silvia Nägelin'],
  ['Pflegezentrum Birsgarten', 4, 'Baselstrasse 70', 'CH-4142 Münchenstein', 47.5205, 7.6163, 'Jürg Thommen'],
  ['Bäckerei Grieder', 5, 'Hauptstrasse 14', 'CH-4132 Muttenz', 47.5223, 7.6451, 'Ruth Grieder'],
  ['Schulhaus Gründen', 3, 'Gründenstrasse 32', 'CH-4132 Muttenz', 47.5265, 7.6397, 'Dieter Hofer'],
  ['Restaurant Schützenmatt', 1, 'Schützenstrasse 2', 'CH-4410 Liestal', 47.4841, 7.7339, 'Nicole Buser'],
  [
    'Kantonsapotheke Liestal',
    4,
    'Rathausstrasse 55',
    'CH-4410 Liestal',
    47.4848,
    7.7361,
    'Dr. Erika Salathé',
  ],
  ['Hotel Drei Könige', 2, 'Marktgasse 31', 'CH-4310 Rheinfelden', 47.5543, 7.7938, 'Hubert Kaiser'],
  [
    'Seniorenresidenz Salinenpark',
    4,
    'Salinenstrasse 60',
    'CH-4310 Rheinfelden',
    47.5571,
    7.8046,
    'Vreni Waldmeier',
  ],
  ['Metallbau Fricker', 5, 'Industriestrasse 8', 'CH-5070 Frick', 47.5081, 8.0163, 'Kurt Fricker'],
  ['Gasthof Hirschen', 1, 'Basler Straße 12', 'DE-79540 Lörrach', 47.6121, 7.6618, 'Birgit Hauser'],
  ['Wohnanlage Salzert', 3, 'Am Wölblin 5', 'DE-79539 Lörrach', 47.6197, 7.6582, 'Klaus Reinhardt'],
  [
    'Hotel am Dreiländereck',
    2,
    'Hauptstraße 210',
    'DE-79576 Weil am Rhein',
    47.5935,
    7.6113,
    'Sabine Tröndle',
  ],
  [
    'Druckerei Markgräfler',
    5,
    'Im Schwarzenbach 3',
    'DE-79576 Weil am Rhein',
    47.6001,
    7.6289,
    'Uwe Brombacher',
  ],
  ['Café Wiesental', 1, 'Hauptstraße 88', 'DE-79650 Schopfheim', 47.6497, 7.8251, 'Meike Sütterlin'],
  ['Reha-Klinik Hotzenwald', 4, 'Kurweg 1', 'DE-79713 Bad Säckingen', 47.5527, 7.9471, 'Dr. Paul Denz'],
  ['Baustelle Neubau Erlenmatt', 3, 'Erlenmattstrasse 90', 'CH-4058 Basel', 47.5702, 7.6013, 'Reto Schaub'],
  ['Getränkemarkt Fuchs', 5, 'Römerstrasse 4', 'CH-4303 Kaiseraugst', 47.5397, 7.7262, 'Andrea Fuchs'],
];

/**
 * Ids follow the order of the rows, so the third row is 1003. Other data files name branches by
 * such ids; a row inserted in the middle would shift the ones after it and break those links.
 */
const FIRST_ID = 1001;
/**
 * Belongs to the nineteenth row, 'Baustelle Neubau Erlenmatt', in the first round.
 */
const IMPRECISE_ID = 1019;

/**
 * BranchType has no label, so the name is put in its place to make lookups yield a proper
 * reference.
 */
const typeReferences = branchTypes.map(({ id, name }) => ({ id, label: name }));

/** The company's customers; beyond those, made-up ones around them, the same each time. */
export function createBranches(count = ROWS.length): Branch[] {
  const branches: Branch[] = [];
  // With 20 rows, a count of 45 takes two full rounds and five rows of a third. A count below 20
  // cuts the first round short, and 0 gives an empty list.
  for (let round = 0; branches.length < count; round += 1) {
    // The slice is taken once, before the inner loop starts, so the growing list does not shorten
    // it midway.
    for (const row of ROWS.slice(0, count - branches.length)) {
      // The length is read before the push, which makes the ids consecutive without a counter of
      // their own.
      branches.push(createBranch(FIRST_ID + branches.length, row, round));
    }
  }
  return branches;
}

function createBranch(id: number, row: Row, round: number): Branch {
  const [rowName, type, street, pcdecity, latitude, longitude, contact] = row;
  const name = round ? `${rowName} ${round + 1}` : rowName;
  // Made-up branches swap the house number for the round: 'Spalenberg 41' becomes 'Spalenberg 2'
  // when round is 1. Round 0 keeps name and street as they are in the table.
  const fullstreet = round ? `${street.replace(/ \d+$/, '')} ${round + 1}` : street;
  // Letters outside A to Z are dropped before the cut, so 'Bäckerei Grieder' with id 1006 gives
  // 'BCKE1006'. The id keeps the short names apart when the letters repeat in later rounds.
  const short = `${rowName
    .replace(/[^A-Za-z]/g, '')
    .slice(0, 4)
    .toUpperCase()}${id}`;
  const domain = `kunde${id}.example`;
  const country = pcdecity.startsWith('CH') ? '+41 61 555' : '+49 7621 555';
  // Takes the last four digits of the id, padded: 1001 gives '1001' and 10005 gives '0005'. The
  // digit appended below tells the branch, the contact and the mobile number apart.
  const number = `${country} ${String(id % 10_000).padStart(4, '0')}`;
  // Round 0 leaves the coordinates untouched; later rounds shift them so that copies of a row do
  // not lie on one spot. Round 3 adds 21 steps of 0.0007 to the latitude, which is 0.0147. The
  // remainder keeps the shift below 200 steps, so a long list stays in the region.
  return {
    id,
    label: name,
    name,
    shortname: short,
    branchtype: reference(typeReferences, type),
    location: { id: 20_000 + id, label: `${fullstreet}, ${pcdecity}` },
    fullstreet,
    pcdecity,
    validlatitude: latitude + 0.0007 * ((round * 7) % 200),
    validlongitude: longitude + 0.0009 * ((round * 11) % 200),
    validmatchingradius: 150,
    geodataisaddresspreciseormanual: id !== IMPRECISE_ID,
    geodataismanual: id % 5 === 0,
    oin: `K-${id}`,
    extid: `D${10_000 + id}`,
    customerid: 30_000 + id,
    phone: `${number} 0`,
    email: `info@${domain}`,
    inetaddress: `https://www.${domain}`,
    defaultperson: { id: 40_000 + id, label: contact },
    defaultpersonphone: `${number} 1`,
    defaultpersonmobile: `${number} 2`,
    defaultpersonemail: `kontakt@${domain}`,
    custom1: id % 9 === 8 ? 'fr' : 'de',
  };
}

export interface Equipment extends Reference {
  readonly branch: Reference;
  readonly equipmentclass: string;
  readonly installationsite: string;
}

const PLANTS = [
  ['Wärmepumpe', 'Heizung', 'Technikraum UG'],
  ['Lüftungsanlage', 'Lüftung', 'Dachgeschoss'],
  ['Kälteanlage', 'Kälte', 'Lager hinten'],
] as const;

/** One to three plants at every branch. */
export function equipmentOf(branch: Branch): Equipment[] {
  // The remainder is 0 to 2, so the slice holds one to three plants: 1001 leaves 2 and gets three,
  // 1002 leaves 0 and gets one. Multiplying the id by ten keeps plant ids of neighbouring branches
  // apart, here 10010 to 10012 and 10020.
  return PLANTS.slice(0, 1 + (branch.id % PLANTS.length)).map(
    ([name, equipmentclass, installationsite], index) => ({
      id: branch.id * 10 + index,
      label: `${name} ${branch.shortname}`,
      branch: referenceTo(branch),
      equipmentclass,
      installationsite,
    }),
  );
}
