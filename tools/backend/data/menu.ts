import { FORM } from './forms.ts';

/** Entries carry their text as it stands; the app has keys only for its own ones. */

interface Action {
  readonly type: 'action' | 'navigation' | 'form' | 'browser';
  readonly target: string;
  readonly params?: Readonly<Record<string, string>>;
  readonly requireJobSection?: boolean;
}

interface Visibility {
  /** Working states in which the entry shows: 0 none, 10 work, 11 pause, 12 waiting, 13 other work type, 14 travel, 15 job. */
  readonly state?: readonly number[];
  readonly rule?: string;
  readonly ruleParams?: Readonly<Record<string, string>>;
}

const OFF_DUTY: Visibility = { state: [0], rule: 'always' };
const AT_WORK: Visibility = { state: [10, 13, 15], rule: 'always' };
const ON_DUTY: Visibility = { state: [10, 11, 12, 13, 14, 15], rule: 'always' };
const ON_A_JOB: Visibility = { state: [15], rule: 'always' };
const ALWAYS: Visibility = { rule: 'always' };

function item(text: string, icon: string, action: Action, more: object = {}) {
  return { kind: 'menuitem', label: { text, plaintext: true }, icon, visibility: ALWAYS, action, ...more };
}

function run(target: string, params?: Action['params']): Action {
  return { type: 'action', target, ...(params && { params }) };
}

function open(target: string, params?: Action['params']): Action {
  return { type: 'navigation', target, ...(params && { params }) };
}

function group(text: string, icon: string, type: 'list' | 'homescreen', submenu: readonly object[]) {
  return { kind: 'submenu', type, label: { text, plaintext: true }, icon, visibility: ALWAYS, submenu };
}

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

const TICKET_MENU = [item('Details', 'information-circle', open('deficiency-ticket-detail'))];

const SEPARATOR = { kind: 'separatoritem', color: 'medium', visibility: ALWAYS };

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
    item('Arbeit beginnen', 'play', run('sow'), { visibility: OFF_DUTY }),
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
    SEPARATOR,
    item('Tour übernehmen', 'bus', run('takeovertour', { formid: String(FORM.vehicleCheck) }), {
      visibility: { rule: 'hasNoActiveTour' },
    }),
    objectMenu(
      'Aufträge',
      'briefcase',
      'kez/Servicejob',
      [
        item('Details', 'information-circle', open('servicejob-detail')),
        objectMenu('Mängel des Auftrags', 'warning', 'kez/DeficiencyTicket', TICKET_MENU, { level: 2 }),
        item('Navigation', 'navigate', run('start-navigate')),
        item('Fotos', 'camera', run('photodocu', { targetRef: 'kez/ServiceJob' }), {
          longpressAction: run('photogallery', { targetRef: 'kez/ServiceJob' }),
        }),
      ],
      { badge: { type: 'dynamic', value: 'geodatanotpreciseormanual', color: 'warning' } },
    ),
    objectMenu('Kunden', 'business', 'kez/Branch', [
      item('Details', 'information-circle', open('branch-detail')),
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
        item('Servicerapport', 'clipboard', {
          type: 'form',
          target: String(FORM.serviceReport),
          params: { targetRef: 'kez/ServiceJob' },
        }),
        item('Fahrzeugkontrolle', 'car-sport', {
          type: 'form',
          target: String(FORM.vehicleCheck),
          params: { targetRef: 'kez/Tour' },
        }),
      ],
    },
    item('Tagesprotokoll', 'list', open('day-protocol'), {
      badge: { type: 'dynamic', value: 'cachedRemoteActions', color: 'danger' },
    }),
    item('Tagesvorschau', 'calendar', open('day-preview')),
    item('Karte', 'map', open('map'), { badge: { type: 'static', value: 'neu', color: 'tertiary' } }),
    item('Website', 'globe', { type: 'browser', target: 'https://example.com/' }),
  ],
};

const tourMenu = {
  type: 'homescreen',
  icon: 'bus',
  label: 'Tour',
  labelTranslate: false,
  visibility: { rule: 'hasActiveTour' },
  toolbars: [
    {
      start: { label: { text: 'Offene Stopps:', plaintext: true }, content: '#openstops' },
      end: { content: '#curDate' },
      color: { static: 'success' },
    },
  ],
  items: [
    item('Tour starten', 'play', run('sot')),
    item('Kilometerstand', 'speedometer', run('mileage')),
    item('Lagerbestand', 'cube', open('stock')),
    item('Lenkpause beginnen', 'bed', run('sosp'), { visibility: { rule: 'canDoSteeringBreak' } }),
    item('Lenkpause beenden', 'bed', run('eosp'), { visibility: { rule: 'isOnSteeringBreak' } }),
    item('Tour wechseln', 'swap-horizontal', run('changetour')),
    item('Tour beenden', 'flag', run('finishtour'), { color: 'danger' }),
  ],
};

const stopMenu = {
  type: 'list',
  icon: 'list',
  label: 'Stopps',
  labelTranslate: false,
  items: [
    item('Fotos', 'camera', run('photodocu', { targetRef: 'kez/TourStop' })),
    item('Navigation', 'navigate', run('start-navigate')),
  ],
  params: { hideFinishTourInList: 'false' },
};

const settingsMenu = {
  type: 'list',
  icon: 'settings',
  label: 'Einstellungen',
  labelTranslate: false,
  items: [
    item('Server', 'server', open('server-settings')),
    item('Fahrer oder Mitfahrer', 'people', run('dpidentification')),
    item('Protokoll senden', 'cloud-upload', run('send_log2'), { longpressAction: run('clear_log') }),
  ],
};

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

export const menuDefinition = { mainMenu, tourMenu, stopMenu, settingsMenu, extraMenues };
