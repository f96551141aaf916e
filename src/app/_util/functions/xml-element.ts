import { convertStringBool } from './convert-string-bool';
import { isValueSet, toText } from './values';

/** An element of a form definition. What the server wrote is text; a reader may put other values in its place. */
export class XmlElement {
  private constructor(
    readonly name: string,
    private readonly attributes: Map<string, unknown>,
    private readonly elements: readonly XmlElement[],
    /** What stands directly in the element; empty when that is only white space. */
    readonly text: string,
  ) {}

  /** @throws when the text is not well-formed */
  static parse(xml: string): XmlElement {
    // Entities of a document's own could blow up a short text.
    const document = new DOMParser().parseFromString(xml.replace(DOCTYPE, ''), 'application/xml');
    const [failure] = document.getElementsByTagNameNS('*', 'parsererror');
    if (failure) throw new Error(`The form is no well-formed XML: ${failure.textContent}`);
    return XmlElement.from(document.documentElement);
  }

  private static from(element: Element): XmlElement {
    const texts = [...element.childNodes].filter(isText).map(({ nodeValue }) => nodeValue);
    const text = texts.join('');
    return new XmlElement(
      element.nodeName,
      new Map([...element.attributes].map(({ name, value }) => [name, value])),
      [...element.children].map((child) => XmlElement.from(child)),
      text.trim() ? text : '',
    );
  }

  value(attribute: string): unknown {
    return this.attributes.get(attribute);
  }

  set(attribute: string, value: unknown): void {
    this.attributes.set(attribute, value);
  }

  /** Absent for an empty attribute, too. */
  attribute(name: string): string | undefined {
    return toText(this.value(name)) || undefined;
  }

  /** Only "true" and "false" count. */
  flag(attribute: string, defaultValue = false): boolean {
    return convertStringBool(this.value(attribute), defaultValue);
  }

  /** The default also for what is no number. */
  number(attribute: string, defaultValue: number): number;
  number(attribute: string): number | undefined;
  number(attribute: string, defaultValue?: number): number | undefined {
    const value = this.value(attribute);
    const number = isValueSet(value) ? Number(value) : NaN;
    return Number.isNaN(number) ? defaultValue : number;
  }

  /** A comma-separated attribute; nothing is trimmed. */
  list(attribute: string): string[] {
    return this.attribute(attribute)?.split(',') ?? [];
  }

  children(name?: string): readonly XmlElement[] {
    return name === undefined ? this.elements : this.elements.filter((element) => element.name === name);
  }

  child(name: string): XmlElement | undefined {
    return this.elements.find((element) => element.name === name);
  }

  copy(): XmlElement {
    const elements = this.elements.map((element) => element.copy());
    return new XmlElement(this.name, new Map(this.attributes), elements, this.text);
  }
}

const DOCTYPE = /<!DOCTYPE[^[>]*(\[[^\]]*\]\s*)?>/i;

function isText(node: Node): boolean {
  return node.nodeType === Node.TEXT_NODE || node.nodeType === Node.CDATA_SECTION_NODE;
}
