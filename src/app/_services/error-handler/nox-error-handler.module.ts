/*
 * Sets the order of the error handlers and provides them as one list to the service that asks
 * them.
 */
import { NgModule, Type } from '@angular/core';
import { FormFieldErrorHandler } from '../form-engine/form-field-error-handler';
import { BarcodeServiceErrorHandler } from '../barcode/barcode-service-error-handler';
import { ExtFileErrorErrorHandler } from '../ext-files/ext-file-error-error-handler';
import { ImageErrorHandler } from '../image/image-error-handler';
import { LocationErrorHandler } from '../location/location-error-handler';
import { ExplainedErrorHandler } from './explained-error-handler';
import { PeripheralErrorHandler } from '../peripherals/peripheral-error-handler';
import { TerminalErrorHandler } from '../peripherals/terminal-error-handler';
import { NOXErrorHandler } from './nox-error-handler';
import { NOXErrorHandlerService } from './nox-error-handler.service';
import { RestErrorHandler } from './rest-error-handler';

/** In the order in which they are asked: the first that answers wins. */
const ERROR_HANDLERS: Type<NOXErrorHandler>[] = [
  LocationErrorHandler,
  ExtFileErrorErrorHandler,
  FormFieldErrorHandler,
  RestErrorHandler,
  ExplainedErrorHandler,
  PeripheralErrorHandler,
  TerminalErrorHandler,
  ImageErrorHandler,
  BarcodeServiceErrorHandler,
];

/**
 * With multi, the entries gather under the one token in the order of the array, which is what
 * makes the order above count. With useExisting, the list holds the instance the injector has for
 * each class instead of a second one. RestErrorHandler thus sees a reply with a status and a body
 * before ExplainedErrorHandler tests its text.
 */
@NgModule({
  providers: [
    NOXErrorHandlerService,
    ...ERROR_HANDLERS.map((handler) => ({ provide: NOXErrorHandler, useExisting: handler, multi: true })),
  ],
})
export class NOXErrorHandlerModule {}
