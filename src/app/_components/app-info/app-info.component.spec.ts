/*
 * Checks that the component shows a token id that arrives only after its first view has settled.
 */
import { TestBed } from '@angular/core/testing';
import { SignInDevice } from '../../../testing/sign-in-device';
import { AppService } from '../../_services/app/app.service';
import { AppInfoComponent } from './app-info.component';

describe('AppInfoComponent', () => {
  it('shows the id that the device gets while a menu is already open', async () => {
    const device = new SignInDevice().start();
    const fixture = TestBed.createComponent(AppInfoComponent);
    await fixture.whenStable();
    // Set after `whenStable`, so a component that reads the id just once at creation would fail.
    await device.get(AppService).updateTokenId('1234-abcd');
    const element = fixture.nativeElement as HTMLElement;
    await vi.waitFor(() => expect(element.textContent).toContain('1234-abcd'));
  });
});
