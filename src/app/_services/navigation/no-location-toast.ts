import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { loadedText } from '../texts/texts';
import { ToastService } from '../toast/toast.service';

@Injectable({ providedIn: 'root' })
export class NoLocationToast {
  constructor(
    private readonly toast: ToastService,
    private readonly translate: TranslateService,
  ) {}

  async show(): Promise<void> {
    await this.toast.show(await loadedText(this.translate, 'COMMON.NAVIGATION.NO-LOCATION'));
  }
}
