import type { MenuEntry } from '../../_model/menu-entry';

/** What every settings menu ends with, whatever the server defines. */
export const BUILT_IN_ENTRIES: readonly MenuEntry[] = [
  {
    kind: 'menuitem',
    label: { text: 'ITEMS.RESET' },
    icon: 'construct',
    visibility: { rule: 'always' },
    action: { type: 'action', target: 'reset' },
    longpressAction: {
      type: 'action',
      target: 'hardreset',
      params: { color: 'danger', icon: 'trash-bin', label: 'ITEMS.HARDRESET' },
    },
  },
  {
    kind: 'menuitem',
    label: { text: 'ITEMS.SYNC' },
    icon: 'sync',
    visibility: { rule: 'always' },
    action: { type: 'action', target: 'sync', params: { silent: 'false' } },
  },
  {
    kind: 'menuitem',
    label: { text: 'ITEMS.PERIPHERALS' },
    icon: 'bluetooth',
    visibility: { rule: 'hasPeripherals' },
    action: { type: 'navigation', target: 'peripherals' },
  },
  {
    kind: 'menuitem',
    label: { text: 'ITEMS.NOXINFO' },
    icon: 'information-circle',
    visibility: { rule: 'always' },
    action: { type: 'navigation', target: 'nox-info' },
  },
  {
    kind: 'menuitem',
    label: { text: 'ITEMS.LOGOUT' },
    icon: 'log-out',
    visibility: { rule: 'always' },
    action: { type: 'action', target: 'logout' },
  },
];
