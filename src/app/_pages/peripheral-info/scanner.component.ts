/*
 * Offers three volume buttons for one scanner and lists the events that came from it. A tap sends
 * the button's command to the scanner in the input, and the event list filters with isOwn, which
 * compares the source of an event with that same scanner.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { volumeHigh, volumeLow, volumeMute } from 'ionicons/icons';
import { ScannerCommand } from '../../../../plugins/nox-peripherals/src/definitions';
import { EventListComponent } from '../../_components/event-list/event-list.component';
import { KEZObject } from '../../_model/kez-object';
import type { Peripheral } from '../../_model/peripheral';
import type { KEZEvent } from '../../_services/event/kez-event';
import { LoadingService } from '../../_services/loading/loading.service';
import { underIndicator } from '../../_services/loading/under-indicator';
import { PeripheralsService } from '../../_services/peripherals/peripherals.service';

/** How loud a scanner is, and what it reads. */
@Component({
  selector: 'app-scanner',
  template: `
    <div class="app-column">
      <h2>{{ 'COMPONENT.PERIPHERALS-INFO.CONFIGURATION.TITLE' | translate }}</h2>
      <p>{{ 'COMPONENT.PERIPHERALS-INFO.CONFIGURATION.BEEP' | translate }}</p>
      <div class="volumes">
        @for (volume of volumes; track volume.icon) {
          <ion-button
            fill="outline"
            [attr.aria-label]="'COMPONENT.PERIPHERALS-INFO.CONFIGURATION.' + volume.command | translate"
            (click)="send(volume.command)"
          >
            <ion-icon slot="icon-only" [name]="volume.icon" />
          </ion-button>
        }
      </div>
      <h2>{{ 'COMPONENT.PERIPHERALS-INFO.SCANS.TITLE' | translate }}</h2>
    </div>
    <app-event-list [filterFunc]="isOwn" />
  `,
  styles: `
    .volumes {
      display: flex;
      gap: var(--app-space-2);
    }
    ion-button {
      flex: 1;
    }
    .app-column {
      padding-block: 0;
    }
  `,
  imports: [EventListComponent, IonButton, IonIcon, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ScannerComponent {
  /**
   * Reading a required input before Angular has set it throws. That is why send and isOwn read it
   * inside their functions and not while the fields are set up.
   */
  readonly scanner = input.required<Peripheral>();

  private readonly peripheralsService = inject(PeripheralsService);

  /**
   * The icon is a registered name and also the track key of the loop, so it has to be unique. The
   * command is sent to the scanner and also ends the translation key of the button's label, so a
   * new command needs a text as well.
   */
  protected readonly volumes = [
    { icon: 'volume-mute', command: ScannerCommand.VOLUME_OFF },
    { icon: 'volume-low', command: ScannerCommand.VOLUME_LOW },
    { icon: 'volume-high', command: ScannerCommand.VOLUME_HIGH },
  ];

  constructor() {
    // Registers volumeMute under the name 'volume-mute' too, which is how the buttons refer to it.
    addIcons({ volumeHigh, volumeLow, volumeMute });
  }

  /**
   * inject works here because field initialisers run in the injection context. Inside the
   * callback, at the time of a tap, it would throw.
   */
  protected readonly send = underIndicator(inject(LoadingService), (command: ScannerCommand) =>
    this.peripheralsService.trySendScannerCommand(this.scanner(), command),
  );

  /**
   * An arrow function, because the template hands it over as a value and it still needs this
   * component as its `this`.
   */
  protected readonly isOwn = async ({ source }: KEZEvent): Promise<boolean> =>
    KEZObject.equals(source.objId, this.scanner().id);
}
