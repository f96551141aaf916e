/*
 * Opens the page for taking over a tour and passes the form id on to it.
 */
import { Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { ActionHandler, ActionParams } from '../action-handler';

@Injectable({ providedIn: 'root' })
export class TakeOverTourActionHandler implements ActionHandler {
  constructor(private readonly navigation: NavController) {}

  async executeAction(params: ActionParams): Promise<void> {
    // The action spells the key formid and the page gets formId; without parameters its value is
    // undefined.
    const queryParams = { formId: params?.['formid'] };
    await this.navigation.navigateForward('/feature/takeovertour', { queryParams });
  }
}
