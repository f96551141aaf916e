/*
 * Lists the peripherals with their status and battery, and acts on a tap or a swipe. Rows are
 * computed from the service's list, and each row carries its peripheral as its id, which is what
 * open and reset get back. A tap leads to the detail page or to a connection attempt, depending on
 * the connection status, and the button in the header starts Bluetooth. The swipe option is kept
 * in a map, and rows refer to it by its key.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { bluetooth } from 'ionicons/icons';
import { BluetoothState, ConnectionStatus } from '../../../../plugins/nox-peripherals/src/definitions';
import { DataListComponent } from '../../_components/data-list/data-list.component';
import { PageHeader } from '../../_components/page-header/page-header.component';
import type { DataListItem, SlidingOption } from '../../_model/data-list-item';
import { type Peripheral, PeripheralType } from '../../_model/peripheral';
import { LoggingService } from '../../_services/logging/logging.service';
import { PeripheralsService } from '../../_services/peripherals/peripherals.service';
import { instantText } from '../../_services/texts/texts';
import { oneAtATime } from '../../_util/functions/one-at-a-time';

/**
 * Partial on purpose: btColor shows a state that is not listed here as 'danger'.
 */
const BLUETOOTH_COLORS: Partial<Record<BluetoothState, string>> = {
  [BluetoothState.ON]: 'success',
  [BluetoothState.CHANGING]: 'warning',
  [BluetoothState.OFF]: 'dark',
};

/** The user's scanners and payment terminals. A tap connects one, or opens it when it is connected. */
@Component({
  selector: 'app-peripherals',
  template: `
    <ion-header [pageTitle]="'COMPONENT.PERIPHERALS.TITLE' | translate" withBack>
      <ion-buttons slot="end">
        <ion-button [attr.aria-label]="'COMPONENT.PERIPHERALS.BLUETOOTH' | translate" (click)="tryActivate()">
          <ion-icon slot="icon-only" name="bluetooth" [color]="btColor()" />
        </ion-button>
      </ion-buttons>
    </ion-header>
    <ion-content [scrollY]="false">
      <app-data-list
        search
        [items]="items()"
        [onClick]="open"
        [slidingOptions]="slidingOptions()"
        placeholder="COMPONENT.PERIPHERALS.EMPTY"
        placeholderTranslate
      />
    </ion-content>
  `,
  imports: [DataListComponent, IonButton, IonButtons, IonContent, IonIcon, PageHeader, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PeripheralsPage {
  private readonly logger = inject(LoggingService);
  private readonly navigation = inject(NavController);
  private readonly peripheralsService = inject(PeripheralsService);
  private readonly translate = inject(TranslateService);
  /**
   * Undefined until the language changes for the first time. It serves as a trigger for
   * slidingOptions.
   */
  private readonly language = toSignal(this.translate.onLangChange);
  /**
   * With requireSync the stream has to emit on subscription, or toSignal throws. In return there
   * is no undefined to handle, and the constructor can go through the list at once.
   */
  private readonly peripherals = toSignal(this.peripheralsService.peripherals$, { requireSync: true });
  private readonly btState = toSignal(this.peripheralsService.bluetooth$, { requireSync: true });

  protected readonly btColor = computed(() => BLUETOOTH_COLORS[this.btState()] ?? 'danger');
  protected readonly items = computed(() => this.peripherals().map(toRow));
  protected readonly slidingOptions = computed((): ReadonlyMap<string, SlidingOption> => {
    // instantText gives a finished string, so the map has to be built again when the language
    // changes. Reading the signal brings that about.
    this.language();
    const text = instantText(this.translate, 'COMPONENT.PERIPHERALS.SLIDING-OPTIONS.RESET.TEXT');
    const onClick = (peripheral: unknown) => this.reset(peripheral as Peripheral);
    // The key 'reset' is the one that toRow names in startSlidingOptions. The two have to change
    // together.
    return new Map([['reset', { text, icon: 'refresh', color: 'primary', onClick }]]);
  });

  constructor() {
    addIcons({ bluetooth });
    // Asks once for the peripherals known at this moment. Later additions to the list are not
    // asked here.
    for (const peripheral of this.peripherals())
      this.peripheralsService.fetchPeripheralHardwareInfo(peripheral);
  }

  protected readonly tryActivate = oneAtATime(() => this.peripheralsService.tryStartBluetooth());

  /**
   * The connection status decides. NOT_CONNECTED leads to a connection attempt, NOT_AVAILABLE to
   * the same, but for a payment terminal with the detail page opened first. In any other status
   * the detail page opens and nothing is connected.
   */
  protected readonly open = oneAtATime(async (id: unknown) => {
    const peripheral = id as Peripheral;
    const { connectionStatus, type } = peripheral;
    const isAway = connectionStatus === ConnectionStatus.NOT_AVAILABLE;
    if (!isAway && connectionStatus !== ConnectionStatus.NOT_CONNECTED) return this.openDetail(peripheral);
    // Bluetooth comes first, as the attempt needs it. The state is not checked again afterwards.
    if (this.btState() !== BluetoothState.ON) await this.tryActivate();
    // It helps to find out why.
    if (isAway && type === PeripheralType.PT_PAYMENT_SIX) await this.openDetail(peripheral);
    // Not awaited, so this handler ends while the attempt may still be running. The outcome shows
    // in the list through the peripheral's status.
    void this.peripheralsService.tryConnectPeripheral(peripheral);
  });

  private async openDetail({ id }: Peripheral): Promise<void> {
    // A query parameter is text, so the id travels as JSON. The detail page turns it back into an
    // id with idFromJson.
    await this.navigation.navigateForward('/feature/peripheral-info', {
      queryParams: { peripheralId: JSON.stringify(id) },
    });
  }

  /**
   * A failure goes to the log and no further, so the caller does not see it.
   */
  private async reset(peripheral: Peripheral): Promise<void> {
    try {
      await this.peripheralsService.tryDisconnectPeripheral(peripheral, true);
    } catch (error) {
      this.logger.warn('PeripheralsPage', 'could not reset peripheral', peripheral.id.kezId, error);
    }
  }
}

/**
 * The whole peripheral serves as the row's id, and the casts in open and reset rely on that. The
 * text is a translation key that ends in the connection status.
 */
function toRow(peripheral: Peripheral): DataListItem {
  // Spreading a falsy value adds no properties, so a row without a known level has no badge. A
  // scanner with a level of 80 gets '80%', a payment terminal gets none.
  const hasBattery = peripheral.battery && peripheral.type !== PeripheralType.PT_PAYMENT_SIX;
  return {
    id: peripheral,
    title: peripheral.displayLabel,
    subtitle: peripheral.secondaryLabel,
    text: `COMPONENT.PERIPHERALS.STATUS.${peripheral.connectionStatus}`,
    textTranslate: true,
    textColor: peripheral.connectionStatusColor,
    leftIcon: peripheral.icon,
    leftIconLibrary: peripheral.iconLibrary,
    leftIconSize: 'large',
    ...(hasBattery && {
      note: `${peripheral.battery}%`,
      noteType: 'badge',
      noteSlot: 'end',
      noteColor: peripheral.batteryColor,
    }),
    startSlidingOptions: ['reset'],
  };
}
