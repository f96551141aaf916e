/*
 * Holds the top level of the app's addresses. Features and the tab bar stand behind the
 * authentication guard, login and server settings behind a guard of their own. The router takes
 * the first entry that matches, so "**" has to stay last.
 */
import { Routes } from '@angular/router';
import { AuthenticationGuard } from '../_guards/authentication.guard';
import { SignInHistoryGuard } from '../_guards/sign-in-history.guard';
import { notFoundPage, serverSettingsPage } from './lazy-pages';
import { TABBAR_ROUTES } from './tabbar.routes';

export const APP_ROUTES: Routes = [
  {
    path: 'feature',
    canActivate: [AuthenticationGuard],
    // canActivate does not hold this import back: the router needs the child routes to match the
    // address, and asks the guard only after that.
    loadChildren: () => import('./feature.routes').then((module) => module.FEATURE_ROUTES),
  },
  {
    path: 'login',
    canActivate: [SignInHistoryGuard],
    // Unlike child routes, a page's own code is fetched after the guards have agreed.
    loadComponent: () => import('../_pages/login/login.page').then((module) => module.LoginPage),
  },
  {
    path: 'server-settings',
    canActivate: [SignInHistoryGuard],
    loadComponent: serverSettingsPage,
  },
  {
    path: 'tabbar',
    canActivate: [AuthenticationGuard],
    children: TABBAR_ROUTES,
  },
  { path: '', pathMatch: 'full', redirectTo: 'login' },
  { path: '**', loadComponent: notFoundPage },
];
