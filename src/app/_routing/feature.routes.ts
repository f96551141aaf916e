/*
 * Maps the paths of the app's screens to pages whose code is fetched only when they are opened.
 * Pages that several paths share are loaded through one constant each, so those paths show the
 * same class and differ only in address and parameters. Some entries carry a guard:
 * PWAProtectionGuard stands before screens that need a phone, wizardGuard before remote-action.
 * All paths are relative, which lets the table hang below more than one parent, and its guards
 * apply under each of them.
 */
import { Routes } from '@angular/router';
import { PWAProtectionGuard } from '../_guards/pwa-protection.guard';
import { wizardGuard } from '../_guards/wizard.guard';
import { serverSettingsPage } from './lazy-pages';

/**
 * Two addresses lead here with different parameters: documentviewer brings an id, tempfileviewer a
 * file name and a display name. A slash inside a file name has to be encoded by whoever builds the
 * address, or the path gets one part too many and no longer matches.
 */
const documentViewerPage = () =>
  import('../_pages/document-viewer/document-viewer.page').then((module) => module.DocumentViewerPage);
/**
 * Reached as plain note, with a pinId after "kezid", or with a pinLid after "localid". The fixed
 * middle part keeps the two kinds of id apart, which a bare "note/:id" could not.
 */
const notePage = () => import('../_pages/note/note.page').then((module) => module.NotePage);
/**
 * Behind objectmenu, objectmenulvl2 and objectmenumodal. By default the router reuses a page only
 * for the same route entry, so stepping from objectmenu to objectmenulvl2 builds a second page
 * instead of changing the first.
 */
const objectMenuPage = () =>
  import('../_pages/object-menu/object-menu.page').then((module) => module.ObjectMenuPage);
/**
 * Six entries end here, three kinds of object with and without an id. The entries carry no data
 * that tells the kind, so it has to come from the path or from the navigation, such as the OBJREF
 * query parameter that goes with servicejob-detail.
 */
const objectDetailPage = () =>
  import('../_pages/object-detail/object-detail.page').then((module) => module.ObjectDetailPage);
/**
 * Behind objectselect, objectselectlvl2 and objectselectmodal. The table treats the three alike:
 * the one named modal is routed as an ordinary page too.
 */
const objectSelectPage = () =>
  import('../_pages/object-select/object-select.page').then((module) => module.ObjectSelectPage);
/**
 * Needs two entries, as a parameter does not match a missing part. For "tagselect/5" the router
 * first tries plain tagselect, finds "5" left over, and moves on to "tagselect/:id".
 */
const tagSelectPage = () =>
  import('../_pages/tag-select/tag-select.page').then((module) => module.TagSelectPage);

/**
 * Every screen that is opened by its path: above the tab bar as "/feature/" + path, inside it as "/tabbar/" + path.
 * The paths are also the navigation targets that the server's menus name, so none of them may change.
 */
export const FEATURE_ROUTES: Routes = [
  { path: 'server-settings', loadComponent: serverSettingsPage },
  {
    path: 'photodocu',
    // Has no PWAProtectionGuard, unlike photo-gallery, so that guard does not keep this page from
    // opening in a browser.
    loadComponent: () => import('../_pages/photodocu/photodocu.page').then((module) => module.PhotoDocuPage),
  },
  {
    path: 'day-protocol',
    loadComponent: () =>
      import('../_pages/day-protocol/day-protocol.page').then((module) => module.DayProtocolPage),
  },
  {
    path: 'stock',
    loadComponent: () => import('../_pages/stock/stock.page').then((module) => module.StockPage),
  },
  {
    path: 'day-preview',
    loadComponent: () =>
      import('../_pages/day-preview/day-preview.page').then((module) => module.DayPreviewPage),
  },
  { path: 'servicejob-detail', loadComponent: objectDetailPage },
  { path: 'servicejob-detail/:id', loadComponent: objectDetailPage },
  { path: 'branch-detail', loadComponent: objectDetailPage },
  { path: 'branch-detail/:id', loadComponent: objectDetailPage },
  { path: 'deficiency-ticket-detail', loadComponent: objectDetailPage },
  { path: 'deficiency-ticket-detail/:id', loadComponent: objectDetailPage },
  {
    path: 'remote-action',
    canActivate: [wizardGuard],
    // The guard is asked before this import runs, so a refused navigation does not fetch the page.
    loadComponent: () =>
      import('../_pages/generic-remote-action/generic-remote-action.page').then(
        (module) => module.GenericRemoteActionPage,
      ),
  },
  {
    path: 'navigate-to',
    loadComponent: () =>
      import('../_pages/navigate-to/navigate-to.page').then((module) => module.NavigateToPage),
  },
  {
    path: 'dyn-form',
    loadComponent: () =>
      import('../_pages/generic-dyn-form/generic-dyn-form.page').then((module) => module.GenericDynFormPage),
  },
  {
    path: 'employees',
    loadComponent: () => import('../_pages/employees/employees.page').then((module) => module.EmployeesPage),
  },
  {
    path: 'extdoc',
    loadComponent: () => import('../_pages/ext-doc/ext-doc.page').then((module) => module.ExtDocPage),
  },
  {
    path: 'peripherals',
    canActivate: [PWAProtectionGuard],
    // In a browser the guard stops the navigation with an alert, and the user stays on the page
    // they came from.
    loadComponent: () =>
      import('../_pages/peripherals/peripherals.page').then((module) => module.PeripheralsPage),
  },
  {
    path: 'submenu',
    loadComponent: () => import('../_pages/sub-menu/sub-menu.page').then((module) => module.SubMenuPage),
  },
  { path: 'objectselect', loadComponent: objectSelectPage },
  { path: 'objectmenu', loadComponent: objectMenuPage },
  { path: 'objectselectlvl2', loadComponent: objectSelectPage },
  { path: 'objectmenulvl2', loadComponent: objectMenuPage },
  { path: 'objectselectmodal', loadComponent: objectSelectPage },
  { path: 'objectmenumodal', loadComponent: objectMenuPage },
  {
    path: 'takeovertour',
    loadComponent: () =>
      import('../_pages/take-over-tour/take-over-tour.page').then((module) => module.TakeOverTourPage),
  },
  {
    path: 'nox-info',
    loadComponent: () => import('../_pages/nox-info/nox-info.page').then((module) => module.NoxInfoPage),
  },
  {
    path: 'peripheral-info',
    canActivate: [PWAProtectionGuard],
    loadComponent: () =>
      import('../_pages/peripheral-info/peripheral-info.page').then((module) => module.PeripheralInfoPage),
  },
  {
    path: 'photo-gallery',
    canActivate: [PWAProtectionGuard],
    loadComponent: () =>
      import('../_pages/photo-gallery/photo-gallery.page').then((module) => module.PhotoGalleryPage),
  },
  {
    path: 'planmarkerdoc',
    canActivate: [PWAProtectionGuard],
    loadComponent: () =>
      import('../_pages/plan-marker-doc/plan-marker-doc.page').then((module) => module.PlanMarkerDocPage),
  },
  {
    path: 'planmarker/:id',
    canActivate: [PWAProtectionGuard],
    // Paths are compared part by part between the slashes, so "planmarkerdoc" above does not catch
    // "planmarker/7", although the one word begins with the other.
    loadComponent: () =>
      import('../_pages/plan-marker/plan-marker.page').then((module) => module.PlanMarkerPage),
  },
  { path: 'documentviewer/:id', loadComponent: documentViewerPage },
  { path: 'tempfileviewer/:filename/:displayname', loadComponent: documentViewerPage },
  { path: 'note', loadComponent: notePage },
  { path: 'note/kezid/:pinId', loadComponent: notePage },
  { path: 'note/localid/:pinLid', loadComponent: notePage },
  {
    path: 'stop-detail',
    loadComponent: () =>
      import('../_pages/stop-detail/stop-detail.page').then((module) => module.StopDetailPage),
  },
  { path: 'tagselect', loadComponent: tagSelectPage },
  { path: 'tagselect/:id', loadComponent: tagSelectPage },
  {
    path: 'orderitems',
    loadComponent: () =>
      import('../_pages/order-items/order-items.page').then((module) => module.OrderItemsPage),
  },
  {
    path: 'materialdeliveries',
    loadComponent: () =>
      import('../_pages/material-deliveries/material-deliveries.page').then(
        (module) => module.MaterialDeliveriesPage,
      ),
  },
  {
    path: 'materialdelivery',
    loadComponent: () =>
      import('../_pages/material-delivery/material-delivery.page').then(
        (module) => module.MaterialDeliveryPage,
      ),
  },
  {
    path: 'dynformoverview',
    loadComponent: () =>
      import('../_pages/dyn-form-overview/dyn-form-overview.page').then(
        (module) => module.DynFormOverviewPage,
      ),
  },
  {
    path: 'map',
    canActivate: [PWAProtectionGuard],
    // The routes' test uses this entry as its example of a screen that a browser is refused;
    // without the guard that test fails.
    loadComponent: () => import('../_pages/map/map.page').then((module) => module.MapPage),
  },
];
