/*
 * Puts together the text of a toolbar slot from an optional label and an optional content, and
 * picks the colour of a toolbar. The text goes into the slot itself, so callers read viewLabel
 * from the toolbar that they passed in. Contents are resolved by the placeholder parser.
 */
import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { MenuToolbar, MenuToolbarPosition, MenuToolbarSlot } from '../../_model/menu-toolbar';
import { PlaceholderParserService } from '../../_services/placeholder-parser/placeholder-parser.service';
import { instantText } from '../../_services/texts/texts';
import { toText } from '../../_util/functions/values';

/** Computes what the server-defined toolbars of a menu show. */
@Injectable({ providedIn: 'root' })
export class ToolbarContentService {
  constructor(
    private readonly translate: TranslateService,
    private readonly placeholderParser: PlaceholderParserService,
  ) {}

  /** Writes the text into the slot of the given toolbar and gives that toolbar back. */
  populateToolbarContent(toolbar: MenuToolbar, position: MenuToolbarPosition): MenuToolbar {
    const slot = toolbar[position];
    // A toolbar without this slot is left as it is.
    if (slot) slot.viewLabel = this.textOf(slot);
    return toolbar;
  }

  getToolbarColor(toolbar: MenuToolbar): string {
    // An empty colour counts as missing too, which ?? would let through.
    return toolbar.color?.static || 'light';
  }

  private textOf({ label, content }: MenuToolbarSlot): string {
    let text = '';
    if (label) text = label.plaintext ? label.text : instantText(this.translate, label.text);
    // The space is added only after a label that gave text: 'Open stops:' and 0 become 'Open
    // stops: 0', while a content alone stands without a leading space.
    if (content) text += (text && ' ') + this.valueOf(content);
    return text;
  }

  /**
   * The first character decides: '#curDate' goes to parseValue with its hash sign, 'car.label' is
   * looked up as a path.
   */
  private valueOf(content: string): string {
    return toText(
      content.startsWith('#')
        ? this.placeholderParser.parseValue(content)
        : this.placeholderParser.getObjectInfo(content),
    );
  }
}
