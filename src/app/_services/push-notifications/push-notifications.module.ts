/*
 * Binds the abstract push service to the FCM implementation; useExisting makes both tokens yield
 * the same instance.
 */
import { NgModule } from '@angular/core';
import { FcmPushNotificationsService } from './fcm-push-notifications.service';
import { PushNotificationsService } from './push-notifications.service';

@NgModule({
  providers: [{ provide: PushNotificationsService, useExisting: FcmPushNotificationsService }],
})
export class PushNotificationsModule {}
