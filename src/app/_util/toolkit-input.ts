import { LoggingService } from '../_services/logging/logging.service';

/** The toolkit's text fields, as far as the input behaviours use them. */
export interface ToolkitInput extends HTMLElement {
  name: string;
  value?: string | number | null;
  getInputElement(): Promise<HTMLInputElement | HTMLTextAreaElement>;
}

/** Never fails: an input behaviour must not stop the user's input. */
export async function withInnerInput(
  field: ToolkitInput,
  logger: LoggingService,
  work: (input: HTMLInputElement | HTMLTextAreaElement) => void,
): Promise<void> {
  try {
    const isNative = field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement;
    work(isNative ? field : await field.getInputElement());
  } catch (error) {
    logger.error('Cannot convert host element to input element', field.name, '-', error);
  }
}
