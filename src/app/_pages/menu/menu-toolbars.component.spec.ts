import { TestBed } from '@angular/core/testing';
import { format } from 'date-fns';
import { NEVER } from 'rxjs';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { BranchesService } from '../../_services/branches/branches.service';
import { CargoItemsService } from '../../_services/cargo-items/cargo-items.service';
import { ClientStateService } from '../../_services/client-state/client-state.service';
import { OrderItemsService } from '../../_services/order-items/order-items.service';
import { ServicejobsService } from '../../_services/servicejobs/servicejobs.service';
import { StockService } from '../../_services/stock/stock.service';
import { TourService } from '../../_services/tour/tour.service';
import { TourStopsService } from '../../_services/tour-stop/tour-stops.service';
import { MenuToolbarsComponent } from './menu-toolbars.component';
import { ToolbarContentService } from './toolbar-content.service';

afterEach(() => vi.useRealTimers());

it('shows the new day though nothing else has changed overnight', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'], now: new Date(2026, 11, 25, 18) });
  const nothingNew = {
    ...{ appParameters$: NEVER, theState: NEVER, servicejobs$: NEVER, branches$: NEVER, tours$: NEVER },
    ...{ tourStops$: NEVER, orderItems$: NEVER, cargoItems$: NEVER, stockCorrections$: NEVER },
  };
  const services = [
    ...[AppParameterService, ClientStateService, ServicejobsService, BranchesService, TourService],
    ...[TourStopsService, OrderItemsService, CargoItemsService, StockService],
  ];
  const contents: Pick<ToolbarContentService, 'populateToolbarContent' | 'getToolbarColor'> = {
    populateToolbarContent: (toolbar) =>
      Object.assign(toolbar, { start: { viewLabel: format(Date.now(), 'dd.MM.') } }),
    getToolbarColor: () => 'light',
  };
  TestBed.configureTestingModule({
    providers: [
      ...services.map((provide) => ({ provide, useValue: nothingNew })),
      { provide: ToolbarContentService, useValue: contents },
    ],
  });
  const fixture = TestBed.createComponent(MenuToolbarsComponent);
  fixture.componentRef.setInput('toolbars', [{}]);
  await fixture.whenStable();
  expect(fixture.nativeElement).toHaveProperty('textContent', expect.stringContaining('25.12.'));
  vi.setSystemTime(new Date(2026, 11, 26, 6));
  vi.advanceTimersByTime(60_000);
  await fixture.whenStable();
  expect(fixture.nativeElement).toHaveProperty('textContent', expect.stringContaining('26.12.'));
});
