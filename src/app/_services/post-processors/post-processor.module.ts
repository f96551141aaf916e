/*
 * Registers the post-processors under the one token PostProcessor, so that whoever injects it gets
 * them together as an array. Angular fills that array in the order of the providers, which is why
 * the constant list decides the order of the runs. A new post-processor has to be added to that
 * list, since being injectable by its own class does not put it under the token.
 */
import { NgModule, Type } from '@angular/core';
import { AddOrderItemsPostProcessor } from './add-order-items.post-processor';
import { AlternativeOrderItemsPostProcessor } from './alternative-order-items.post-processor';
import { AssignCargoItemsPostProcessor } from './assign-cargo-items.post-processor';
import { CargoItemsFormFieldPostProcessor } from './cargo-items-form-field.post-processor';
import { DeficiencyPostProcessor } from './deficiency.post-processor';
import { DrivingSalesPostProcessor } from './driving-sales.post-processor';
import { JobGroupCargoItemsFormFieldPostProcessor } from './job-group-cargo-items-form-field.post-processor';
import { LoadCargoItemsPostProcessor } from './load-cargo-items.post-processor';
import { MoveToTourFormFieldPostProcessor } from './move-to-tour-form-field.post-processor';
import { OrderItemChecklistPostProcessor } from './order-item-checklist.post-processor';
import { PaymentFormFieldPostProcessor } from './payment-form-field.post-processor';
import { PostProcessor } from './post-processor';
import { StockChecklistPostProcessor } from './stock-checklist.post-processor';
import { UnannouncedReturnsPostProcessor } from './unannounced-returns.post-processor';
import { UpdateModelObjectPostProcessor } from './update-model-object.post-processor';

/** In the order in which they run. */
const POST_PROCESSORS: readonly Type<PostProcessor>[] = [
  UpdateModelObjectPostProcessor,
  DeficiencyPostProcessor,
  MoveToTourFormFieldPostProcessor,
  CargoItemsFormFieldPostProcessor,
  PaymentFormFieldPostProcessor,
  JobGroupCargoItemsFormFieldPostProcessor,
  DrivingSalesPostProcessor,
  LoadCargoItemsPostProcessor,
  AssignCargoItemsPostProcessor,
  OrderItemChecklistPostProcessor,
  AddOrderItemsPostProcessor,
  AlternativeOrderItemsPostProcessor,
  StockChecklistPostProcessor,
  UnannouncedReturnsPostProcessor,
];

/**
 * With useExisting the token leads to the instance already provided for the class, where useClass
 * would create a second one. Without multi each entry would replace the one before it, and just
 * the last, UnannouncedReturnsPostProcessor, would remain.
 */
@NgModule({
  providers: POST_PROCESSORS.map((postProcessor) => ({
    provide: PostProcessor,
    useExisting: postProcessor,
    multi: true,
  })),
})
export class PostProcessorModule {}
