/*
 * Makes the abstract ActionInterpreterService another name for the
 * GeneralActionInterpreterService, so that callers depend on the abstract class alone.
 */
import { NgModule } from '@angular/core';
import { ActionInterpreterService } from './action-interpreter.service';
import { GeneralActionInterpreterService } from './general-action-interpreter.service';

/**
 * With useExisting both tokens give one instance. useClass would build a second interpreter for
 * whoever injects the general one by its own name.
 */
@NgModule({
  providers: [{ provide: ActionInterpreterService, useExisting: GeneralActionInterpreterService }],
})
export class ActionInterpreterModule {}
