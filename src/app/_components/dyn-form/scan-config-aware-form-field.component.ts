import { afterNextRender, Directive, inject, OnDestroy } from '@angular/core';
import type { BarcodeInfo } from '../../_services/barcode-parser/barcode-info';
import { BarcodeParserService } from '../../_services/barcode-parser/barcode-parser.service';
import { EventService } from '../../_services/event/event.service';
import { KEZEvent, KEZEventHandlerListener, KEZEventMessageType } from '../../_services/event/kez-event';
import { LoggingService } from '../../_services/logging/logging.service';
import type { AbstractFormField } from '../../_services/form-engine/abstract-form-field';
import { FormFieldView } from './form-field-view';
import { ScanActionType, ScanConfig } from '../../_services/form-engine/scan-config';

/** Gives whether the field has taken the code. */
export type ScanAction = (value: string, barcodeInfo: BarcodeInfo, config: ScanConfig) => Promise<boolean>;

/** Base of the views that react to scanned codes for as long as they are shown, as the form's definition says. */
@Directive()
export abstract class ScanConfigAwareFormFieldComponent<F extends AbstractFormField = AbstractFormField>
  extends FormFieldView<F>
  implements KEZEventHandlerListener, OnDestroy
{
  protected readonly logger = inject(LoggingService);
  private readonly eventService = inject(EventService);
  protected readonly barcodeParser = inject(BarcodeParserService);
  private eventHandlerId: string | undefined;

  private readonly scanActions = new Map<string | undefined, ScanAction>([
    [ScanActionType.CUSTOM, (...scan) => this.customEventTriggered(...scan)],
    [ScanActionType.UPDATEFIELD, (...scan) => this.updateEventTriggered(...scan)],
    [ScanActionType.APPENDFIELD, (...scan) => this.appendEventTriggered(...scan)],
  ]);

  constructor() {
    super();
    afterNextRender(() => this.startListeningForScans());
  }

  /** The field's own reaction. `value` lacks the prefix that the definition asks for. */
  protected abstract customEventTriggered(...scan: Parameters<ScanAction>): Promise<boolean>;
  /** Sets the value of the row scanned last. */
  protected abstract updateEventTriggered(...scan: Parameters<ScanAction>): Promise<boolean>;
  /** Adds to that value. */
  protected abstract appendEventTriggered(...scan: Parameters<ScanAction>): Promise<boolean>;
  /** Another field has taken a code: no row of this one is the last any more. */
  protected abstract notifyProcessedEventByOtherListenerTriggerd(): Promise<void>;

  ngOnDestroy(): void {
    this.stopListeningForScans();
  }

  async processEvent(event: KEZEvent): Promise<boolean> {
    this.logger.log('ScanConfigAwareFormFieldComponent', 'received event', event);
    const configs = this.formField().scanConfigs;
    const { kind, codeId } = event.source.contentType;
    if (!configs || kind !== KEZEventMessageType.CODE) return false;
    const info = this.barcodeParser.tryParsingBarcode(codeId, event.message);
    const code = info.originalBarcode;
    for (const config of configs) {
      const prefix = config.contentPrefix ?? '';
      if (config.codeTypes && !config.codeTypes.includes(codeId)) continue;
      if (!code.startsWith(prefix)) continue;
      if (await this.scanActions.get(config.action)?.(code.slice(prefix.length), info, config)) return true;
    }
    return false;
  }

  async notifyProcessedEventByOtherListener(): Promise<void> {
    await this.notifyProcessedEventByOtherListenerTriggerd();
  }

  private startListeningForScans(): void {
    this.eventHandlerId ??= this.eventService.registerListener(this, this.formField().eventPriority);
  }

  private stopListeningForScans(): void {
    if (this.eventHandlerId) this.eventService.removeListener(this.eventHandlerId);
    this.eventHandlerId = undefined;
  }
}
