const SVG = 'http://www.w3.org/2000/svg';

const SIDES = ['top', 'right', 'bottom', 'left'];

/** What the screens of the app use. To read each of the browser's 400 properties takes five times as long. */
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

/** What users can paste and XML cannot hold. */
const UNWRITABLE = /[^\t\n\r\u{20}-\u{d7ff}\u{e000}-\u{fffd}\u{10000}-\u{10ffff}]/gu;

/** Parts of the toolkit do not start in it, and pictures do not load. */
const inert = document.implementation.createHTMLDocument();

/** An SVG with a copy of the element's markup beside the style sheets of the page. */
export async function drawingOf(element: HTMLElement, width: number, height: number): Promise<string> {
  await Promise.all([...element.querySelectorAll('img')].filter(isOwn).map(whenLoaded));
  const svg = document.createElementNS(SVG, 'svg');
  svg.setAttribute('width', String(width));
  svg.setAttribute('height', String(height));
  // What "rem" goes by.
  svg.style.fontSize = getComputedStyle(document.documentElement).fontSize;
  const style = document.createElement('style');
  style.textContent = pageStyles();
  const frame = document.createElementNS(SVG, 'foreignObject');
  frame.setAttribute('width', '100%');
  frame.setAttribute('height', '100%');
  const copy = inert.importNode(element);
  copy.style.margin = '0';
  copy.style.boxSizing = 'border-box';
  copy.style.width = `${element.offsetWidth}px`;
  copy.append(...contentOf(element).map(copyOf));
  frame.append(withinParents(element, copy));
  svg.append(style, frame);
  return new XMLSerializer().serializeToString(svg).replace(UNWRITABLE, '');
}

/** Rules go by the parents, and values come from them. They take no part in the layout. */
function withinParents(element: HTMLElement, copy: HTMLElement): HTMLElement {
  const parent = element.parentElement;
  if (!parent) return copy;
  const frame = inert.importNode(parent);
  frame.style.setProperty('display', 'contents', 'important');
  frame.style.fontSize = getComputedStyle(parent).fontSize;
  frame.append(copy);
  return withinParents(parent, frame);
}

function pageStyles(): string {
  const onePercent = innerWidth / 100;
  return (
    [...document.styleSheets, ...document.adoptedStyleSheets]
      .map(({ cssRules }) => textOf(cssRules))
      .join('\n')
      // The SVG is a page of its own, with another root and another width.
      .replaceAll(':root', ':is(:root, html)')
      .replace(/([\d.]+)vw\b/g, (_, part) => `${Number(part) * onePercent}px`)
      // XML minds the case of attributes, which the markup has in small letters. Only Chromium gives the rules so.
      .replace(/\[[\w-]+/g, (name) => name.toLowerCase())
  );
}

/** What holds for this screen and these colours need not hold for the SVG. */
function textOf(rules: CSSRuleList): string {
  return [...rules]
    .map((rule) => {
      if (!(rule instanceof CSSMediaRule)) return rule.cssText;
      return matchMedia(rule.media.mediaText).matches ? textOf(rule.cssRules) : '';
    })
    .join('\n');
}

function copyOf(original: Node): Node {
  if (original instanceof HTMLImageElement || original instanceof HTMLCanvasElement)
    return pictureOf(original);
  const copy = inert.importNode(original);
  if (!(original instanceof Element && copy instanceof Element)) return copy;
  if (hasHiddenStyles(original)) copy.setAttribute('style', looksOf(original));
  if (original instanceof HTMLInputElement) {
    copy.setAttribute('value', original.value);
    copy.toggleAttribute('checked', original.checked);
    // In a picture Firefox draws its arrows over the last digits, whatever the styles say.
    if (original.type === 'number') copy.setAttribute('type', 'text');
  }
  if (original instanceof HTMLTextAreaElement) copy.textContent = original.value;
  else copy.append(...contentOf(original).map(copyOf));
  return copy;
}

/** What the browser draws in an element, from its shadow root if it has one. */
function contentOf(element: Element): Node[] {
  const isSlot = element instanceof HTMLSlotElement;
  const nodes = isSlot ? element.assignedNodes({ flatten: true }) : childrenOf(element.shadowRoot ?? element);
  return nodes.filter(
    (node) => node instanceof Text || (node instanceof Element && node.localName !== 'style'),
  );
}

/** The toolkit's inputs tell only of the children that were put into them, not of the input itself. */
function childrenOf(parent: Node): Node[] {
  const walker = document.createTreeWalker(parent);
  const children: Node[] = [];
  for (let next = walker.firstChild(); next; next = walker.nextSibling()) children.push(next);
  return children;
}

/** Whether rules of a shadow root, which are not among those of the page, say what the element looks like. */
function hasHiddenStyles(element: Element): boolean {
  return Boolean(element.shadowRoot ?? element.assignedSlot) || element.getRootNode() instanceof ShadowRoot;
}

function looksOf(element: Element): string {
  const style = getComputedStyle(element);
  return STYLE_PROPERTIES.map((name) => `${name}:${style.getPropertyValue(name)}`).join(';');
}

/** No larger than it is shown. */
function pictureOf(original: HTMLImageElement | HTMLCanvasElement): HTMLImageElement {
  const copy = inert.createElement('img');
  // iPhones would draw the rest without it.
  copy.decoding = 'sync';
  copy.setAttribute('style', looksOf(original));
  const isImage = original instanceof HTMLImageElement;
  const width = isImage ? original.naturalWidth : original.width;
  const height = isImage ? original.naturalHeight : original.height;
  if (!width || !height || (isImage && !isOwn(original))) return copy;
  const scale = Math.min(1, Math.max(original.clientWidth / width, original.clientHeight / height));
  const canvas = document.createElement('canvas');
  canvas.width = Math.ceil(width * scale);
  canvas.height = Math.ceil(height * scale);
  canvas.getContext('2d')?.drawImage(original, 0, 0, canvas.width, canvas.height);
  copy.src = canvas.toDataURL();
  return copy;
}

/** The browser gives nobody a picture with one of another server. */
function isOwn({ src }: HTMLImageElement): boolean {
  return !/^https?:/.test(src) || new URL(src).origin === location.origin;
}

async function whenLoaded(image: HTMLImageElement): Promise<void> {
  // One that cannot be loaded is missing on the screen, too.
  await image.decode().catch(() => undefined);
}
