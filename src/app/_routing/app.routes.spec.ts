/*
 * Checks which page an address ends on and where a guard steps in, with the real route tree but
 * blank pages. withoutPages copies the tree and gives each page route its full path as a name;
 * open navigates and reads that name from the deepest active route. The tests steer the guards
 * through authenticationState and isAuthenticated, which they share and which beforeEach therefore
 * sets back.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Route, Router, Routes } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { BehaviorSubject } from 'rxjs';
import { ShownAlerts } from '../../testing/shown-alerts';
import { SilentLogger } from '../../testing/silent-logger';
import { provideTestTexts } from '../../testing/texts';
import { PHONE_SCREENS_IN_BROWSER } from '../_guards/pwa-protection.guard';
import { AlertPresenter } from '../_services/alert/alert-presenter';
import { AuthenticationService } from '../_services/authentication/authentication.service';
import { LoggingService } from '../_services/logging/logging.service';
import { APP_ROUTES } from './app.routes';
import { FEATURE_ROUTES } from './feature.routes';

/**
 * It has no outlet, so child pages are not drawn inside it. The router's state holds the child
 * routes all the same, and that is all the tests read.
 */
@Component({ template: '' })
class Page {}

/** The same tree with empty pages, so that only the addresses and guards count. */
function withoutPages(routes: Routes, name = ''): Routes {
  // The four properties that lead to pages are taken out and put back only where the route had
  // them. A redirect thus stays without a component, which the router would refuse beside
  // redirectTo. Guards, pathMatch and redirectTo pass through unchanged in the rest.
  return routes.map(({ loadComponent, component, children, loadChildren, ...route }) => ({
    ...route,
    ...((loadComponent || component) && { component: Page, data: { name: `${name}${route.path}` } }),
    ...(children && { children: withoutPages(children, below(name, route)) }),
    ...(loadChildren && {
      // Calls the real loader once the router needs the branch, then strips what it gives: "map"
      // below "feature" is named "feature/map".
      loadChildren: async () => withoutPages((await loadChildren()) as Routes, below(name, route)),
    }),
  }));
}

/**
 * A route with an empty path adds nothing, so mainMenu inside the pathless tab bar page is named
 * "tabbar/mainMenu" and not "tabbar//mainMenu".
 */
function below(name: string, { path }: Route): string {
  return path ? `${name}${path}/` : name;
}

describe('the routes', () => {
  const authenticationState = new BehaviorSubject(true);
  let alerts: ShownAlerts;
  // The provider below calls this variable through a closure, so a test can still swap it after
  // the module is configured.
  let isAuthenticated: () => Promise<boolean>;

  beforeEach(() => {
    alerts = new ShownAlerts();
    isAuthenticated = async () => authenticationState.value;
    authenticationState.next(true);
    TestBed.configureTestingModule({
      providers: [
        provideTestTexts(),
        provideRouter(withoutPages(APP_ROUTES)),
        { provide: LoggingService, useClass: SilentLogger },
        { provide: AlertPresenter, useValue: alerts },
        { provide: PHONE_SCREENS_IN_BROWSER, useValue: false },
        {
          provide: AuthenticationService,
          useValue: { authenticationState, isAuthenticated: () => isAuthenticated() },
        },
        {
          provide: NavController,
          // Root navigation goes to the router of the test, so that a guard which uses it moves
          // the same state that open reads.
          useFactory: () => ({ navigateRoot: (url: string) => TestBed.inject(Router).navigateByUrl(url) }),
        },
      ],
    });
  });

  // Starts on the server settings, which the authentication guard does not cover. A navigation
  // that is refused without a redirect leaves that page as the answer.
  async function open(url: string): Promise<string> {
    const harness = await RouterTestingHarness.create('/server-settings');
    // A failed navigation does not fail the test by itself: what counts is the route the router
    // stands on afterwards.
    await harness.navigateByUrl(url).catch(() => undefined);
    // A redirect can start a second navigation after the first has ended, so the state is read
    // only when none is running.
    await vi.waitFor(() => expect(TestBed.inject(Router).getCurrentNavigation()).toBeNull());
    let { snapshot } = TestBed.inject(Router).routerState.root;
    while (snapshot.firstChild) snapshot = snapshot.firstChild;
    return String(snapshot.data['name']);
  }

  // "/" and "/tabbar" are redirected to login and mainMenu. "/tabbar/day-protocol" shows that the
  // features open inside the tab bar too. An unknown part below "feature" or "tabbar" matches no
  // child, so the router backs out to the "**" route of the top level.
  it.each([
    ['/', 'login'],
    ['/feature/day-protocol', 'feature/day-protocol'],
    ['/tabbar', 'tabbar/mainMenu'],
    ['/tabbar/extraMenu3', 'tabbar/extraMenu3'],
    ['/tabbar/day-protocol', 'tabbar/day-protocol'],
    ['/feature/note/kezid/7', 'feature/note/kezid/:pinId'],
    ['/feature/nosuch', '**'],
    ['/tabbar/nosuch', '**'],
    ['/nosuch', '**'],
  ])('%s opens %s', async (url, page) => {
    expect(await open(url)).toBe(page);
  });

  it('let nobody who is signed out into menus and features', async () => {
    authenticationState.next(false);
    expect(await open('/tabbar/mainMenu')).toBe('login');
  });

  // Here the question itself fails while authenticationState still holds true, so a rejection must
  // not be taken for a signed-out user.
  it('keep a signed-in user in the app when the sign-in could not be set up', async () => {
    isAuthenticated = () => Promise.reject(new Error('no issuer'));
    expect(await open('/tabbar/mainMenu')).toBe('tabbar/mainMenu');
  });

  it('refuse what needs a phone, with an explanation', async () => {
    expect(await open('/feature/map')).toBe('server-settings');
    await vi.waitFor(() => expect(alerts.last.header).toBe('Nicht unterstützt'));
  });

  // Of two equal paths the router would take the first and never reach the second. The Set drops
  // repeats, so the lists differ as soon as one path occurs twice.
  it('know every navigation target of the menus once', () => {
    const paths = FEATURE_ROUTES.map(({ path }) => path);
    expect(paths).toEqual([...new Set(paths)]);
  });
});
