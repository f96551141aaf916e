/*
 * Shows one peripheral, looked up by the id in its input, and lets the user connect it, disconnect
 * it or ask for its battery level again. What is shown derives from the peripheral signal, which
 * is computed anew when the list of peripherals changes, so a new connection status switches the
 * buttons by itself. Connecting is a fixed sequence of Bluetooth, connection, pause and battery
 * request.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, OnInit } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { BluetoothState, ConnectionStatus } from '../../../../plugins/nox-peripherals/src/definitions';
import { PageHeader } from '../../_components/page-header/page-header.component';
import { type Peripheral, PeripheralType } from '../../_model/peripheral';
import { LoadingService } from '../../_services/loading/loading.service';
import { underIndicator } from '../../_services/loading/under-indicator';
import { PeripheralsService } from '../../_services/peripherals/peripherals.service';
import { oneAtATime } from '../../_util/functions/one-at-a-time';
import { idFromJson } from '../../_util/functions/from-json';
import { NOXUtils } from '../../_util/nox-utils';
import { ScannerComponent } from './scanner.component';
import { TerminalComponent } from './terminal.component';

/** Until then a device that was just connected does not tell its battery level. */
const READY_AFTER_MS = 500;

/** One scanner or payment terminal, and what can be done with it. */
@Component({
  selector: 'app-peripheral-info',
  templateUrl: './peripheral-info.page.html',
  styleUrl: './peripheral-info.page.css',
  imports: [IonButton, IonContent, PageHeader, ScannerComponent, TerminalComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PeripheralInfoPage implements OnInit {
  /** An object id as JSON text. */
  readonly peripheralId = input<string>();

  private readonly loadingService = inject(LoadingService);
  private readonly peripheralsService = inject(PeripheralsService);
  private readonly peripherals = toSignal(this.peripheralsService.peripherals$);

  protected readonly peripheral = computed(() => {
    // The value is not used. Reading the signal makes this run again with each new list, since the
    // look-up below asks the service and not the signal.
    this.peripherals();
    return this.peripheralsService.getPeripheralForId(idFromJson(this.peripheralId()));
  });
  protected readonly isScanner = computed(() => this.hasType(PeripheralType.PT_SCANNER_NETUM));
  protected readonly isTerminal = computed(() => this.hasType(PeripheralType.PT_PAYMENT_SIX));
  protected readonly showDisconnect = computed(() => this.hasStatus(ConnectionStatus.CONNECTED));
  /**
   * In a status other than these two and CONNECTED, neither this nor showDisconnect holds. The
   * same goes for an id that leads to no peripheral.
   */
  protected readonly showConnect = computed(
    () => this.hasStatus(ConnectionStatus.NOT_CONNECTED) || this.hasStatus(ConnectionStatus.NOT_AVAILABLE),
  );

  /**
   * Inputs are set by now, which they are not yet in a constructor. It runs once, so a peripheral
   * that turns up later is not asked for its battery here.
   */
  ngOnInit(): void {
    const peripheral = this.peripheral();
    if (peripheral) this.updateBattery(peripheral);
  }

  protected updateBattery(peripheral: Peripheral): void {
    this.peripheralsService.fetchPeripheralHardwareInfo(peripheral);
  }

  /**
   * The order matters: Bluetooth has to be on before the attempt, and the battery is asked for
   * after the pause. What the attempt returns is not looked at, but an error ends the sequence.
   * startBluetooth is assigned further down, which works because it is read on a call and not
   * while the fields are set up.
   */
  protected readonly connect = oneAtATime(async (peripheral: Peripheral) => {
    if (this.peripheralsService.bluetooth$.value !== BluetoothState.ON) await this.startBluetooth();
    await this.peripheralsService.tryConnectPeripheral(peripheral);
    await NOXUtils.wait(READY_AFTER_MS);
    this.updateBattery(peripheral);
  });

  protected readonly disconnect = underIndicator(this.loadingService, (peripheral: Peripheral) =>
    this.peripheralsService.tryDisconnectPeripheral(peripheral),
  );

  private readonly startBluetooth = underIndicator(this.loadingService, () =>
    this.peripheralsService.tryStartBluetooth(),
  );

  private hasType(type: PeripheralType): boolean {
    return this.peripheral()?.type === type;
  }

  private hasStatus(status: ConnectionStatus): boolean {
    return this.peripheral()?.connectionStatus === status;
  }
}
