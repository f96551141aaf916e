/*
 * Finds out the user's vehicle in one of three modes: scanning a QR code, offering the last used
 * car, or picking from a list. Whatever the way, the car ends up in selectedCar and confirm
 * finishes the step; a scanned code can add a private trip or the role in the car. The two public
 * flags are read once in ngOnInit, so they must be set before that. Scanner and timer can outlast
 * the screen, which ngOnDestroy takes care of.
 */
import { ChangeDetectionStrategy, Component, computed, inject, OnInit, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { qrCodeOutline } from 'ionicons/icons';
import type { Car } from '../../../_model/car';
import { AppParameterService } from '../../../_services/app-parameter/app-parameter.service';
import { BarCodeService } from '../../../_services/barcode/bar-code.service';
import { CarsService } from '../../../_services/cars/cars.service';
import { injectClientState } from '../../../_services/client-state/inject-client-state';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';
import { loadedText } from '../../../_services/texts/texts';
import { ToastService } from '../../../_services/toast/toast.service';
import { MarkupDirective } from '../../../_util/markup.directive';
import { CarSelectComponent } from '../../car-select/car-select.component';
import { RemoteActionStepComponent } from '../remote-action-step.component';
import { StepFormComponent } from '../step-form.component';
import { CarCode, readCarCode } from './car-code';

const SETTINGS = 'kezmc.remoteaction-step.car-select.';
const DEFAULT_DELAY_MS = 5000;

/** Which vehicle the user is in: scanned, the last one again, or picked. */
@Component({
  selector: 'app-car-select-ra-step',
  templateUrl: './car-select-ra-step.component.html',
  styleUrl: './car-select-ra-step.component.css',
  imports: [CarSelectComponent, IonButton, IonIcon, MarkupDirective, StepFormComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CarSelectRaStepComponent extends RemoteActionStepComponent implements OnInit {
  useScanner = false;
  allowPreselection = false;

  private readonly barCodeService = inject(BarCodeService);
  private readonly carsService = inject(CarsService);
  /**
   * A snapshot taken at creation: parameters that arrive later have no effect on this screen.
   */
  private readonly parameters = inject(AppParameterService).appParameters$.value;
  private readonly toast = inject(ToastService);
  private readonly state = injectClientState();

  protected readonly lastUsedCar = computed(() => this.carsService.getCarById(this.state()?.lastUsedCarId));
  private readonly isScanning = signal(false);
  private readonly isOffered = signal(false);
  /**
   * Scanning wins over the offer, and the offer needs a last car that is still known. With
   * isOffered true but no such car the mode is DEFAULT, the plain choice.
   */
  protected readonly displayMode = computed(() => {
    if (this.isScanning()) return 'SCAN';
    return this.isOffered() && this.lastUsedCar() ? 'PRESELECT' : 'DEFAULT';
  });
  protected readonly isScannerOpen = signal(false);
  protected readonly canGoOnWithoutCode = signal(false);

  private selectedCar: Car | undefined;
  private code: CarCode | undefined;
  private timer: ReturnType<typeof setTimeout> | undefined;
  /**
   * Set on destruction, for a scan whose result comes in afterwards.
   */
  private isOver = false;

  constructor() {
    super();
    addIcons({ qrCodeOutline });
  }

  ngOnInit(): void {
    this.isScanning.set(this.useScanner);
    this.isOffered.set(this.allowPreselection);
    // Without autostart the timer does not run either, so canGoOnWithoutCode then depends on a
    // failed scan.
    if (!this.useScanner || !this.isOn('autostart-qr')) return;
    const delay = Number(this.parameters?.[`${SETTINGS}continue-without-qr-delay`] ?? DEFAULT_DELAY_MS);
    // Runs alongside the scanner: with no parameter set, going on without a code becomes possible
    // after 5000 ms, even while the scan is still pending.
    this.timer = setTimeout(() => this.canGoOnWithoutCode.set(true), delay);
    void this.startScanner();
  }

  override ngOnDestroy(): void {
    clearTimeout(this.timer);
    this.isOver = true;
    super.ngOnDestroy();
  }

  async getDataValues(): Promise<RemoteActionDataValue[]> {
    // The last two entries exist only if a scanned code calls for them; a car from the list or the
    // last used one sends just its id and label.
    return [
      { key: 'curcarid', value: this.selectedCar?.getKezId() },
      { key: 'carlabel', value: this.selectedCar?.displayLabel },
      ...(this.code?.isPrivate ? [{ key: 'privattrip', value: true }] : []),
      ...(this.code?.dpflag ? [{ key: 'dpflag', value: this.code.dpflag }] : []),
    ];
  }

  /** The button below the last vehicle. */
  override confirm(): void {
    // Only fills a gap: a car that was scanned or picked is kept, because selected stores it
    // before it calls this method.
    this.selectedCar ??= this.lastUsedCar();
    super.confirm();
  }

  protected async startScanner(): Promise<void> {
    this.isScannerOpen.set(true);
    const scanned = await this.barCodeService.scanQRCode(await this.text('SCAN-CAR-QR'));
    // The screen may have been left during the scan; going on would confirm a step that is over.
    if (this.isOver) return;
    this.isScannerOpen.set(false);
    if (scanned) await this.dataScanned(scanned.data);
    else if (this.isOn('enable-continue-without-qr-on-failed-scan')) this.canGoOnWithoutCode.set(true);
  }

  protected selected(car: Car): void {
    this.selectedCar = car;
    this.confirm();
  }

  protected continueWithoutQR(): void {
    // Leads to PRESELECT if the last car is on offer, otherwise to DEFAULT.
    this.isScanning.set(false);
  }

  protected selectOtherCar(): void {
    this.isOffered.set(false);
  }

  private async dataScanned(data: string): Promise<void> {
    const code = readCarCode(data);
    if (!code) return this.toast.show(await this.text('INVALID-QR'));
    const car = this.carsService.getCarById({
      kezId: code.carId,
      secondaryId: undefined,
      objRef: 'kez/Car',
    });
    if (!car) return this.toast.show(await this.text('UNKNOWN-CAR-SCANNED'));
    // Kept only once the car is known, and before selected confirms, since getDataValues takes the
    // trip and role from it.
    this.code = code;
    const role = { dpp: 'PASSENGER-MESSAGE', dpd: 'DRIVER-MESSAGE' };
    // A private trip comes first. A code with neither a private trip nor a role gives undefined,
    // and the message has just the line about the car.
    const detail = code.isPrivate ? 'PRIVATE-TRIP-MESSAGE' : code.dpflag && role[code.dpflag];
    const lines = [
      await this.text('CAR-SCANNED', { car: car.displayLabel }),
      ...(detail ? [await this.text(detail)] : []),
    ];
    // Not awaited, so the step is confirmed without waiting for the message.
    void this.toast.show(lines.join('\n'));
    this.selected(car);
  }

  private isOn(setting: string): boolean {
    // Settings count as on, both when the parameter is missing and when there are no parameters at
    // all.
    return this.parameters?.getBooleanParameter(SETTINGS + setting, true) ?? true;
  }

  private text(name: string, params?: Record<string, unknown>): Promise<string> {
    return loadedText(this.translate, `COMPONENT.CAR-SELECT.${name}`, params);
  }
}
