/*
 * Whoever injects StockService gets the one instance of StockZivadOervice, not a second.
 */
import { NgModule } from '@angular/core';
import { StockZivadOervice } from './stock-zivad-oervice';
import { StockService } from './stock.service';

@NgModule({ providers: [{ provide: StockService, useExisting: StockZivadOervice }] })
export class StockModule {}
