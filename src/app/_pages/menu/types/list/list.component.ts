/*
 * Hands the visible entries of a menu to the data list as groups of rows, along with a map of the
 * options for swiping. Separators divide the groups, and a click on a row goes to the tap handler
 * of the base class. A row finds its option by the position of its entry in shownItems, written as
 * text, so both sides must count in that same list.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import { DataListComponent } from '../../../../_components/data-list/data-list.component';
import type { DataListGroup, DataListItem, SlidingOption } from '../../../../_model/data-list-item';
import type { MenuEntry } from '../../../../_model/menu-entry';
import { instantText } from '../../../../_services/texts/texts';
import { toText } from '../../../../_util/functions/values';
import { GenericComponent } from '../generic/generic.component';

/**
 * An entry of a kind that is not listed here gets no row.
 */
const KINDS = ['menuitem', 'submenu', 'objectmenu', 'separatoritem'];

/** A menu as a list. What a long press does in the grid is offered when a row is swiped open. */
@Component({
  selector: 'app-list',
  template: `<app-data-list [groupedItems]="groups()" [slidingOptions]="slidingOptions()"
    ><ng-content
  /></app-data-list>`,
  styles: ':host { display: block; height: 100%; }',
  imports: [DataListComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListComponent extends GenericComponent {
  /**
   * The base class keeps its translate service private, so this class needs a field of its own
   * under another name.
   */
  private readonly texts = inject(TranslateService);
  /**
   * Read by the groups so that their texts are built again in the new language.
   */
  private readonly textsChange = toSignal(this.texts.onLangChange);

  protected readonly groups = computed(() => {
    this.textsChange();
    // Starts with one group, so that entries before the first separator have a place and at(-1)
    // finds a group. The entries A, separator, B, C give the groups [A] and [B, C]; a separator at
    // the start leaves the first group empty.
    const groups: DataListGroup[] = [{ items: [] }];
    for (const entry of this.shownItems())
      if (entry.kind === 'separatoritem') groups.push({ title: ' ', background: entry.color, items: [] });
      else if (KINDS.includes(entry.kind)) groups.at(-1)?.items.push(this.toItem(entry));
    return groups;
  });

  /** Each entry has its own: two may do the same in another way. */
  protected readonly slidingOptions = computed(
    () =>
      new Map(
        this.shownItems().flatMap((entry, index): [string, SlidingOption][] => {
          // Skipped entries still count in the index. If only the third entry has a long press,
          // its key is '2', the same that toItem works out with indexOf.
          if (entry.kind !== 'menuitem' || !entry.longpressAction) return [];
          const { color, icon, label } = entry.longpressAction.params ?? {};
          return [
            [
              String(index),
              {
                text: label ? instantText(this.texts, `MENU.${toText(label)}.TITLE`) : '',
                color: toText(color) || 'dark',
                icon: toText(icon) || 'alert-circle',
                // There is no event to pass on from here, so the action runs without a place to
                // open a menu at.
                onClick: () => this.longPress(undefined, entry),
              },
            ],
          ];
        }),
      ),
  );

  private toItem(entry: MenuEntry): DataListItem {
    // Separators do not get this far, so what is no plain item is a sub-menu or an object menu and
    // shows an arrow for the page that it opens.
    const isMenu = entry.kind !== 'menuitem';
    return {
      id: entry,
      title: this.textOf(entry, 'TITLE'),
      subtitle: this.textOf(entry, 'SUBTITLE'),
      text: this.textOf(entry, 'TEXT'),
      leftIcon: entry.icon,
      leftIconLibrary: entry.iconLibrary,
      leftIconSize: 'large',
      rightIcon: isMenu ? 'chevron-forward' : undefined,
      note: this.badgeOf(entry),
      noteType: 'badge',
      noteColor: entry.badge?.color,
      startSlidingOptions: entry.longpressAction ? [String(this.shownItems().indexOf(entry))] : [],
      click: () => this.menuClick(entry),
    };
  }
}
