/** The short lists from which users choose. */

export const DRIVING = 10;

/**
 * DRIVING has to be declared above this list, because a const cannot be read before its line has
 * run. The ids are referred to from elsewhere: the menu entry for bad weather passes '5', the id
 * of 'Schlechtwetter' here.
 */
export const workTypes = [
  workType(1, 'Arbeit', 'ARB', { syscode: 'COMMON' }),
  workType(2, 'Arbeit beim Kunden', 'KUN', { syscode: 'CLIENT' }),
  workType(3, 'Wartung', 'WAR', {}),
  workType(4, 'Auslieferung', 'LIE', {}),
  workType(5, 'Schlechtwetter', 'SWE', { syscode: 'ADVERSEWEATHER', productive: false }),
  workType(6, 'Weiterbildung', 'WBI', { productive: false }),
  workType(7, 'Ferien', 'FER', { productive: false, absenttime: true }),
  workType(8, 'Krankheit', 'KRA', { productive: false, absenttime: true }),
  workType(9, 'Büroarbeit', 'BUE', { iskezappenabled: false }),
  workType(DRIVING, 'Fahrt', 'FAH', { syscode: 'TRAVEL', iskezappenabled: false }),
];

/**
 * A trait left out keeps the default of workType. One passed explicitly as undefined would
 * overwrite it.
 */
interface WorkTypeTraits {
  syscode?: string;
  productive?: boolean;
  absenttime?: boolean;
  iskezappenabled?: boolean;
}

/**
 * Defaults describe productive, selectable work, and traits are spread over them. 'Ferien'
 * therefore ends with productive false and absenttime true but keeps iskezappenabled true.
 */
function workType(id: number, label: string, shortname: string, traits: WorkTypeTraits) {
  return {
    id,
    label,
    shortname,
    syscode: '',
    productive: true,
    absenttime: false,
    iskezappenabled: true,
    isteamplanningenabled: true,
    ...traits,
  };
}

/**
 * Label and name hold the same text and have to be changed together.
 */
export const activityTypes = [
  { id: 1, label: 'Montage', name: 'Montage', comment: 'Neue Anlagen' },
  { id: 2, label: 'Wartung', name: 'Wartung', comment: 'Nach Serviceplan' },
  { id: 3, label: 'Störung', name: 'Störung', comment: 'Auch Pikett' },
  { id: 4, label: 'Inbetriebnahme', name: 'Inbetriebnahme', comment: '' },
];

export const processSteps = [
  { id: 1, label: 'Vorbereitung', name: 'Vorbereitung', shortname: 'VOR' },
  { id: 2, label: 'Ausführung', name: 'Ausführung', shortname: 'AUS' },
  { id: 3, label: 'Abnahme', name: 'Abnahme', shortname: 'ABN' },
];

/**
 * The third archive stands apart: its photo size limit is twice that of the others, 2560 against
 * 1280, and it alone sets onlytransmitviawlan.
 */
export const archives = [
  {
    id: 1,
    label: 'Baustellenfotos',
    maxphotosize: 1280,
    restricttoobjref: 'kez/ServiceJob',
    onlytransmitviawlan: false,
  },
  {
    id: 2,
    label: 'Lieferbelege',
    maxphotosize: 1280,
    restricttoobjref: 'kez/Branch',
    onlytransmitviawlan: false,
  },
  {
    id: 3,
    label: 'Anlagendokumentation',
    maxphotosize: 2560,
    restricttoobjref: '',
    onlytransmitviawlan: true,
  },
];

/**
 * Codes are strings in the first eight rows and numbers in the last two, so a strict comparison
 * has to allow for both. Code and id also part there: id 9 has code 11. Look a reason up by the
 * field that is really meant.
 */
export const reasons = [
  reason(1, '1', 'Beschädigt', 'Ware oder Verpackung ist beschädigt'),
  reason(2, '2', 'Falscher Artikel', 'Geliefert wurde ein anderer Artikel'),
  reason(3, '3', 'Zu viel geliefert', 'Mehr als bestellt'),
  reason(4, '4', 'Abgelaufen', 'Haltbarkeit überschritten'),
  reason(5, '5', 'Zu spät', 'Später gekommen als abgemacht', 'dissatisfied'),
  reason(6, '6', 'Unsauber', 'Arbeitsplatz nicht aufgeräumt', 'dissatisfied'),
  reason(7, '7', 'Nicht geladen', 'Lag noch im Lager', 'orderitemmanipulation'),
  reason(8, '8', 'Zurück ans Lager', 'Nicht verkauft oder nicht angenommen', 'orderitemmanipulation'),
  reason(9, 11, 'Verbaut', 'Bleibt beim Kunden', 'material'),
  reason(10, 12, 'Defekt geliefert', 'Geht zurück an den Lieferanten', 'material'),
];

/**
 * Without a type the reason counts as a reclamation, as the first four rows do.
 */
function reason(id: number, code: string | number, name: string, description: string, type = 'reclamation') {
  return { id, label: name, code, name, description, type };
}
