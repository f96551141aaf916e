import type { MaterialsService } from '../materials/materials.service';
import { isValueSet, toText } from '../../_util/functions/values';
import type { ControlGroup } from './controls/control-group';

/** The row of a scanned article. The first one decides, even when it takes no more. */
export function rowOfArticle(
  rows: readonly ControlGroup[],
  code: { readonly gtin: string; readonly syscode: string },
  materials: Pick<MaterialsService, 'getMaterialById'>,
): ControlGroup | undefined {
  return rows.find((row) => {
    const id = row.valueAt('matid');
    if (!isValueSet(id)) return false;
    const material = materials.getMaterialById({ kezId: Number(toText(id)), objRef: 'kez/Material' });
    return material?.isIdentifiedBy(code);
  });
}
