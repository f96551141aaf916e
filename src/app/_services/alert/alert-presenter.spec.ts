/*
 * Checks that AlertPresenter wraps the buttons before the toolkit gets them, by calling the
 * handler that reached create.
 */
import { AlertController } from '@ionic/angular/alert-controller';
import { AlertPresenter } from './alert-presenter';

it('closes an alert at the tap, though the work of its button goes on', async () => {
  // The fake has only the one method that present calls on an alert.
  const alert = { present: async () => {} } as HTMLIonAlertElement;
  const create = vi.spyOn(AlertController.prototype, 'create').mockResolvedValue(alert);
  await new AlertPresenter().present({ buttons: [{ text: 'Go', handler: () => new Promise(() => {}) }] });
  const [button] = create.mock.lastCall?.[0]?.buttons ?? [];
  expect(typeof button === 'object' && button.handler?.({})).toBe(true);
});
