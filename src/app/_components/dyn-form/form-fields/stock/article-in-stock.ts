import { Material } from '../../../../_model/material';
import type { StockItem } from '../../../../_model/stock';
import { compareCodes } from '../../../../_util/functions/compare-codes';

/** What lies in the vehicle of one article. */
export interface ArticleInStock {
  readonly item: StockItem;
  /** What the catalogue has, even if only a placeholder, or else what the order says. */
  readonly article: Material;
}

export function articleInStock(item: StockItem): ArticleInStock {
  const ordered = item.orderItems[0]?.material;
  const article =
    item.material ?? Material.fromDto({ id: ordered?.id.kezId, label: ordered?.label ?? item.label });
  return { item, article };
}

/** The way the goods lie in the warehouse. Whatever has no group comes first. */
export function byGroup({ article: a }: ArticleInStock, { article: b }: ArticleInStock): number {
  return (
    compareCodes(a.groupid ?? '', b.groupid ?? '') || compareCodes(a.subgroupname ?? '', b.subgroupname ?? '')
  );
}
