/*
 * Checks how label and content join into the text of a toolbar slot, and which colour a toolbar
 * gets. Before each test the service is created anew with English texts and a small parser that
 * knows two placeholders and one path.
 */
import { testTexts } from '../../../testing/texts';
import { ToolbarContentService } from './toolbar-content.service';

let service: ToolbarContentService;

beforeEach(() => {
  service = new ToolbarContentService(testTexts('en'), {
    // An unknown placeholder gives undefined and an unknown path an empty string; both must end as
    // no text.
    parseValue: (value) =>
      new Map<unknown, unknown>([
        ['#curDate', '05.03.2024'],
        ['#openstops', 0],
      ]).get(value),
    parseMenuParams: () => ({}),
    getObjectInfo: (path) => (path === 'car.label' ? 'ZH 1' : ''),
  });
});

// The number 0 has to appear as '0'. A label with empty content keeps the joining space, 'Car ',
// whereas a key without a text adds neither text nor space.
it.each([
  [{ label: { text: 'PAGE.DAY-PREVIEW.TODAY' }, content: '#curDate' }, 'today 05.03.2024'],
  [{ label: { text: 'Open stops:', plaintext: true }, content: '#openstops' }, 'Open stops: 0'],
  [{ content: 'car.label' }, 'ZH 1'],
  [{ label: { text: 'Car', plaintext: true }, content: 'car.none' }, 'Car '],
  [{ label: { text: 'Car', plaintext: true }, content: '#none' }, 'Car '],
  [{ label: { text: 'NO.SUCH.KEY' }, content: '#curDate' }, '05.03.2024'],
])('shows %j as "%s"', (slot, expected) => {
  const toolbar = { center: slot };
  // Asks for the same object, not an equal copy.
  expect(service.populateToolbarContent(toolbar, 'center')).toBe(toolbar);
  expect(toolbar.center).toHaveProperty('viewLabel', expected);
});

it('colours a toolbar light unless the server says otherwise', () => {
  expect(service.getToolbarColor({ color: { static: 'success' } })).toBe('success');
  expect(service.getToolbarColor({ color: { static: '' } })).toBe('light');
  expect(service.getToolbarColor({})).toBe('light');
});
