import { NgModule, Type } from '@angular/core';
import { CargoItemsFormFieldPostProcessor } from './cargo-items-form-field.post-processor';
import { DeficiencyPostProcessor } from './deficiency.post-processor';
import { JobGroupCargoItemsFormFieldPostProcessor } from './job-group-cargo-items-form-field.post-processor';
import { MoveToTourFormFieldPostProcessor } from './move-to-tour-form-field.post-processor';
import { PaymentFormFieldPostProcessor } from './payment-form-field.post-processor';
import { PostProcessor } from './post-processor';
import { UpdateModelObjectPostProcessor } from './update-model-object.post-processor';

/** In the order in which they run. */
const POST_PROCESSORS: readonly Type<PostProcessor>[] = [
  UpdateModelObjectPostProcessor,
  DeficiencyPostProcessor,
  MoveToTourFormFieldPostProcessor,
  CargoItemsFormFieldPostProcessor,
  PaymentFormFieldPostProcessor,
  JobGroupCargoItemsFormFieldPostProcessor,
];

@NgModule({
  providers: POST_PROCESSORS.map((postProcessor) => ({
    provide: PostProcessor,
    useExisting: postProcessor,
    multi: true,
  })),
})
export class PostProcessorModule {}
