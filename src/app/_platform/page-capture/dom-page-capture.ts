import type { PageCapture } from './page-capture';

const SIDES = ['top', 'right', 'bottom', 'left'];

/** What the screens of the app use. To copy each of the browser's 400 properties takes five times as long. */
const STYLE_PROPERTIES = [
  ...SIDES,
  ...SIDES.flatMap((side) => [
    `margin-${side}`,
    `padding-${side}`,
    `border-${side}-width`,
    `border-${side}-style`,
    `border-${side}-color`,
  ]),
  ...['top-left', 'top-right', 'bottom-left', 'bottom-right'].map((corner) => `border-${corner}-radius`),
  ...['display', 'position', 'z-index', 'float', 'box-sizing', 'vertical-align', 'visibility', 'opacity'],
  ...['width', 'height', 'min-width', 'min-height', 'max-width', 'max-height', 'aspect-ratio'],
  ...['overflow-x', 'overflow-y', 'content-visibility', 'transform', 'transform-origin', 'clip-path'],
  ...[
    'flex-basis',
    'flex-direction',
    'flex-grow',
    'flex-shrink',
    'flex-wrap',
    'order',
    'row-gap',
    'column-gap',
  ],
  ...['align-content', 'align-items', 'align-self', 'justify-content', 'justify-items', 'justify-self'],
  ...['grid-template-columns', 'grid-template-rows', 'grid-auto-flow', 'grid-auto-columns', 'grid-auto-rows'],
  ...['grid-column-start', 'grid-column-end', 'grid-row-start', 'grid-row-end'],
  ...['background-color', 'background-image', 'background-position', 'background-repeat', 'background-size'],
  ...[
    'box-shadow',
    'filter',
    'object-fit',
    'object-position',
    'appearance',
    'table-layout',
    'border-collapse',
  ],
  ...['color', 'font-family', 'font-size', 'font-style', 'font-weight', 'line-height', 'letter-spacing'],
  ...['text-align', 'text-decoration-line', 'text-indent', 'text-overflow', 'text-transform', 'direction'],
  ...['white-space', 'white-space-collapse', 'text-wrap-mode', 'overflow-wrap', 'word-break', 'hyphens'],
  ...['list-style-type', 'list-style-position', '-webkit-line-clamp', '-webkit-box-orient'],
  ...['-webkit-text-fill-color', 'fill', 'stroke', 'stroke-width', 'stroke-linecap', 'stroke-linejoin'],
];

/** iPhones leave a larger picture blank. A form with hundreds of rows comes near it. */
const MOST_PIXELS = 4096 * 4096;

/** Where the toolkit keeps the browser's `childNodes` of an element whose own it has replaced. */
const HIDDEN_CHILDREN = '__childNodes';
const CHILDREN = Object.getOwnPropertyDescriptor(Node.prototype, 'childNodes');

/** Serves phones and browsers alike. The library also draws the pictures of a page on iOS, which others leave out. */
export class DomPageCapture implements PageCapture {
  async capture(element: HTMLElement): Promise<string> {
    const { domToPng } = await import('modern-screenshot');
    const hideAgain = showOwnParts(element);
    const width = Math.max(element.offsetWidth, element.scrollWidth);
    const height = Math.max(element.offsetHeight, element.scrollHeight);
    return domToPng(element, {
      width,
      height,
      scale: Math.min(1, Math.sqrt(MOST_PIXELS / (width * height || 1))),
      // The colour lies on the page's frame, not on its parts.
      backgroundColor: getComputedStyle(element).getPropertyValue('--ion-background-color') || '#fff',
      // It would push the end of the element out of the picture.
      style: { margin: '0' },
      includeStyleProperties: STYLE_PROPERTIES,
      onCloneEachNode: showWholeNumber,
    }).finally(hideAgain);
  }
}

/** A number input keeps room for its arrows, which covers the last digit. */
function showWholeNumber(copy: Node): void {
  if (copy instanceof HTMLInputElement && copy.type === 'number') copy.type = 'text';
}

/**
 * The toolkit's inputs tell only of the children that were put into them, not of the input itself: pictures would lack what
 * was typed. Gives what undoes it.
 */
function showOwnParts(element: Element): () => void {
  const inputs = [...element.querySelectorAll('*')].filter((each) => HIDDEN_CHILDREN in each);
  for (const input of inputs) {
    // Past the toolkit's own accessors, which cannot be replaced.
    const firstChild = Reflect.get<object, string>(Node.prototype, 'firstChild', input) as ChildNode | null;
    const querySelector = (selector: string) => input.querySelector(selector);
    Object.defineProperty(input, 'shadowRoot', { configurable: true, value: { firstChild, querySelector } });
    Object.defineProperty(input, HIDDEN_CHILDREN, { configurable: true, value: [] });
  }
  return () => {
    for (const input of inputs) {
      Reflect.deleteProperty(input, 'shadowRoot');
      if (CHILDREN) Object.defineProperty(input, HIDDEN_CHILDREN, CHILDREN);
    }
  };
}
