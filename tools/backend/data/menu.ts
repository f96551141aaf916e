/*
 * Describes the app's menus as plain data: main, tour, stop and settings menu, plus a list of
 * extra ones. Small builders make the entries: run, open and form produce an action, item wraps it
 * with text and icon, and group and objectMenu nest entries. An entry is visible without condition
 * unless its extras replace the visibility. Everything is built once as the module loads, so
 * constants and lists must stand above the menus that use them, and entries used in several menus
 * are shared objects.
 */
import { FORM } from './forms.ts';

/** Entries carry their text as it stands; the app has keys only for its own ones. */

interface Action {
  /**
   * Decides how target is read: a command name, a page, a form id as text, or a web address.
   */
  readonly type: 'action' | 'navigation' | 'form' | 'browser';
  readonly target: string;
  /**
   * Values are strings only, so ids have to be converted first, as in String(FORM.measurements).
   */
  readonly params?: Readonly<Record<string, string>>;
  /**
   * Set through the third argument of form(); it belongs to the action and not to the menu entry
   * around it.
   */
  readonly requireJobSection?: boolean;
}

/**
 * Without a state list an entry is not tied to a working state, and the rule alone decides.
 */
interface Visibility {
  /** Working states in which the entry shows: 0 none, 10 work, 11 pause, 12 waiting, 13 other work type, 14 travel, 15 job. */
  readonly state?: readonly number[];
  readonly rule?: string;
  readonly ruleParams?: Readonly<Record<string, string>>;
}

/**
 * The state lists work as a switch: 0 appears here and nowhere in ON_DUTY, so 'Arbeit beginnen'
 * and 'Arbeit beenden' do not show together.
 */
const OFF_DUTY: Visibility = { state: [0], rule: 'always' };
/**
 * Leaves out pause, waiting and travel, so none of these can be started from within another; each
 * has to be ended first.
 */
const AT_WORK: Visibility = { state: [10, 13, 15], rule: 'always' };
const ON_DUTY: Visibility = { state: [10, 11, 12, 13, 14, 15], rule: 'always' };
const ON_A_JOB: Visibility = { state: [15], rule: 'always' };
/**
 * item, group and objectMenu read this constant when they are called, so it must be declared above
 * the first list that is built with them.
 */
const ALWAYS: Visibility = { rule: 'always' };

/**
 * more is spread last and shallowly: a visibility given there replaces ALWAYS as a whole and is
 * not merged with it. It is also the place for color, badge and longpressAction.
 */
function item(text: string, icon: string, action: Action, more: object = {}) {
  return { kind: 'menuitem', label: { text, plaintext: true }, icon, visibility: ALWAYS, action, ...more };
}

/**
 * The params key is left out when there are none, instead of being sent as undefined.
 */
function run(target: string, params?: Action['params']): Action {
  return { type: 'action', target, ...(params && { params }) };
}

/**
 * Like run, but the target is a page of the app and not a command.
 */
function open(target: string, params?: Action['params']): Action {
  return { type: 'navigation', target, ...(params && { params }) };
}

/**
 * targetRef names the kind of object the form is filled in for. Passing params in more would
 * replace the whole object and lose targetRef; other keys, such as requireJobSection, are simply
 * added.
 */
function form(id: number, targetRef: string, more: Partial<Action> = {}): Action {
  return { type: 'form', target: String(id), params: { targetRef }, ...more };
}

/**
 * Its text is taken literally and its visibility is fixed. A submenu that needs a translation key
 * or a condition has to be written out as an object, as the forms entry of the main menu is.
 */
function group(text: string, icon: string, type: 'list' | 'homescreen', submenu: readonly object[]) {
  return { kind: 'submenu', type, label: { text, plaintext: true }, icon, visibility: ALWAYS, submenu };
}

/**
 * A menu whose entries apply to one object of the given type. Unlike group it takes extras, used
 * here for level and badge.
 */
function objectMenu(
  text: string,
  icon: string,
  objecttype: string,
  submenu: readonly object[],
  more: object = {},
) {
  return {
    kind: 'objectmenu',
    objecttype,
    type: 'homescreen',
    label: { text, plaintext: true },
    icon,
    visibility: ALWAYS,
    submenu,
    ...more,
  };
}

const SEPARATOR = { kind: 'separatoritem', color: 'medium', visibility: ALWAYS };
/**
 * Has a rule but no state list, so it holds in any working state as long as a tour is active.
 */
const ON_TOUR: Visibility = { rule: 'hasActiveTour' };

/**
 * Start and end entries come in pairs with separate states. Off duty, only 'Arbeit beginnen'
 * shows. During a pause (11) the list shrinks to 'Arbeit beenden' and 'Pause beenden'. On a job
 * (15) 'Auftrag beginnen' gives way to changing or ending the job, while from 10 or 13 a job can
 * be started.
 */
const workingTime = [
  item('Arbeit beginnen', 'play', run('sow'), { visibility: OFF_DUTY, color: 'success' }),
  item('Arbeit beenden', 'stop', run('eow'), { visibility: ON_DUTY, color: 'danger' }),
  item('Pause beginnen', 'cafe', run('sop'), { visibility: AT_WORK }),
  item('Pause beenden', 'cafe', run('eop'), { visibility: { state: [11], rule: 'always' } }),
  item('Warten beginnen', 'hourglass', run('sowait'), { visibility: AT_WORK }),
  item('Warten beenden', 'hourglass', run('eowait'), { visibility: { state: [12], rule: 'always' } }),
  item('Auftrag beginnen', 'hammer', run('sosj'), { visibility: { state: [10, 13], rule: 'always' } }),
  item('Auftrag wechseln', 'swap-horizontal', run('cosj'), { visibility: ON_A_JOB }),
  item('Auftrag beenden', 'checkmark-done', run('eosj'), { visibility: ON_A_JOB }),
  item('Abfahrt', 'car', run('nts'), { visibility: AT_WORK }),
  item('Ankunft', 'location', run('nte'), { visibility: { state: [14], rule: 'always' } }),
  item('Tätigkeit wechseln', 'repeat', run('wtc'), { visibility: AT_WORK }),
  item('Schlechtwetter', 'rainy', run('wtc', { wtid: '5' }), { visibility: AT_WORK }),
];

/**
 * Used twice, below a job and directly in the main menu, so a change here shows in both places.
 */
const TICKET_MENU = [
  item('Details', 'information-circle', open('deficiency-ticket-detail')),
  item('Bearbeiten', 'create', form(FORM.ticketChange, 'kez/ServiceJob')),
  item('Fotos', 'camera', run('photodocu', { targetRef: 'kez/DeficiencyTicket' }), {
    longpressAction: run('photogallery', { targetRef: 'kez/DeficiencyTicket' }),
  }),
  item('Unterlagen', 'folder', open('extdoc')),
];

/**
 * Extras go to two different levels in 'Messwerte': requireJobSection is given to form() and lands
 * in the action, while the long press and the badge are given to item() and land on the entry. The
 * badge repeats the form id and the object type in its params, so it has to change along with the
 * form. The tickets are nested here with level 2, which the same menu in mainMenu does without.
 */
const jobMenu = [
  item('Details', 'information-circle', open('servicejob-detail')),
  item('Navigation', 'navigate', run('start-navigate')),
  item('Fotos', 'camera', run('photodocu', { targetRef: 'kez/ServiceJob' }), {
    longpressAction: run('photogallery', { targetRef: 'kez/ServiceJob' }),
  }),
  item('Unterlagen', 'folder', open('extdoc')),
  item('Pläne', 'map', open('planmarkerdoc')),
  item('Notiz', 'document-text', open('note')),
  item('Servicerapport', 'clipboard', form(FORM.serviceReport, 'kez/ServiceJob')),
  item('Material und Arbeit', 'build', form(FORM.materials, 'kez/ServiceJob')),
  item('Ausmass', 'calculator', form(FORM.measuredWork, 'kez/ServiceJob')),
  item('Messwerte', 'thermometer', form(FORM.measurements, 'kez/ServiceJob', { requireJobSection: true }), {
    longpressAction: run('popovermultiinstancedynform'),
    badge: {
      type: 'dynamic',
      value: 'multiinstanceamount',
      color: 'tertiary',
      params: { formId: String(FORM.measurements), objRef: 'kez/ServiceJob' },
    },
  }),
  item('Mangel erfassen', 'warning', form(FORM.ticket, 'kez/ServiceJob')),
  objectMenu('Mängel', 'alert-circle', 'kez/DeficiencyTicket', TICKET_MENU, { level: 2 }),
  item('Materiallieferungen', 'cube', open('materialdeliveries')),
  item('Arbeitsmappe', 'albums', open('dynformoverview')),
];

/** For who works on another job: what was forgotten there. */
const lateReports = objectMenu('Nachtrag', 'time', 'kez/Servicejob', [
  item('Details', 'information-circle', open('servicejob-detail')),
  group('Rapporte', 'clipboard', 'list', [
    item('Notiz', 'document-text', open('note')),
    item('Servicerapport', 'clipboard', form(FORM.serviceReport, 'kez/ServiceJob')),
    group('Mengen', 'calculator', 'homescreen', [
      item('Material und Arbeit', 'build', form(FORM.materials, 'kez/ServiceJob')),
      item('Ausmass', 'calculator', form(FORM.measuredWork, 'kez/ServiceJob')),
    ]),
  ]),
]);

/**
 * The working time entries are spread in at the top, so they stand directly among the items and
 * not in a submenu. 'Tour übernehmen' shows only without an active tour, the counterpart of
 * tourMenu, which needs one. The forms submenu is written out by hand because its text is a key
 * (plaintext false), which group() cannot express. It ends with lateReports, which brings its own
 * choice of job, while the entry 'Servicerapport' above it opens the same form directly.
 */
const mainMenu = {
  type: 'homescreen',
  icon: 'home',
  label: 'Start',
  labelTranslate: false,
  toolbars: [
    {
      start: { label: { text: 'Heute:', plaintext: true }, content: '#curDate' },
      color: { static: 'primary' },
    },
  ],
  items: [
    ...workingTime,
    SEPARATOR,
    item('Tour übernehmen', 'bus', run('takeovertour', { formid: String(FORM.takeOverTour) }), {
      visibility: { rule: 'hasNoActiveTour' },
    }),
    objectMenu('Aufträge', 'briefcase', 'kez/Servicejob', jobMenu, {
      badge: { type: 'dynamic', value: 'geodatanotpreciseormanual', color: 'warning' },
    }),
    objectMenu('Kunden', 'business', 'kez/Branch', [
      item('Details', 'information-circle', open('branch-detail')),
      item('Fotos aufnehmen', 'camera', run('photodocu', { targetRef: 'kez/Branch' })),
      item('Fotos', 'images', run('photogallery', { targetRef: 'kez/Branch' }), {
        visibility: { rule: 'branchhasphotodocuphotos' },
      }),
    ]),
    objectMenu('Mängel', 'warning', 'kez/DeficiencyTicket', TICKET_MENU),
    {
      kind: 'submenu',
      type: 'list',
      label: { text: 'ITEMS.FORMS', plaintext: false },
      icon: 'document-text',
      visibility: ALWAYS,
      submenu: [
        item('Tagesrapport', 'today', form(FORM.dayReport, 'kez/Employee')),
        item('Geräteprüfung', 'construct', form(FORM.deviceCheck, 'kez/Employee')),
        item('Werkzeuginventar', 'hammer', form(FORM.inventory, 'kez/Employee')),
        item('Stundenzettel', 'time', form(FORM.timeSheet, 'kez/Employee'), { visibility: ON_A_JOB }),
        item('Zeiten und Absenzen', 'people', form(FORM.crewTimes, 'kez/Employee')),
        item('Wochenrapport', 'calendar', form(FORM.week, 'kez/Employee')),
        item('Wochenmaterial', 'cube', form(FORM.weekMaterials, 'kez/Employee')),
        item('Arbeitszeiten', 'hourglass', form(FORM.workingTimes, 'kez/Employee')),
        item('Fahrtenbuch', 'book', form(FORM.driversLog, 'kez/Employee')),
        item('Servicerapport', 'clipboard', form(FORM.serviceReport, 'kez/ServiceJob')),
        item('Fahrzeugkontrolle', 'car-sport', form(FORM.vehicleCheck, 'kez/Tour')),
        lateReports,
      ],
    },
    item('Tagesprotokoll', 'list', open('day-protocol'), {
      badge: { type: 'dynamic', value: 'cachedRemoteActions', color: 'danger' },
    }),
    item('Tagesvorschau', 'calendar', open('day-preview')),
    item('Karte', 'map', open('map'), { badge: { type: 'static', value: 'neu', color: 'tertiary' } }),
    group('Wegweiser', 'navigate', 'list', [
      item('Zu einem Ziel', 'locate', open('navigate-to')),
      item('Zur Firma', 'business', run('navigate-do')),
      item('Nach Hause', 'home', run('navigate-wo')),
    ]),
    item('Mein Team', 'people', open('employees')),
    item('Website', 'globe', { type: 'browser', target: 'https://example.com/' }),
  ],
};

/**
 * The menu as a whole needs an active tour, and most entries repeat that condition for themselves.
 * Three entries do not: 'Lagerbestand', 'Kilometerstand' and 'Fahrer oder Mitfahrer' keep the
 * default visibility, so moved to another menu they would show without a tour. Steering and
 * resting breaks use rules instead of working states, with one rule for starting and another for
 * ending.
 */
const tourMenu = {
  type: 'homescreen',
  icon: 'bus',
  label: 'Tour',
  labelTranslate: false,
  visibility: ON_TOUR,
  toolbars: [
    {
      start: { label: { text: 'Offene Stopps:', plaintext: true }, content: '#openstops' },
      end: { label: { text: 'kg:', plaintext: true }, content: '#currentweight' },
      color: { static: 'success' },
    },
  ],
  items: [
    item('Tour starten', 'play', run('sot'), { visibility: ON_TOUR }),
    item('Fahrzeugkontrolle', 'car-sport', form(FORM.vehicleCheck, 'kez/Tour'), { visibility: ON_TOUR }),
    item('Behälter laden', 'download', form(FORM.loadCargo, 'kez/Tour'), { visibility: ON_TOUR }),
    item('Kunden benachrichtigen', 'mail', form(FORM.advice, 'kez/Tour'), { visibility: ON_TOUR }),
    item('Behälter abladen', 'push', form(FORM.unloadCargo, 'kez/Tour'), { visibility: ON_TOUR }),
    item('Behälterbestand', 'layers', form(FORM.cargoBalance, 'kez/Tour'), { visibility: ON_TOUR }),
    item('Ladung prüfen', 'checkbox', form(FORM.stockCheck, 'kez/Tour'), {
      visibility: { rule: 'isNormalTour' },
    }),
    item('Restladung prüfen', 'file-tray-full', form(FORM.stockUnload, 'kez/Tour'), {
      visibility: { rule: 'isNormalTour' },
    }),
    item('Lagerbestand', 'cube', open('stock'), { showinalternativemenu: true }),
    item('Einnahmen', 'cash', form(FORM.collected, 'kez/Tour'), { visibility: ON_TOUR }),
    item('Kilometerstand', 'speedometer', run('mileage')),
    item('Fahrer oder Mitfahrer', 'people', run('dpidentification')),
    item('Mitfahrt beenden', 'exit', run('passengertripend'), { visibility: { rule: 'isPassenger' } }),
    item('Lenkpause beginnen', 'bed', run('sosp'), { visibility: { rule: 'canDoSteeringBreak' } }),
    item('Lenkpause beenden', 'bed', run('eosp'), { visibility: { rule: 'isOnSteeringBreak' } }),
    item('Ruhepause beginnen', 'moon', run('sorp'), { visibility: { rule: 'canDoRestingBreak' } }),
    item('Ruhepause beenden', 'moon', run('eorp'), { visibility: { rule: 'isOnRestingBreak' } }),
    item('Tour wechseln', 'swap-horizontal', run('changetour'), { visibility: ON_TOUR }),
    item('Tour beenden', 'flag', run('finishtour'), { visibility: ON_TOUR, color: 'danger' }),
  ],
};

/**
 * deliveryfinishedid is taken from the same constant as the last entry, so the form that finishes
 * a delivery and the id announced for it cannot drift apart. hideFinishTourInList is the text
 * 'false', not a boolean; a plain truth test on it would succeed.
 */
const stopMenu = {
  type: 'list',
  icon: 'list',
  label: 'Stopps',
  labelTranslate: false,
  items: [
    item('Lieferschein', 'document-text', form(FORM.deliveryNote, 'kez/TourStop')),
    item('Behälterbestand', 'layers', form(FORM.cargoBalance, 'kez/Tour')),
    item('Behälter je Auftrag', 'albums', form(FORM.cargoPerJob, 'kez/TourStop')),
    item('Verkauf ab Fahrzeug', 'cart', form(FORM.drivingSale, 'kez/TourStop')),
    item('Zusätzlich verkauft', 'bag-add', form(FORM.additionalSale, 'kez/TourStop')),
    item('Ware zurück', 'arrow-undo', form(FORM.returns, 'kez/TourStop')),
    item('Leergut zurück', 'refresh', form(FORM.deposits, 'kez/TourStop')),
    item('Barquittung', 'receipt', form(FORM.cashReceipt, 'kez/TourStop')),
    item('Bestellung', 'pricetags', open('orderitems'), { visibility: { rule: 'hasDeliveryItems' } }),
    item('Auf andere Tour', 'swap-horizontal', form(FORM.moveToTour, 'kez/TourStop')),
    item('Fotos', 'camera', run('photodocu', { targetRef: 'kez/TourStop' })),
    item('Navigation', 'navigate', run('start-navigate')),
    item('Lieferung abschliessen', 'flag', form(FORM.deliveryFinish, 'kez/TourStop')),
  ],
  params: { deliveryfinishedid: String(FORM.deliveryFinish), hideFinishTourInList: 'false' },
};

/**
 * A tap on 'Protokoll senden' sends the log and a long press clears it, so one entry holds two
 * commands with opposite effects on the data.
 */
const settingsMenu = {
  type: 'list',
  icon: 'settings',
  label: 'Einstellungen',
  labelTranslate: false,
  items: [
    item('Server', 'server', open('server-settings')),
    item('Protokoll senden', 'cloud-upload', run('send_log2'), { longpressAction: run('clear_log') }),
  ],
};

/**
 * A list, so further menus can be added without a new key in menuDefinition. Each brings its own
 * icon, label and visibility.
 */
const extraMenues = [
  {
    type: 'list',
    icon: 'information-circle',
    label: 'Hilfe',
    labelTranslate: false,
    visibility: ALWAYS,
    items: [
      item('Unterlagen', 'folder', open('extdoc')),
      group('Lager', 'cube', 'homescreen', [
        item('Lagerbestand', 'cube', open('stock')),
        item('Bestellungen', 'pricetags', open('orderitems')),
      ]),
      item('Anleitung', 'book', { type: 'browser', target: 'https://example.com/hilfe' }),
    ],
  },
];

/**
 * The key names are what a consumer reads the menus by, so renaming one of the constants also
 * changes the exported shape.
 */
export const menuDefinition = { mainMenu, tourMenu, stopMenu, settingsMenu, extraMenues };
