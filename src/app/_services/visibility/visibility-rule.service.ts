/** One condition under which menus and their entries are shown; also the token of the ordered list of all. */
export abstract class VisibilityRuleService {
  /** As menu definitions write it. */
  abstract readonly name: string;
  /** Asked each time a menu is drawn, so it answers from memory. */
  abstract isVisible(params?: unknown): boolean;
}
