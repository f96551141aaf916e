/*
 * Puts the menus and the feature screens inside the tab bar page, which is the parent of them all.
 * The menu pages are imported directly and so come with this table, while the features are fetched
 * when an address first needs them.
 */
import { Routes } from '@angular/router';
import { MenuPage } from '../_pages/menu/menu.page';
import { StopMenuPage } from '../_pages/stop-menu/stop-menu.page';
import { TabBarPage } from '../_pages/tab-bar/tab-bar.page';

/** The menu page finds its menu by the last part of the address. */
export const TABBAR_ROUTES: Routes = [
  {
    path: '',
    component: TabBarPage,
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'mainMenu' },
      { path: 'mainMenu', component: MenuPage },
      { path: 'settingsMenu', component: MenuPage },
      { path: 'tourMenu', component: MenuPage },
      { path: 'stopMenu', component: StopMenuPage },
      { path: 'extraMenu1', component: MenuPage },
      { path: 'extraMenu2', component: MenuPage },
      { path: 'extraMenu3', component: MenuPage },
      {
        path: '',
        // An empty path uses up nothing of the address, so "/tabbar/stock" is looked up among the
        // features as "stock". It stands last so that the fixed menus are matched first, without
        // loading the feature table.
        loadChildren: () => import('./feature.routes').then((module) => module.FEATURE_ROUTES),
      },
    ],
  },
];
