import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { AppInfoComponent } from '../../_components/app-info/app-info.component';
import type { MenuEntry } from '../../_model/menu-entry';
import { HomescreenComponent } from './types/homescreen/homescreen.component';
import { ListComponent } from './types/list/list.component';

/** The entries of a menu in the form that the server chose for it. A form that the app does not know shows none. */
@Component({
  selector: 'app-menu-entries',
  template: `
    @if (type() === 'homescreen') {
      <app-homescreen [menuItems]="menuItems()" />
      @if (withAppInfo()) {
        <app-app-info-component />
      }
    } @else if (type() === 'list') {
      <app-list [menuItems]="menuItems()">
        @if (withAppInfo()) {
          <app-app-info-component />
        }
      </app-list>
    }
  `,
  imports: [AppInfoComponent, HomescreenComponent, ListComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MenuEntriesComponent {
  readonly type = input<string>();
  readonly menuItems = input<readonly MenuEntry[]>([]);
  /** Below the entries. */
  readonly withAppInfo = input(false);
}
