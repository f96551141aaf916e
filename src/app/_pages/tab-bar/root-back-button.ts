import { inject, Injectable, OnDestroy } from '@angular/core';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { ModalController } from '@ionic/angular/modal-controller';
import { Platform } from '@ionic/angular/platform';
import { TranslateService } from '@ngx-translate/core';
import { AppFrame } from '../../_platform/app-frame/app-frame';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { loadedText } from '../../_services/texts/texts';
import { ToastService } from '../../_services/toast/toast.service';

/** Above the form page's handler, below the signature pad's. */
const PRIORITY = 11;
const EXIT_WINDOW_MS = 2000;

/** The phone's back button where there is nothing to go back to: the second press in a row leaves the app. */
@Injectable()
export class RootBackButton implements OnDestroy {
  private readonly outlet = inject(IonRouterOutlet);
  private readonly modalController = inject(ModalController);
  private readonly appParameterService = inject(AppParameterService);
  private readonly translate = inject(TranslateService);
  private readonly toast = inject(ToastService);
  private readonly appFrame = inject(AppFrame);
  private readonly registration = inject(Platform).backButton.subscribeWithPriority(PRIORITY, (next) =>
    this.handlePress(next),
  );
  private wantsToExit = false;

  ngOnDestroy(): void {
    this.registration.unsubscribe();
  }

  private async handlePress(next: () => void): Promise<void> {
    const modal = await this.modalController.getTop();
    if (modal) {
      // A blocking one ends by itself: the app cannot be used without it, nor may the pages below it change.
      if (!modal.classList.contains('blocking-modal')) await modal.dismiss();
      return;
    }
    const parameters = this.appParameterService.appParameters$.value;
    if (!parameters?.getBooleanParameter('kezmc.app.close-on-backbutton')) return next();
    if (this.outlet.canGoBack()) return next();
    if (this.wantsToExit) return this.appFrame.minimize();
    this.wantsToExit = true;
    setTimeout(() => (this.wantsToExit = false), EXIT_WINDOW_MS);
    await this.toast.show(await loadedText(this.translate, 'COMMON.APP.CLICK-TO-EXIT'));
  }
}
