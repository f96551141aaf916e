import { Directive, inject, OnDestroy } from '@angular/core';
import type { PluginListenerHandle } from '@capacitor/core';
import { TranslateService } from '@ngx-translate/core';
import { Subscription } from 'rxjs';
import { LoggingService } from '../_services/logging/logging.service';

const NAME = 'KEZComponent';

/** Base of pages and components: releases what they listen to when they are destroyed. */
@Directive()
export abstract class KEZComponent implements OnDestroy {
  protected readonly logger = inject(LoggingService);
  protected readonly translate = inject(TranslateService);
  protected readonly subscriptions: Subscription[] = [];
  protected readonly pluginListeners: PluginListenerHandle[] = [];
  private destroyed = false;

  /** A component with an end hook of its own calls this one, too. */
  ngOnDestroy(): void {
    this.logger.log(NAME, '- destroying the screen base');
    this.destroyed = true;
    this.unsubscribeSubscriptions();
  }

  /** Takes a subscription, or the pending registration of a plugin's listener. */
  async manageSubscription(subscription: Subscription | Promise<PluginListenerHandle>): Promise<void> {
    if (subscription instanceof Subscription) this.subscriptions.push(subscription);
    else if (subscription instanceof Promise) this.pluginListeners.push(await subscription);
    else this.logger.warn(NAME, '- cannot manage subscription for', subscription);
    // A registration may complete after the screen is gone.
    if (this.destroyed) this.unsubscribeSubscriptions();
  }

  unsubscribeSubscriptions(): void {
    this.logger.log('KEZComponent unsubscribing from subscriptions');
    for (const subscription of this.subscriptions.splice(0)) subscription.unsubscribe();
    for (const listener of this.pluginListeners.splice(0))
      listener
        .remove()
        .catch((error: unknown) => this.logger.warn(NAME, '- could not remove a listener:', error));
  }
}
