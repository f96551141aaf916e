import { computed, Injectable, Signal, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import type { KEZObject } from '../../../_model/kez-object';
import type { Material } from '../../../_model/material';
import type { SearchableAbstractFormField } from '../../../_services/form-engine/searchable-abstract-form-field';
import { MaterialsService } from '../../../_services/materials/materials.service';
import { sortedByText } from '../../../_util/functions/sorted-by-text';
import { isValueSet, toText } from '../../../_util/functions/values';
import { NLSTranslatePipe } from '../../../_util/nls-translate.pipe';
import type { Suggestion } from '../../kezauto-complete/suggestions';

type SearchTexts = Pick<
  SearchableAbstractFormField,
  'hasCustomSearchLabel' | 'getSearchLabel' | 'getSearchKeywords'
>;

interface CatalogueSearch extends SearchTexts {
  /** Only articles of this group are offered. */
  readonly restrictToGroupId?: string | undefined;
}

/** What the search of a field offers, under the texts of its definition or else the given ones. */
export function suggestionsOf<T extends KEZObject>(
  objects: readonly T[],
  field: SearchTexts,
  defaultText: (object: T) => string = ({ label }) => label,
): Suggestion<T>[] {
  return objects.map((object) => customize({ object, ...sameText(defaultText(object)) }, field));
}

/**
 * How a field offers the articles of the catalogue: "translated" with number, name and search key in the user's language,
 * "sorted" the same by their sort keys, "described" untranslated and with their further information.
 */
export type CatalogueView = 'translated' | 'sorted' | 'described';

/**
 * The articles for the searches of fields. Their texts are put together once for each catalogue and language, when the
 * first search is opened: there may be 50,000.
 */
@Injectable({ providedIn: 'root' })
export class MaterialSuggestions {
  private readonly views: Readonly<Record<CatalogueView, Signal<readonly Suggestion<Material>[]>>>;

  constructor(materials: MaterialsService, translate: TranslateService) {
    const forEver = { requireSync: true, manualCleanup: true } as const;
    const catalogue = toSignal(materials.materials$, forEver);
    const onTheMove = toSignal(materials.materialsOnTheMove$, forEver);
    const texts = new NLSTranslatePipe(translate);
    const translated = computed(() =>
      catalogue().map((object) => {
        const { extid, label, searchkey, id } = object;
        const parts = [extid, label, searchkey].map((part) => texts.transform(part, id.kezId, id.objRef));
        return { object, ...sameText(joined(parts)) };
      }),
    );
    this.views = {
      translated,
      sorted: computed(() => {
        const hasKey = ({ object }: Suggestion<Material>) => !!object.sortKey;
        return [
          ...sortedByText(translated().filter(hasKey), ({ object }) => object.sortKey),
          ...translated().filter((suggestion) => !hasKey(suggestion)),
        ];
      }),
      described: computed(() => {
        const bold = new Set<unknown>(onTheMove());
        return catalogue().map((object) => {
          const { extid, label, searchkey, additionalinfotext, id } = object;
          const text = joined([extid, label, searchkey, additionalinfotext]);
          return { object, bold: bold.has(id.kezId), ...sameText(text) };
        });
      }),
    };
  }

  /**
   * For the input `data` of the search. The list stays as it is when the catalogue changes: nothing moves under the user's
   * finger.
   */
  offer(
    field: () => CatalogueSearch,
    view: CatalogueView,
    isOffered: (material: Material) => boolean = () => true,
  ): () => readonly Suggestion<Material>[] {
    const isInGroup = ({ groupid }: Material) => {
      const { restrictToGroupId: group } = field();
      return !isValueSet(group) || toText(groupid) === group;
    };
    let offered: readonly Suggestion<Material>[] | undefined;
    return () =>
      (offered ??= untracked(this.views[view])
        .filter(({ object }) => isInGroup(object) && isOffered(object))
        .map((suggestion) => customize(suggestion, field())));
  }
}

function customize<T extends KEZObject>(suggestion: Suggestion<T>, field: SearchTexts): Suggestion<T> {
  if (!field.hasCustomSearchLabel) return suggestion;
  const { object, name } = suggestion;
  return {
    ...suggestion,
    name: field.getSearchLabel(object, name),
    searchfield: field.getSearchKeywords(object, name),
  };
}

function sameText(text: string) {
  return { name: text, searchfield: text };
}

function joined(parts: readonly (string | undefined)[]): string {
  return parts.filter(Boolean).join(' - ');
}
