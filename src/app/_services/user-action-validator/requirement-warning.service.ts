import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AlertService } from '../alert/alert.service';
import { LoadingService } from '../loading/loading.service';
import { loadedText } from '../texts/texts';

/** Translation keys, and the values of the message. */
export interface RequirementWarning {
  title: string;
  message: string;
  values: Record<string, unknown>;
  /** Without it the user can only close the warning. */
  confirm?: string;
  cancel: string;
}

@Injectable({ providedIn: 'root' })
export class RequirementWarningService {
  constructor(
    private readonly alertService: AlertService,
    private readonly loadingService: LoadingService,
    private readonly translate: TranslateService,
  ) {}

  /** Gives whether the user confirmed. A tap outside the warning counts as its cancel button. */
  async show({ title, message, values, confirm, cancel }: RequirementWarning): Promise<boolean> {
    const text = (key: string, params?: Record<string, unknown>) => loadedText(this.translate, key, params);
    const texts = {
      title: await text(title),
      message: await text(message, values),
      confirm: confirm && (await text(confirm)),
      cancel: await text(cancel),
    };
    const answer = () =>
      new Promise<boolean>((resolve, reject) => {
        const onConfirm = () => resolve(true);
        const onCancel = () => resolve(false);
        this.alertService.show({ ...texts, onConfirm, onCancel }).catch(reject);
      });
    return this.loadingService.hideDuring(answer);
  }
}
