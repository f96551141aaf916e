import type { LabelFormatSettings } from '../../_model/label-format-settings';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { whenSettled } from '../initialize/when-settled';

/** How lists show the objects of one type. */
export class TypeLabels {
  constructor(
    private readonly appParameterService: AppParameterService,
    private readonly objRef: string,
  ) {}

  get current(): LabelFormatSettings | undefined {
    return this.appParameterService.getFormatLabelForObject(this.objRef);
  }

  /** At the start of the app the parameters are read at the same time as the objects that they format. */
  async whenLoaded(): Promise<LabelFormatSettings | undefined> {
    await whenSettled(this.appParameterService);
    return this.current;
  }
}
