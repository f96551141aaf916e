import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { ObjectResolver } from '../../_util/functions/label-format';
import { NLSTranslatePipe } from '../../_util/nls-translate.pipe';
import { BranchesService } from '../branches/branches.service';
import { CarsService } from '../cars/cars.service';
import { LoggingService } from '../logging/logging.service';

type Lookup = (id: KEZObjectId) => KEZObject | undefined;

/** Turns the id of an object back into the loaded object. */
@Injectable({ providedIn: 'root' })
export class ObjectResolverService implements ObjectResolver {
  readonly nlsPipe: NLSTranslatePipe;

  private readonly lookups = new Map<string, Lookup>([
    ['kez/Branch', (id) => this.branchesService.getBranchById(id)],
    ['kez/Car', (id) => this.carsService.getCarById(id)],
  ]);

  constructor(
    private readonly logger: LoggingService,
    readonly translate: TranslateService,
    private readonly branchesService: BranchesService,
    private readonly carsService: CarsService,
  ) {
    this.nlsPipe = new NLSTranslatePipe(translate);
  }

  getObject(id: KEZObjectId | undefined): KEZObject | undefined {
    this.logger.log('getObject called for id', id?.kezId, id?.secondaryId, id?.objRef);
    const lookup = id && this.lookups.get(id.objRef);
    if (lookup) return lookup(id);
    this.logger.warn('object resolving for obj of typ', id?.objRef, 'not implemented');
    return undefined;
  }
}
