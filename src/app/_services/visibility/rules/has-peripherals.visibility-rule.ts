/*
 * Shows an entry while the list of peripherals is not empty. It reads the current value of the
 * stream, so the answer follows the latest list.
 */
import { Injectable } from '@angular/core';
import { PeripheralsService } from '../../peripherals/peripherals.service';
import { VisibilityRuleService } from '../visibility-rule.service';

@Injectable({ providedIn: 'root' })
export class HasPeripheralsVisibilityService extends VisibilityRuleService {
  readonly name = 'hasPeripherals';

  constructor(private readonly peripheralsService: PeripheralsService) {
    super();
  }

  isVisible(): boolean {
    return this.peripheralsService.peripherals$.value.length > 0;
  }
}
