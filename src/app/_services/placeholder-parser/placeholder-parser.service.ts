/** Resolves the placeholders that server-defined texts hold in place of fixed values. */
export abstract class PlaceholderParserService {
  /** The value of a placeholder such as "#curDate"; a text without "#" comes back as it is. */
  abstract parseValue(value: string): unknown;

  /** The attribute of an object of the working state, given as "servicejob.label"; empty when there is none. */
  abstract getObjectInfo(path: string): string;
}
