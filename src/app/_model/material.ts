import { numberList } from '../_util/functions/number-list';
import { isTrue, member, readOnly, withDatabagProperties } from './databag-properties';
import type { Databag } from './kez-object';
import { objectId, ServerRecordOf } from './kez-record';

/** A code on the article, such as a GTIN. */
export interface ItemIdentifier {
  label?: string;
  /** The kind of code, such as "EAN13". */
  syscode?: string;
}

/** An article of the catalogue. */
export class Material extends withDatabagProperties({
  /** Sold by weight. */
  isweighingmaterial: member<boolean | string>('isweighingmaterial'),
  /** Forms show amounts multiplied by it. */
  puamount: member<number>('puamount'),
  weightTolerance: member<number>('weighttolerance'),
  isorganic: member<boolean | string>('isorganic'),
  puinfo: member<string>('puinfo'),
  taxcode: member<string>('taxcode'),
  countryoforigin: member<string>('countryoforigin'),
  categoryname: member<string>('categoryname'),
  additionalinfotext: member<string>('additionalinfotext'),
  additionalinfotextHtml: member<string>('additionalinfotexthtml'),
  subgroupname: member<string>('subgroupname'),
  extid2: member<string>('extid2'),
  /** Stands for all articles that the catalogue lacks. */
  isPlaceholderMaterial: member('isplaceholdermaterial', isTrue),
  /** Ids of the attached files that show the article. */
  articleImages: readOnly(member('articleimages', numberList)),
  sortKey: member<string>('sortkey'),
  itemIdentifiers: readOnly(member<ItemIdentifier[]>('itemidentifier')),
  isExternal: readOnly(member('isexternal', isTrue)),
  isDeposit: readOnly(member('isdeposit', isTrue)),
}) {
  unit?: string | undefined;
  groupid?: string | undefined;
  name?: string | undefined;
  searchkey?: string | undefined;
  /** The customer's number of the article. */
  extid?: string | undefined;
  costcenter?: number | undefined;
  wtrelevant = true;

  static fromDto(
    dto: Omit<ServerRecordOf<Material>, 'wtrelevant'> & { wtrelevant?: boolean | null | undefined },
    databag?: Databag,
  ): Material {
    const material = new Material(objectId(dto, 'kez/Material'), dto.label);
    material.unit = dto.unit;
    material.groupid = dto.groupid;
    material.name = dto.name;
    material.searchkey = dto.searchkey;
    material.extid = dto.extid;
    material.costcenter = dto.costcenter;
    material.wtrelevant = dto.wtrelevant ?? true;
    return material.withDatabag(databag ?? dto);
  }

  /** Whether a scanned code stands on the article. `gtin` has no leading zeros. */
  isIdentifiedBy({ gtin, syscode }: { gtin: string; syscode: string }): boolean {
    return (this.itemIdentifiers ?? []).some((code) => code.label === gtin && code.syscode === syscode);
  }
}
