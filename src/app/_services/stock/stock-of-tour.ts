/*
 * Turns the order items of a tour into a stock with a single place. Items of one article that the
 * catalogue knows are gathered into one stock item, and the others stay apart. Once the groups are
 * complete, the correction is looked up for each by the id of its first item's material.
 */
import type { Material } from '../../_model/material';
import type { OrderItem } from '../../_model/order-item';
import { Stock, StockItem, StockPlace } from '../../_model/stock';
import { toAmount } from '../../_util/functions/to-amount';
import { toText } from '../../_util/functions/values';
import type { MaterialsService } from '../materials/materials.service';
import type { StockCorrection } from './stock.service';

/** Works out what the vehicle carries from the order items of its tour. */
export function stockOfTour(
  orderItems: readonly OrderItem[],
  corrections: readonly StockCorrection[],
  materials: Pick<MaterialsService, 'getMaterialById' | 'getUnknownMaterialPlaceholder'>,
): Stock {
  const entries: { label: string; material: Material | undefined; orderItems: OrderItem[] }[] = [];
  // Holds the same array as the entry, so a later push here also reaches the entry. Two items of
  // article 5 thus give one entry with both, at the place of the first.
  const byMaterial = new Map<unknown, OrderItem[]>();
  for (const item of orderItems) {
    const { material: ordered } = item;
    if (!ordered) continue;
    const listed = byMaterial.get(ordered.id.kezId);
    if (listed) {
      listed.push(item);
      continue;
    }
    const known = materials.getMaterialById(ordered.id);
    const material = known ?? materials.getUnknownMaterialPlaceholder();
    const entry = { label: ordered.label, material, orderItems: [item] };
    entries.push(entry);
    // Articles that the catalogue lacks are not the same only because the same placeholder stands for them.
    if (known && !known.isPlaceholderMaterial) byMaterial.set(ordered.id.kezId, entry.orderItems);
  }
  const items = entries.map(
    (entry) =>
      new StockItem({
        ...entry,
        correction: correctionOf(corrections, entry.orderItems[0]?.material?.id.kezId),
      }),
  );
  return new Stock([new StockPlace(Stock.localAppStockId, 'AppStock', items)]);
}

function correctionOf(corrections: readonly StockCorrection[], matId: unknown): number | undefined {
  // Compared as text, so a correction for '5' also meets article 5. Without one the result is
  // undefined.
  return toAmount(corrections.find((correction) => toText(correction.matId) === toText(matId))?.amt);
}
