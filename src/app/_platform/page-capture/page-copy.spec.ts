import { drawingOf } from './page-copy';

// Chromium shows neither of these faults, so the browser tests cannot.

// A page without a browser lacks both, and other tests may have left their styles in it.
beforeEach(() => {
  vi.stubGlobal('matchMedia', () => ({ matches: false }));
  document.adoptedStyleSheets = [];
  return () => {
    vi.unstubAllGlobals();
    Reflect.deleteProperty(document, 'adoptedStyleSheets');
  };
});

/** Read as XML, as browsers do with a picture. */
async function draw(markup: string): Promise<Document> {
  const element = document.createElement('div');
  element.innerHTML = markup;
  document.body.append(element);
  onTestFinished(() => element.remove());
  return new DOMParser().parseFromString(await drawingOf(element, 100, 100), 'image/svg+xml');
}

it('names attributes in the rules as the markup does, and leaves their values alone', async () => {
  const drawing = await draw(`
    <style>[appSideways] [dataKind="Sum"] { display: grid }</style>
    <div appSideways><p dataKind="Sum"></p></div>`);
  expect(drawing.querySelector('style')?.textContent).toContain('[appsideways] [datakind="Sum"]');
  expect(drawing.querySelector('p')?.getAttributeNames()).toEqual(['datakind']);
});

it('draws a number as a text, over which Firefox puts no arrows', async () => {
  const input = (await draw('<input type="number" value="1250.75">')).querySelector('input');
  expect([input?.getAttribute('type'), input?.getAttribute('value')]).toEqual(['text', '1250.75']);
});
