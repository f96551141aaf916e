/*
 * Opens the dialogs that search for a job or create one, each loaded by a dynamic import when it
 * is first needed. Both methods wait for their dialog but ignore its result, so callers learn only
 * that it has ended.
 */
import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AlertService } from '../../_services/alert/alert.service';
import { BlockingModalService } from '../../_services/blocking-modal/blocking-modal.service';
import { NetworkService } from '../../_services/network/network.service';
import { loadedText } from '../../_services/texts/texts';

/** Brings a job to the device that is not among the others. They learn of it as of any other change. */
@Injectable({ providedIn: 'root' })
export class ServicejobCommandsService {
  constructor(
    private readonly modals: BlockingModalService,
    private readonly network: NetworkService,
    private readonly alertService: AlertService,
    private readonly translate: TranslateService,
  ) {}

  async search(): Promise<void> {
    // Looks at the connection once, at the moment of the call. A connection lost later is left to
    // the search dialog's own error handling.
    if (!this.network.connection$.value) return this.explainOffline();
    const { ServicejobSearchComponent } = await import('../servicejob-search/servicejob-search.component');
    await this.modals.ask(ServicejobSearchComponent);
  }

  async create(): Promise<void> {
    // Unlike `search`, this opens its dialog without looking at the connection.
    const { ServicejobCreateComponent } = await import('../servicejob-create/servicejob-create.component');
    await this.modals.ask(ServicejobCreateComponent);
  }

  private async explainOffline(): Promise<void> {
    // The texts are awaited first, so the alert opens with all of them in place.
    const text = (key: string) => loadedText(this.translate, key);
    await this.alertService.show({
      title: await text('COMMON.ERROR.TITLE'),
      subtitle: await text('COMPONENT.SERVICEJOB-SELECT.OFFLINE.SUBTITLE'),
      message: await text('COMPONENT.SERVICEJOB-SELECT.OFFLINE.MESSAGE'),
      backdropDismiss: false,
      cancel: await text('COMMON.OK'),
    });
  }
}
