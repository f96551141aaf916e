/*
 * Runs the post-processors that a submission calls for and gathers the values they return in one
 * list. The form's elements come first, in their own order, each given to the processor of its
 * type. Then each processor whose name is a filled field runs without an element. Every step is
 * awaited before the next, so a later one can build on what an earlier one stored, and an error
 * ends the run.
 */
import { Inject, Injectable } from '@angular/core';
import { toText } from '../../_util/functions/values';
import type { XmlElement } from '../../_util/functions/xml-element';
import { LoggingService } from '../logging/logging.service';
import type { RemoteActionDataValue } from '../../_model/remote-action-data-value';
import { PostProcessor, Submission } from './post-processor';

const NAME = 'GeneralPostProcessorService';

/** Applies a submitted form to the device's own data, one step after the other. */
@Injectable({ providedIn: 'root' })
export class GeneralPostProcessorService {
  constructor(
    private readonly logger: LoggingService,
    @Inject(PostProcessor) private readonly postProcessors: readonly PostProcessor[],
  ) {}

  /** First what the form asks for, then what its fields do. */
  async handlePostProcessors(submission: Submission): Promise<RemoteActionDataValue[]> {
    const elements = submission.form.form.child('postprocessors')?.children('postprocessor') ?? [];
    const updates = await this.iterateOverPostProcessorsArray(elements, submission);
    // The order is that of the injected list, not that of the fields.
    for (const postProcessor of this.postProcessors)
      if (submission.formData[postProcessor.name])
        updates.push(...(await postProcessor.postProcess(submission)));
    return updates;
  }

  private async iterateOverPostProcessorsArray(
    elements: readonly XmlElement[],
    submission: Submission,
  ): Promise<RemoteActionDataValue[]> {
    const updates: RemoteActionDataValue[] = [];
    for (const element of elements) {
      const type = toText(element.value('type'));
      // An element of an unknown type is logged and skipped, and the next ones still run.
      const postProcessor = this.postProcessors.find(({ name }) => name === type);
      this.logger.log(NAME, '- the form asks for', type, postProcessor ? '' : 'which does not exist');
      if (postProcessor) updates.push(...(await postProcessor.postProcess(submission, element)));
    }
    return updates;
  }
}
