import { Routes } from '@angular/router';
import { TabBarPage } from '../_pages/tab-bar/tab-bar.page';

const menuPage = () => import('../_pages/menu/menu.page').then((module) => module.MenuPage);

/** The menu page finds its menu by the last part of the address. */
export const TABBAR_ROUTES: Routes = [
  {
    path: '',
    component: TabBarPage,
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'mainMenu' },
      { path: 'mainMenu', loadComponent: menuPage },
      { path: 'settingsMenu', loadComponent: menuPage },
      { path: 'tourMenu', loadComponent: menuPage },
      {
        path: 'stopMenu',
        loadComponent: () =>
          import('../_pages/stop-menu/stop-menu.page').then((module) => module.StopMenuPage),
      },
      { path: 'extraMenu1', loadComponent: menuPage },
      { path: 'extraMenu2', loadComponent: menuPage },
      { path: 'extraMenu3', loadComponent: menuPage },
      {
        path: '',
        loadChildren: () => import('./feature.routes').then((module) => module.FEATURE_ROUTES),
      },
    ],
  },
];
