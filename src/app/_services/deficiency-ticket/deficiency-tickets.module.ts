import { NgModule } from '@angular/core';
import { DeficiencyTicketsDaoService } from './deficiency-tickets-dao.service';
import { DeficiencyTicketsDbDaoService } from './deficiency-tickets-db-dao.service';
import { DeficiencyTicketsZivadOervice } from './deficiency-tickets-zivad-oervice';
import { DeficiencyTicketsService } from './deficiency-tickets.service';

@NgModule({
  providers: [
    { provide: DeficiencyTicketsService, useExisting: DeficiencyTicketsZivadOervice },
    { provide: DeficiencyTicketsDaoService, useExisting: DeficiencyTicketsDbDaoService },
  ],
})
export class DeficiencyTicketsModule {}
