import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'app-root', template: 'Kez.app', changeDetection: ChangeDetectionStrategy.OnPush })
export class AppComponent {}
