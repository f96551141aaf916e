/*
 * Builds the catalogue from two tables. The articles of `ROWS` come first under their fixed
 * numbers; then each size of each family becomes an article, numbered upwards from 8101. If more
 * are wanted, the sized ones are repeated with a series in their name. Nothing random enters, so
 * tests can rely on numbers and codes.
 */
import type { Reference, SentRecord } from './reference.ts';

/** The catalogue. Families stand for an article in each of their sizes. */

type Family = [name: string, group: string, unit: string, sizes: string];

/**
 * Sizes are split at each comma and not trimmed, so decimals need a point, as in '2.5 bar'.
 * Numbers follow the position: a size inserted in the middle shifts those of all that come after
 * it, while one added at the end of the table leaves the first series as it was.
 */
const FAMILIES: readonly Family[] = [
  ['Kupferrohr', 'Heizung', 'm', '12 mm,15 mm,18 mm,22 mm,28 mm,35 mm,42 mm,54 mm'],
  ['Verbundrohr', 'Sanitär', 'm', '16 mm,20 mm,26 mm,32 mm,40 mm'],
  ['Abflussrohr PP', 'Sanitär', 'm', 'DN 40,DN 50,DN 75,DN 90,DN 110,DN 125'],
  ['Pressbogen 90°', 'Heizung', 'Stk', '15 mm,18 mm,22 mm,28 mm,35 mm,42 mm,54 mm'],
  ['Pressbogen 45°', 'Heizung', 'Stk', '15 mm,18 mm,22 mm,28 mm,35 mm,42 mm,54 mm'],
  ['Press-T-Stück', 'Heizung', 'Stk', '15 mm,18 mm,22 mm,28 mm,35 mm,42 mm,54 mm'],
  ['Pressmuffe', 'Heizung', 'Stk', '15 mm,18 mm,22 mm,28 mm,35 mm,42 mm,54 mm'],
  ['Übergangsnippel', 'Heizung', 'Stk', '3/8",1/2",3/4",1",1 1/4",1 1/2",2"'],
  ['Kugelhahn', 'Heizung', 'Stk', '3/8",1/2",3/4",1",1 1/4",1 1/2",2"'],
  ['Rückschlagventil', 'Heizung', 'Stk', '1/2",3/4",1",1 1/4",1 1/2",2"'],
  ['Sicherheitsventil', 'Heizung', 'Stk', '2.5 bar,3 bar,6 bar,10 bar'],
  ['Schmutzfänger', 'Heizung', 'Stk', '1/2",3/4",1",1 1/4",1 1/2",2"'],
  ['Manometer', 'Heizung', 'Stk', '0-4 bar,0-6 bar,0-10 bar'],
  ['Thermometer', 'Heizung', 'Stk', '0-60 °C,0-120 °C'],
  ['Expansionsgefäss', 'Heizung', 'Stk', '18 l,25 l,35 l,50 l,80 l,100 l,140 l'],
  ['Heizkörper Typ 22', 'Heizung', 'Stk', '600x600,600x800,600x1000,600x1200,600x1400,600x1600'],
  ['Rohrschale', 'Dämmung', 'm', '15/20,18/20,22/20,28/30,35/30,42/40,54/50'],
  ['Rohrschelle', 'Befestigung', 'Stk', '12-15 mm,18-22 mm,25-28 mm,32-36 mm,40-45 mm,53-58 mm'],
  ['Gewindestange', 'Befestigung', 'Stk', 'M6,M8,M10,M12'],
  ['Dübel', 'Befestigung', 'Pak', '6 mm,8 mm,10 mm,12 mm,14 mm'],
  ['Sechskantschraube', 'Befestigung', 'Pak', 'M6x30,M8x30,M8x50,M10x40,M10x60,M12x50,M12x80'],
  ['Luftfilter G4', 'Lüftung', 'Stk', '287x592,490x592,592x592,592x892'],
  ['Luftfilter F7', 'Lüftung', 'Stk', '287x592,490x592,592x892'],
  ['Luftfilter F9', 'Lüftung', 'Stk', '287x592,490x592,592x592,592x892'],
  ['Keilriemen SPZ', 'Lüftung', 'Stk', '850,900,1000,1120,1400,1600'],
  ['Wickelfalzrohr', 'Lüftung', 'm', 'DN 100,DN 125,DN 160,DN 200,DN 250,DN 315,DN 400'],
  ['Rohrbogen 90°', 'Lüftung', 'Stk', 'DN 100,DN 125,DN 160,DN 200,DN 250,DN 315,DN 400'],
  ['Drosselklappe', 'Lüftung', 'Stk', 'DN 100,DN 125,DN 160,DN 200,DN 250'],
  ['Tellerventil', 'Lüftung', 'Stk', 'DN 100,DN 125,DN 160,DN 200'],
  ['Brandschutzklappe', 'Lüftung', 'Stk', 'DN 100,DN 125,DN 160,DN 200,DN 250'],
  ['Trockner', 'Kälte', 'Stk', '1/4",3/8",1/2",5/8"'],
  ['Schauglas', 'Kälte', 'Stk', '1/4",3/8",1/2",5/8",7/8"'],
  ['Magnetventil', 'Kälte', 'Stk', '1/4",3/8",1/2",5/8"'],
  ['Kältemittelrohr', 'Kälte', 'm', '6 mm,10 mm,12 mm,16 mm,22 mm,28 mm'],
  ['Waschtischarmatur', 'Sanitär', 'Stk', 'Auslauf 110,Auslauf 145,Auslauf 180'],
  ['Spülkasten', 'Sanitär', 'Stk', '6 l,9 l'],
  ['Eckventil', 'Sanitär', 'Stk', '3/8",1/2"'],
  ['Siphon', 'Sanitär', 'Stk', 'DN 32,DN 40,DN 50'],
  ['Dichtungssatz', 'Verbrauch', 'Pak', '3/8",1/2",3/4",1",1 1/4",1 1/2",2"'],
  ['Handschuhe', 'Verbrauch', 'Paar', 'S,M,L,XL'],
  ['Entkalker', 'Verbrauch', 'Kan', '5 l,20 l'],
  ['Reiniger', 'Verbrauch', 'Kan', '1 l,5 l,10 l'],
  ['Kabelbinder', 'Elektro', 'Pak', '100 mm,200 mm,300 mm,370 mm'],
  ['Installationskabel', 'Elektro', 'm', '3x1.5,3x2.5,5x1.5,5x2.5,5x4'],
  ['Leitungsschutzschalter', 'Elektro', 'Stk', 'B10,B13,B16,C10,C13,C16,C20'],
  ['Raumfühler', 'Regelung', 'Stk', 'NTC 10k,Pt100,Pt1000'],
  ['Stellantrieb', 'Regelung', 'Stk', '24 V,230 V'],
  ['Mischer', 'Regelung', 'Stk', 'DN 20,DN 25,DN 32,DN 40,DN 50'],
];

/**
 * `more` overrides the defaults of `createArticle`: 8009 gets a `puamount` of 4 instead of 1, and
 * an empty `itemidentifier` leaves 8011 and 8012 without a code to scan.
 */
type Row = [id: number, name: string, unit: string, group: string, more?: object];

/** The articles that orders name, and those with a peculiarity. */
const ROWS: readonly Row[] = [
  [8001, 'Luftfilter F7 592x592', 'Stk', 'Lüftung'],
  [8002, 'Keilriemen SPZ 1250', 'Stk', 'Lüftung'],
  [8003, 'Kältemittel R-290', 'kg', 'Kälte', { isweighingmaterial: true, weighttolerance: 5 }],
  [8004, 'Thermostatkopf K', 'Stk', 'Heizung'],
  [8005, 'Heizkreisverteiler 6-fach', 'Stk', 'Heizung'],
  [8006, 'Kupferrohr 22 mm halbhart', 'm', 'Heizung'],
  [8007, 'Umwälzpumpe 25-60', 'Stk', 'Heizung'],
  [
    8008,
    'Entkalker 10 l',
    'Kan',
    'Verbrauch',
    { additionalinfotexthtml: '<b>Ätzend.</b> Handschuhe tragen.' },
  ],
  [8009, 'Glykol 20 l', 'Kan', 'Verbrauch', { puinfo: 'Karton', puamount: 4 }],
  [8010, 'Pfandkanister', 'Stk', 'Pfand', { isdeposit: true }],
  [8011, 'Fremdartikel', 'Stk', 'Diverses', { isexternal: true, itemidentifier: [] }],
  [8012, 'Unbekannter Artikel', 'Stk', 'Diverses', { isplaceholdermaterial: true, itemidentifier: [] }],
  [8013, 'Vorwandelement WC', 'Stk', 'Sanitär'],
];

/**
 * Has to stay the number of the row with `isplaceholdermaterial`.
 */
export const PLACEHOLDER_ARTICLE = 8012;

/**
 * Rows have to stay below this number, or an article of a family would get the same one.
 */
const FIRST_SIZED_ID = 8101;

export interface Article extends SentRecord, Reference {
  readonly name: string;
  readonly unit: string;
}

/** The real ones; beyond those, made-up ones that vary them, the same each time. */
export function createArticles(count = 0): Article[] {
  // Kupferrohr has eight sizes, so '12 mm' stands at 0 and becomes 8101, and 'Verbundrohr 16 mm'
  // stands at 8 and becomes 8109.
  const sized = FAMILIES.flatMap(([name, group, unit, sizes]) =>
    sizes.split(',').map((size) => ({ name: `${name} ${size}`, unit, group })),
  );
  const articles = ROWS.map(([id, name, unit, group, more]) => createArticle(id, name, unit, group, more));
  // `count` is a minimum: even with 0, each size is made once. Beyond that the loop goes on until
  // rows and sized articles together reach it.
  for (let made = 0; made < sized.length || articles.length < count; made += 1) {
    const kind = sized[made % sized.length];
    // Without any sizes the remainder is NaN and no kind is found; the loop would otherwise never
    // reach a higher count.
    if (!kind) break;
    const round = Math.floor(made / sized.length);
    // The first round keeps the plain name; the second starts with 'Kupferrohr 12 mm Serie 2'.
    const name = round ? `${kind.name} Serie ${round + 1}` : kind.name;
    articles.push(createArticle(FIRST_SIZED_ID + made, name, kind.unit, kind.group));
  }
  return articles;
}

function createArticle(id: number, name: string, unit: string, group: string, more?: object): Article {
  // Most members derive from the arguments: 8101, 'Kupferrohr 12 mm' in 'Heizung' gets the
  // `groupid` 'HEI', the `searchkey` 'Kupferrohr' and the `extid` 'M8101'.
  return {
    id,
    label: name,
    name,
    unit,
    puamount: 1,
    groupid: group.slice(0, 3).toUpperCase(),
    categoryname: group,
    subgroupname: group,
    searchkey: name.split(' ')[0],
    extid: `M${id}`,
    costcenter: 100,
    wtrelevant: true,
    sortkey: name,
    articleimages: String(id),
    itemidentifier: [{ label: eanOf(id), syscode: 'NOTHING' }],
    ...more,
  };
}

/** A code with the check digit that scanners verify. */
export function eanOf(articleId: number): string {
  // Twelve digits, as long as the number has at most nine: 8001 becomes 761000008001.
  const digits = `761${String(articleId).padStart(9, '0')}`;
  // Digits weigh 1 and 3 in turn, starting with 1. For 8001 that is 7 + 18 + 1 + 8 + 3 = 37, so
  // the check digit is 3 and the code 7610000080013.
  const sum = [...digits].reduce((total, digit, index) => total + Number(digit) * (index % 2 ? 3 : 1), 0);
  // The outer remainder turns 10 into 0 when the sum is a multiple of ten, which keeps the code at
  // thirteen digits.
  return `${digits}${(10 - (sum % 10)) % 10}`;
}

/** Articles on the vehicles, which pickers show first. */
export const ARTICLES_ON_THE_MOVE = [8008, 8009, 8010];
