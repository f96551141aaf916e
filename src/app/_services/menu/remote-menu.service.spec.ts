import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DataDevice } from '../../../testing/data-device';
import type { MenuEntry } from '../../_model/menu-entry';
import { APILevel } from '../communication/api-level';
import { MenuModule } from './menu.module';
import { RemoteMenuService } from './remote-menu.service';

const exportLog = (params?: Record<string, unknown>): MenuEntry => ({
  kind: 'menuitem',
  action: { type: 'action', target: 'send_log2', ...(params && { params }) },
});
const BUILT_IN = ['reset', 'sync', 'peripherals', 'nox-info', 'logout'];

describe('RemoteMenuService', () => {
  let backend: Backend;
  let device: DataDevice;

  beforeAll(async () => {
    backend = await startBackend();
  });

  beforeEach(() => {
    backend.reset();
    device = new DataDevice(backend, [MenuModule]);
    device.restart();
  });

  afterAll(() => backend.close());

  async function download(menu: object): Promise<RemoteMenuService> {
    backend.switches.set('menudefinition', { body: menu });
    const service = await device.get(RemoteMenuService);
    await service.sync(APILevel.UNKNOWN);
    return service;
  }

  const targets = ({ currentMenu$ }: RemoteMenuService) =>
    currentMenu$.value?.settingsMenu?.items?.map(({ action }) => action?.target);

  it('ends the settings with the built-in entries, once at every start', async () => {
    const service = await download({ settingsMenu: { items: [exportLog()] } });
    expect(targets(service)).toEqual(['send_log2', ...BUILT_IN]);
    await service.initialize();
    expect(targets(service)).toEqual(['send_log2', ...BUILT_IN]);
    device.restart();
    expect(targets(await device.get(RemoteMenuService))).toEqual(['send_log2', ...BUILT_IN]);
  });

  it.each([
    ['are missing', undefined],
    ['are null', null],
    ['are empty', {}],
    ['have no entries', { type: 'list' }],
    ['have no type', { items: [] }],
    ['have a type that the app does not know', { type: 'tiles', items: [] }],
    ['are a single page, which has no place for them', { type: 'singlepage', items: [] }],
  ])('lists the built-in entries when the settings %s', async (_, settingsMenu) => {
    const service = await download({ mainMenu: { items: [] }, settingsMenu });
    expect(targets(service)).toEqual(BUILT_IN);
    expect(service.currentMenu$.value?.settingsMenu?.type).toBe('list');
  });

  it('lists the built-in entries when the stored menu cannot be read', async () => {
    await device.preferences.set('menu', '{"mainMenu": {"ite');
    device.restart();
    const service = await device.get(RemoteMenuService);
    expect(targets(service)).toEqual(BUILT_IN);
    expect(service.currentMenu$.value?.settingsMenu?.type).toBe('list');
  });

  it('asks before it exports the log from the settings, unless the server decided about that', async () => {
    const submenu = [exportLog()];
    const service = await download({
      settingsMenu: { items: [exportLog(), exportLog({ silent: 'true' }), { kind: 'submenu', submenu }] },
    });
    const [asks, silent, nested] = service.currentMenu$.value?.settingsMenu?.items ?? [];
    expect(asks?.action?.params).toEqual({ silent: 'false' });
    expect(silent?.action?.params).toEqual({ silent: 'true' });
    expect(nested?.submenu).toEqual(submenu);
  });

  it('finds the first menu of deficiency tickets', async () => {
    const objectMenu = (objecttype: string, icon: string) => ({ kind: 'objectmenu', objecttype, icon });
    const service = await download({
      mainMenu: {
        items: [
          objectMenu('kez/Car', 'a'),
          objectMenu('kez/DeficiencyTicket', 'b'),
          objectMenu('kez/DeficiencyTicket', 'c'),
        ],
      },
    });
    expect(service.findDeficiencyObjectMenu()?.icon).toBe('b');
    await service.clear();
    expect(service.findDeficiencyObjectMenu()).toBeUndefined();
  });
});
