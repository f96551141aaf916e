/*
 * Answers what a form row can show about its article: an information text, images and the way to
 * the photos. The methods that need the article read "matid" from the row, turn it into an object
 * id and look that up in the loaded catalogue. Two app parameters decide whether photos are
 * offered. Nothing is kept between calls, so an answer follows the catalogue and the parameters of
 * that moment.
 */
import { Injectable } from '@angular/core';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { Material } from '../../_model/material';
import { isUndefinedOrNull, toText } from '../../_util/functions/values';
import { ActionInterpreterService } from '../action-interpreter/action-interpreter.service';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { LoggingService } from '../logging/logging.service';
import { MaterialsService } from './materials.service';

const NAME = 'MaterialInfoService';
const PHOTOS = 'kezmc.formcontrols.matinfo.photodoc';

/** A row of a form whose value "matid" names an article. */
export interface MaterialRow {
  valueAt(name: 'matid'): unknown;
}

/** What the rows of a form can tell about their article. Nothing for a row whose article is not on the device. */
@Injectable({ providedIn: 'root' })
export class MaterialInfoService {
  constructor(
    private readonly logger: LoggingService,
    private readonly materials: MaterialsService,
    private readonly appParameters: AppParameterService,
    private readonly actionInterpreter: ActionInterpreterService,
  ) {}

  showMatInfoArticleImages(): boolean {
    return this.isOn(`${PHOTOS}.show`);
  }

  showMatInfoPhotoCreate(): boolean {
    return this.isOn(`${PHOTOS}.allowcreate`);
  }

  /** Whether the row offers the information at all. */
  matHasInfoHTML(row: MaterialRow): boolean {
    if (!this.idOf(row)) return false;
    // Either switch is enough, even for an article that is not on the device: row 9 gives true
    // here while photos are on.
    if (this.showMatInfoArticleImages() || this.showMatInfoPhotoCreate()) return true;
    // Reached only with both switches off; then the article has to be found and have a text of its
    // own.
    return Boolean(this.find(row)?.additionalinfotextHtml);
  }

  /** Markup of the server: show it through `appMarkup`. */
  getMatInfoHTML(row: MaterialRow, defaultText: string): string {
    const material = this.find(row);
    // An unknown article gives '' and not the default, which is kept for a known article without a
    // text.
    return material ? material.additionalinfotextHtml || defaultText : '';
  }

  /** The ids of the article's images. */
  getArticleImageLinks(row: MaterialRow): string[] {
    return this.find(row)?.articleImages.map(String) ?? [];
  }

  async startMatInfoPhotoDocu(row: MaterialRow): Promise<void> {
    const material = this.find(row);
    // `matHasInfoHTML` can be true for an unknown article, so this check is needed before its id
    // is used.
    if (!material) return;
    const params = { targetRef: 'kez/Material', obiId: JSON.stringify(material.id) };
    await this.actionInterpreter.executeAction({ type: 'navigation', target: 'photodocu', params });
  }

  private find(row: MaterialRow): Material | undefined {
    const id = this.idOf(row);
    const material = this.materials.getMaterialById(id);
    // A row without an id was already reported by `idOf`, so this does not warn a second time.
    if (id && !material) this.logger.warn(NAME, '- the article is not on the device', id.kezId);
    return material;
  }

  private idOf(row: MaterialRow): KEZObjectId | undefined {
    const id = row.valueAt('matid');
    // The lookup compares ids exactly, so a form value '2' has to become the number 2 first.
    if (!isUndefinedOrNull(id)) return { kezId: Number(toText(id)), objRef: 'kez/Material' };
    this.logger.warn(NAME, '- the row names no article');
    return undefined;
  }

  private isOn(parameter: string): boolean {
    // While no parameters are there, the switch counts as on.
    return this.appParameters.appParameters$.value?.getBooleanParameter(parameter, true) ?? true;
  }
}
