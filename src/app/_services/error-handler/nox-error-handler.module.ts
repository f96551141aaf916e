import { NgModule, Type } from '@angular/core';
import { NOXErrorHandler } from './nox-error-handler';
import { NOXErrorHandlerService } from './nox-error-handler.service';
import { RestErrorHandler } from './rest-error-handler';

/** In the order in which they are asked: the first that answers wins. */
const ERROR_HANDLERS: Type<NOXErrorHandler>[] = [RestErrorHandler];

@NgModule({
  providers: [
    NOXErrorHandlerService,
    ...ERROR_HANDLERS.map((handler) => ({ provide: NOXErrorHandler, useExisting: handler, multi: true })),
  ],
})
export class NOXErrorHandlerModule {}
