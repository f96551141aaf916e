import { Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslateService } from '@ngx-translate/core';
import type { DataListItem } from '../../_model/data-list-item';
import type { KEZObject } from '../../_model/kez-object';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { BadgesService } from '../../_services/badges/badges.service';
import { BranchesService } from '../../_services/branches/branches.service';
import { toText } from '../../_util/functions/values';
import { isFinished, StopHolder } from './stop-holder';

const CHECKLIST_COLOURS = { STARTED: 'warning', FINISHED: 'primary' };

/** Tells what the list shows of a stop. */
@Injectable({ providedIn: 'root' })
export class StopItemsService {
  constructor(
    private readonly appParameterService: AppParameterService,
    private readonly badgesService: BadgesService,
    private readonly branchesService: BranchesService,
    private readonly navigation: NavController,
    private readonly translate: TranslateService,
  ) {}

  toItem(holder: StopHolder): DataListItem {
    const { stop, sjobs } = holder;
    const branches = uniqueById(sjobs.map(({ leadingBranch }) => leadingBranch)).map(
      ({ id }) => this.branchesService.getBranchById(id)?.displayLabel ?? '',
    );
    const locations = uniqueById(sjobs.map(({ location }) => location)).map(({ label }) => label);
    const lines = [
      this.isOn('kezmc.view.stop-menu.show-cashing-info') && this.text(stop.cashingTranslationKey),
      stop.calculateDeliveryWindow(sjobs),
      stop.fetchDeliveryNotes(sjobs),
    ].flatMap((line) => line || []);
    const isJoined = this.isOn('kezmc.view.stop-menu.concat-all-branches');
    const join = (values: string[], separator: string) =>
      isJoined ? values.join(separator) : (values[0] ?? '');
    return {
      id: holder,
      title: join(branches, ' / '),
      subtitle: join([...new Set(locations)], ' / '),
      text: join([...new Set(lines)], '<br/>'),
      leftIcon: 'map-marker-alt',
      leftIconLibrary: 'fontawesome',
      leftIconSize: 'large',
      leftIconColor: this.colourOf(holder) ?? 'medium',
      leftIconClick: () => this.showOnMap(holder),
      rightIcon: 'chevron-forward',
    };
  }

  /** How far the driver has come with the goods of the stop. */
  private colourOf(holder: StopHolder): string | undefined {
    if (isFinished(holder)) return 'primary';
    const state = this.badgesService.badges$.value.orderitemcheckliststate?.[holder.stop.getDynFormDataKey()];
    return state && CHECKLIST_COLOURS[state];
  }

  private async showOnMap({ stop }: StopHolder): Promise<void> {
    await this.navigation.navigateForward('/feature/map', {
      queryParams: { requestedObj: JSON.stringify(stop.id) },
    });
  }

  private isOn(key: string): boolean {
    return this.appParameterService.appParameters$.value?.getBooleanParameter(key, true) ?? true;
  }

  private text(key: string): string {
    return key && toText(this.translate.instant(key) as unknown);
  }
}

function uniqueById(objects: (KEZObject | undefined)[]): KEZObject[] {
  const unique = new Map<unknown, KEZObject>();
  for (const object of objects)
    if (object?.id.kezId && !unique.has(object.id.kezId)) unique.set(object.id.kezId, object);
  return [...unique.values()];
}
