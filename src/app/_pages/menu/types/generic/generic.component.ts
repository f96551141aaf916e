/*
 * Gives the components that draw a menu their visible entries, the texts and badges of these, and
 * the handlers for tap and long press. Entries come in as an input and are filtered by their
 * visibility; subclasses arrange the result. A tap leads, by the kind of the entry, to a page with
 * a sub-menu, to a page for selecting an object, or to an action. Actions run inside a wrapper
 * that logs an error and shows it in an alert.
 */
import { computed, Directive, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslateService } from '@ngx-translate/core';
import type { MenuEntry } from '../../../../_model/menu-entry';
import { ActionInterpreterService } from '../../../../_services/action-interpreter/action-interpreter.service';
import { BadgesService } from '../../../../_services/badges/badges.service';
import { injectClientState } from '../../../../_services/client-state/inject-client-state';
import { ErrorService } from '../../../../_services/error-handler/error.service';
import { LoadingService } from '../../../../_services/loading/loading.service';
import { underIndicator } from '../../../../_services/loading/under-indicator';
import { LoggingService } from '../../../../_services/logging/logging.service';
import { PlaceholderParserService } from '../../../../_services/placeholder-parser/placeholder-parser.service';
import { instantText, loadedText } from '../../../../_services/texts/texts';
import { VisibilityService } from '../../../../_services/visibility/visibility.service';
import { convertStringBool } from '../../../../_util/functions/convert-string-bool';
import { toText } from '../../../../_util/functions/values';
import { MenuBadgeService } from './menu-badge.service';

/**
 * Subclasses log under this name as well.
 */
const NAME = 'GenericComponent';

/**
 * The last part of the text keys that textOf builds.
 */
type Line = 'TITLE' | 'SUBTITLE' | 'TEXT';

/** Base of what draws the entries of a menu: which are shown, what they say, and what a tap on them does. */
@Directive()
export abstract class GenericComponent {
  readonly menuItems = input<readonly MenuEntry[]>([]);

  private readonly actionInterpreter = inject(ActionInterpreterService);
  private readonly badgeService = inject(MenuBadgeService);
  private readonly errorService = inject(ErrorService);
  private readonly loadingService = inject(LoadingService);
  private readonly logger = inject(LoggingService);
  private readonly navigation = inject(NavController);
  private readonly placeholderParser = inject(PlaceholderParserService);
  private readonly translate = inject(TranslateService);
  private readonly visibilityService = inject(VisibilityService);

  /** In the addresses of its sub-menus. The browser's history knows them beyond a reload, so that none may come again. */
  private readonly id = crypto.randomUUID();
  /**
   * With requireSync the stream must emit at the moment of subscription, otherwise toSignal
   * throws. In return the signal has a value from the start.
   */
  private readonly badges = toSignal(inject(BadgesService).badges$, { requireSync: true });
  /** The state is one object that changes in place. */
  protected readonly state = injectClientState();

  /** The same list as long as the same entries are shown: a change of state that touches none redraws nothing. */
  protected readonly shownItems = computed(
    () => (this.state() ? this.menuItems().filter((entry) => this.isVisible(entry)) : []),
    { equal: (a, b) => a.length === b.length && a.every((entry, index) => entry === b[index]) },
  );

  /**
   * The initialiser reads loadingService, so it must stay below that field. An entry without an
   * action ends at once.
   */
  protected readonly executeAction = underIndicator(this.loadingService, async (entry: MenuEntry) => {
    const { action, label } = entry;
    if (!action) return;
    this.logger.log(NAME, '- Executing action', action.type, action.target);
    // A plain label is its own title; any other is a key, whose text is awaited before the action
    // starts.
    const title = label?.plaintext ? label.text : await loadedText(this.translate, toText(label?.text));
    await this.orReport('- Error executing Action:', () =>
      this.actionInterpreter.executeAction(action, title),
    );
  });

  /**
   * Any kind not named here is treated as an action, and a separator does nothing.
   */
  protected async menuClick(entry: MenuEntry): Promise<void> {
    if (entry.kind === 'submenu') await this.openSubMenu(entry);
    else if (entry.kind === 'objectmenu') await this.openObjectMenu(entry);
    else if (entry.kind !== 'separatoritem') await this.executeAction(entry);
  }

  /** @param event what a menu that the action may open stands at */
  protected async longPress(
    event: Event | undefined,
    { kind, action, longpressAction }: MenuEntry,
  ): Promise<void> {
    // Sub-menus and object menus do not react to a long press, even if they carry such an action.
    if (kind !== 'menuitem' || !longpressAction) return;
    this.logger.log(NAME, '- Long press', longpressAction.target);
    // Works on a copy, so that the entry of the menu stays unchanged. The last two names come
    // after the spread and win over equal ones in the entry. The action of a normal tap travels
    // along as JSON text.
    const params = { ...longpressAction.params, event, defaultClickAction: JSON.stringify(action) };
    await this.orReport('- Error executing LongPress Action:', () =>
      this.actionInterpreter.executeAction({ ...longpressAction, params }),
    );
    // Reached after a failed action too, because orReport has caught its error.
    await this.loadingService.dismissLoading();
  }

  /**
   * Reads both signals at the time of the call, so a template or computed signal that uses it
   * follows changes of badges and state.
   */
  protected badgeOf({ badge }: MenuEntry): string {
    return this.badgeService.textOf(badge, this.badges(), this.state());
  }

  protected textOf(entry: MenuEntry, line: Line): string {
    const { label } = entry;
    if (!label) return '';
    // A plain label has a title only; the other two lines stay empty.
    if (convertStringBool(label.plaintext)) return line === 'TITLE' ? label.text : '';
    const params = this.placeholderParser.parseMenuParams(entry);
    // The label 'STOPS' and the line 'SUBTITLE' give the key 'MENU.STOPS.SUBTITLE', filled with
    // the parameters that the parser finds for the entry.
    return instantText(this.translate, `MENU.${label.text}.${line}`, params);
  }

  /**
   * The entries travel in the address as JSON, so the page that opens can build its menu from the
   * address alone. Without a type it becomes a grid, and without entries the list is '[]'.
   */
  private async openSubMenu({ label, type, submenu = [] }: MenuEntry): Promise<void> {
    // At the address of an open page the toolkit goes back to that one and closes all above it, such as a job's menu.
    await this.navigation.navigateForward(`/feature/submenu;from=${this.id}`, {
      queryParams: {
        name: label?.text,
        plaintext: label?.plaintext,
        type: type || 'homescreen',
        menuItems: JSON.stringify(submenu),
      },
    });
  }

  private async openObjectMenu({ objecttype, type, level, submenu = [] }: MenuEntry): Promise<void> {
    // Level 2 leads to '/feature/objectselectlvl2' and passes 'lvl2' on as the level. Without a
    // level, or with 0, the path has no suffix and the parameter is empty.
    const suffix = level ? `lvl${level}` : '';
    await this.navigation.navigateForward(`/feature/objectselect${suffix}`, {
      queryParams: {
        // Servers write it both ways.
        objecttype: objecttype === 'kez/Servicejob' ? 'kez/ServiceJob' : objecttype,
        type: type || 'homescreen',
        menuItems: JSON.stringify(submenu),
        level: suffix,
      },
    });
  }

  /**
   * An entry without a condition is shown.
   */
  private isVisible({ visibility }: MenuEntry): boolean {
    return !visibility || this.visibilityService.evaluate(visibility);
  }

  /**
   * Takes a function instead of a promise, so that an exception thrown before there is a promise
   * is caught as well. After the alert the caller carries on as if the run had succeeded.
   */
  private async orReport(message: string, run: () => Promise<void>): Promise<void> {
    try {
      await run();
    } catch (error) {
      this.logger.error(NAME, message, error);
      await this.errorService.showErrorAlert(
        await loadedText(this.translate, 'PAGE.GENERIC-MENU.ERROR.ACTION'),
        error,
      );
    }
  }
}
