import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonTabs } from '@ionic/angular/ion-tabs';

@Component({
  selector: 'app-tabbar',
  template: '<ion-tabs />',
  imports: [IonTabs],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TabBarPage {}
