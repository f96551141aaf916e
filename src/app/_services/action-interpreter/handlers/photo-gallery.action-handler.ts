import { Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { isDict, isString, toText } from '../../../_util/functions/values';
import { ClientStateService } from '../../client-state/client-state.service';
import { ActionHandler, ActionParams } from '../action-handler';

/** Where no type is named, and for types that have no current object, the job's photos are shown. */
const WITH_CURRENT_OBJECT = ['kez/Branch', 'kez/TourStop', 'kez/DeficiencyTicket'];

/** Shows the photos that were taken of an object. */
@Injectable({ providedIn: 'root' })
export class PhotoGalleryActionHandler implements ActionHandler {
  constructor(
    private readonly clientState: ClientStateService,
    private readonly router: Router,
    private readonly navigation: NavController,
  ) {}

  async executeAction(params: ActionParams): Promise<void> {
    const targetRef = params?.['targetRef'] ?? 'kez/ServiceJob';
    const id = targetRef === 'kez/Pin' ? idIn(params?.['targetObj']) : this.currentId(toText(targetRef));
    const targetId = id ? JSON.stringify(id) : undefined;
    const queryParams = { customBackUrl: this.router.url, targetRef, targetId };
    await this.navigation.navigateForward('/feature/photo-gallery', { queryParams });
  }

  private currentId(targetRef: string): unknown {
    const objRef = WITH_CURRENT_OBJECT.includes(targetRef) ? targetRef : 'kez/ServiceJob';
    return this.clientState.theState.value?.getKezIdForObjRef(objRef);
  }
}

/** A pin is never the current object: it comes with the action, as JSON. */
function idIn(json: unknown): unknown {
  const object: unknown = isString(json) && json ? JSON.parse(json) : undefined;
  return isDict(object) ? object['id'] : undefined;
}
