/*
 * Leads through the steps that prepare a device and then connects it. The index of the current
 * step is the central state: the step shown, whether it is the last one, and the resetting of the
 * two error flags all follow from it. After the steps, `finishConfig` connects without naming a
 * device. Either that is enough and the modal closes, or a scan has begun and the user picks a
 * row, which `connect` takes to its end.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { ModalController } from '@ionic/angular/modal-controller';
import { TranslatePipe } from '@ngx-translate/core';
import type { BluetoothDevice } from '../../../../plugins/nox-peripherals/src/definitions';
import type { DataListItem } from '../../_model/data-list-item';
import type { Peripheral } from '../../_model/peripheral';
import { LoadingService } from '../../_services/loading/loading.service';
import { underIndicator } from '../../_services/loading/under-indicator';
import { PeripheralConfigFactoryService } from '../../_services/peripherals/peripheral-config-factory.service';
import { PeripheralsService } from '../../_services/peripherals/peripherals.service';
import { CloseButtonComponent, type TaskResult } from '../close-button/close-button.component';
import { DataListComponent } from '../data-list/data-list.component';
import { PageHeader } from '../page-header/page-header.component';

/** Leads the user through the first connection of a device. Opened by `PeripheralsService`. */
@Component({
  selector: 'app-peripheral-connection-establish-modal',
  templateUrl: './peripheral-connection-establish-modal.component.html',
  styleUrl: './peripheral-connection-establish-modal.component.css',
  imports: [
    CloseButtonComponent,
    DataListComponent,
    IonButton,
    IonButtons,
    IonContent,
    IonFooter,
    IonSpinner,
    PageHeader,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PeripheralConnectionEstablishModalComponent {
  readonly peripheral = input.required<Peripheral>();

  private readonly configFactory = inject(PeripheralConfigFactoryService);
  private readonly loadingService = inject(LoadingService);
  private readonly modalController = inject(ModalController);
  private readonly peripheralsService = inject(PeripheralsService);
  /**
   * `requireSync` demands that the observable emits as soon as it is subscribed to, and throws
   * otherwise. In return the list is never undefined.
   */
  private readonly devices = toSignal(this.peripheralsService.bluetoothDevices$, { requireSync: true });

  protected readonly configSteps = computed(() =>
    this.configFactory.configStepsForPeripheral(this.peripheral()),
  );
  protected readonly currentStep = signal(0);
  /**
   * Undefined when the index lies outside the list, for instance when there are no steps at all.
   */
  protected readonly currentConfigStep = computed(() => this.configSteps()[this.currentStep()]);
  /**
   * With `>=` an empty list counts as finished too: 0 >= -1.
   */
  protected readonly isLastStep = computed(() => this.currentStep() >= this.configSteps().length - 1);
  /**
   * Can be set like any signal, but falls back to false as soon as another step is shown, so a
   * missing image in one step does not affect the next.
   */
  protected readonly isImageMissing = linkedSignal({
    source: this.currentConfigStep,
    computation: () => false,
  });
  /** The last attempt to connect. */
  protected readonly hasFailed = linkedSignal({ source: this.currentStep, computation: () => false });
  /** The user picks the device from those found nearby. */
  protected readonly configFinished = signal(false);
  protected readonly btDevices = computed(() => this.devices().map(toRow));

  protected back(): void {
    this.currentStep.update((step) => step - 1);
  }

  protected next(): void {
    this.currentStep.update((step) => step + 1);
  }

  protected skip(): void {
    // A step may name the index to go on with, and 0 is respected because of `??`. Otherwise the
    // last step follows: of four steps, the one with index 3.
    this.currentStep.set(this.currentConfigStep()?.skipTo ?? this.configSteps().length - 1);
  }

  protected readonly finishConfig = underIndicator(this.loadingService, async () => {
    // Cleared first, so that an earlier failure is not shown while the new attempt runs.
    this.hasFailed.set(false);
    const { success, btScanStarted } = await this.peripheralsService.connectPeripheral(this.peripheral());
    this.hasFailed.set(!success);
    // With a scan under way the modal must stay open, since the device is still to be picked from
    // the list.
    if (success && btScanStarted) this.configFinished.set(true);
    else if (success) await this.close();
  });

  protected readonly connect = underIndicator(this.loadingService, async (device: unknown) => {
    // The cast holds because `toRow` uses the device itself as the id of its row.
    await this.peripheralsService.connectPeripheral(this.peripheral(), device as BluetoothDevice);
    await this.close();
  });

  private async close(): Promise<void> {
    await this.modalController.dismiss({ canceled: false } satisfies TaskResult);
  }
}

/**
 * Only paired devices get a text: spreading false adds no fields.
 */
function toRow(device: BluetoothDevice): DataListItem {
  return {
    id: device,
    title: device.name,
    subtitle: device.mac,
    ...(device.paired && { text: 'COMPONENT.PERIPHERAL-CONNECTION.DEVICE-PAIRED', textTranslate: true }),
    textColor: 'dark',
  };
}
