/*
 * Pins down the behaviour of the NOXUtils helpers and of scaledSize at their edges, mostly with
 * tables of inputs and expected results. The time-out tests run on fake timers, and the image
 * tests put a class of their own in place of the browser's Image. The shared afterEach brings back
 * real timers and globals even after a failed test, so that neither leaks into the next.
 */
import { KEZObject } from '../_model/kez-object';
import { KEZErrorCodes } from '../_services/error-handler/kez-error';
import { scaledSize } from './functions/scaled-size';
import { NOXUtils } from './nox-utils';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

// Null and undefined take the default, while the text 'false' holds against a default of true.
// Case matters: 'TRUE' does not count as true.
it.each([
  [true, false, true],
  ['true', false, true],
  ['false', true, false],
  ['TRUE', false, false],
  ['1', false, false],
  [1, false, false],
  [null, true, true],
  [undefined, true, true],
])('reads %j with the default %s as %s', (value, defaultValue, expected) => {
  expect(NOXUtils.convertStringBool(value, defaultValue)).toBe(expected);
});

it('reads and writes comma lists', () => {
  // A missing list gives one empty entry, as splitting an empty text does, and not an empty list.
  expect(NOXUtils.csl(undefined)).toEqual(['']);
  expect(NOXUtils.csl('', 'x,y')).toEqual(['x', 'y']);
  // Empty entries and blanks are kept; callers that want neither must trim and filter.
  expect(NOXUtils.csl('a,, b')).toEqual(['a', '', ' b']);
  // Entries convert as with Number: the blank before 2 is ignored, x becomes NaN and the empty
  // entry after the last comma becomes 0.
  expect(NOXUtils.cslNumber('1, 2,x,')).toEqual([1, 2, NaN, 0]);
  // An empty list is a value of its own and gives an empty text; a missing one takes the default.
  expect(NOXUtils.lsc([], ['x'])).toBe('');
  expect(NOXUtils.lsc(undefined, ['x', 'y'], ';')).toBe('x;y');
});

it('hands a given list on, so that changes reach it', () => {
  const list = [1];
  expect(NOXUtils.getArrayOfOptionalArray(list)).toBe(list);
  // 0 is falsy but still a value, so it is wrapped, whereas null gives an empty list.
  expect(NOXUtils.getArrayOfOptionalArray<number>(0)).toEqual([0]);
  expect(NOXUtils.getArrayOfOptionalArray(null)).toEqual([]);
});

describe('time-outs', () => {
  beforeEach(() => vi.useFakeTimers());

  it('give the result or the failure that comes first', async () => {
    await expect(NOXUtils.addTimeoutToPromise(Promise.resolve('done'), 10)).resolves.toBe('done');
    await expect(NOXUtils.addTimeoutToPromise(Promise.reject(new Error('own')), 10)).rejects.toThrow('own');
    // A timer left behind would keep a background task alive.
    expect(vi.getTimerCount()).toBe(0);
  });

  it.each([
    [50, 'Timeout after 50 milliseconds'],
    [undefined, 'Timeout after 30000 milliseconds'],
  ])('fail after %s', async (milliseconds, message) => {
    const expected = { code: KEZErrorCodes.TIMEOUT, message };
    // The expectations are attached before the timers run; otherwise the promises would reject
    // with nobody handling them.
    const results = Promise.all([
      expect(NOXUtils.addTimeoutToPromise(new Promise(() => {}), milliseconds)).rejects.toMatchObject(
        expected,
      ),
      expect(NOXUtils.timeout(milliseconds)).rejects.toMatchObject(expected),
    ]);
    await vi.runAllTimersAsync();
    await results;
  });
});

// Units step by 1024, so 1536 bytes are 1.5 KB. Without decimals that rounds to 2 KB, and a
// negative number of decimals acts like 0.
it.each([
  [0, undefined, '0 Bytes'],
  [512, 1, '512 Bytes'],
  [1536, undefined, '1.5 KB'],
  [1536, 0, '2 KB'],
  [1536, -1, '2 KB'],
  [2048, 1, '2 KB'],
  [1024 ** 2, 1, '1 MB'],
  [1024 ** 5, 1, '1 PB'],
])('writes %i bytes with %s decimals as %s', (bytes, decimals, expected) => {
  expect(NOXUtils.formatBytes(bytes, decimals)).toBe(expected);
});

// An empty text passes, so a caller that needs a number has to check for it separately. 1e3 and
// Infinity fail, although Number would read both.
it.each([
  ['12', true],
  ['-1.5', true],
  ['', true],
  ['1e3', false],
  ['12a', false],
  ['Infinity', false],
])('takes "%s" for a plain number: %s', (text, expected) => {
  expect(NOXUtils.isFixed(text)).toBe(expected);
});

it('picks the job of a stop by its kind, or else the first', () => {
  const sale = { isReturnTransportType: false };
  const back = { isReturnTransportType: true };
  // The wanted job stands second here, so simply taking the first would fail.
  expect(NOXUtils.getAnyReturnTransportTypeSjob([sale, back])).toBe(back);
  expect(NOXUtils.getAnyReturnTransportTypeSjob([sale])).toBe(sale);
  expect(NOXUtils.getAnyNonReturnTransportTypeSjob([back, sale])).toBe(sale);
  expect(NOXUtils.getAnyNonReturnTransportTypeSjob([])).toBeUndefined();
});

it.each([
  ['LEVEL_1', 'Roof'],
  ['LEVEL_3', '&nbsp;&nbsp;&nbsp;&nbsp;Roof'],
  ['LEVEL_9', 'Roof'],
  [undefined, 'Roof'],
])('indents a section of %s', (level, expected) => {
  expect(NOXUtils.getIndentedJobSectionLabel({ displayLabel: 'Roof', ...(level && { level }) })).toBe(
    expected,
  );
});

it('groups list items in the order in which they come', () => {
  const item = (kezId: number, city?: string) => {
    const id = new KEZObject(kezId, undefined, '', 'kez/Branch');
    id.databag = { city };
    return { id };
  };
  // The second Bern comes after Basel and must still join the first group. The item without a city
  // gets a group titled with the bare prefix.
  const [bern1, basel, bern2, nowhere] = [item(1, 'Bern'), item(2, 'Basel'), item(3, 'Bern'), item(4)];
  expect(NOXUtils.groupDataListItems([bern1, basel, bern2, nowhere], 'city', 'in ')).toEqual([
    { title: 'in Bern', items: [bern1, bern2] },
    { title: 'in Basel', items: [basel] },
    { title: 'in ', items: [nowhere] },
  ]);
});

it('draws every value of an interval, both ends included', () => {
  const random = vi.spyOn(Math, 'random');
  // The lowest draw and one just below 1. The interval holds 4 - (-3) + 1 = 8 values, so the upper
  // draw has to land on -3 + 7 = 4 and not beyond.
  random.mockReturnValueOnce(0).mockReturnValueOnce(1 - Number.EPSILON);
  expect(NOXUtils.randomIntFromInterval(-3, 4)).toBe(-3);
  expect(NOXUtils.randomIntFromInterval(-3, 4)).toBe(4);
  random.mockRestore();
});

describe('image scaling', () => {
  // The tighter bound decides: 1280 / 4000 = 0.32, and 3000 * 0.32 = 960. An image that already
  // fits gives undefined. In the last row the height would round from 0.14 to 0, but it is held at
  // 1.
  it.each([
    [4000, 3000, 1280, 1280, { width: 1280, height: 960 }],
    [3000, 3000, 2000, 1000, { width: 1000, height: 1000 }],
    [1280, 720, 1280, 1280, undefined],
    [9000, 1, 1280, 1280, { width: 1280, height: 1 }],
  ])('fits %i x %i into %i x %i', (width, height, maxWidth, maxHeight, expected) => {
    expect(scaledSize(width, height, maxWidth, maxHeight)).toEqual(expected);
  });

  it('does not even decode without bounds, and rejects what is no image', async () => {
    const decode = vi.fn(() => Promise.reject(new Error('not an image')));
    vi.stubGlobal(
      'Image',
      class {
        decode = decode;
      },
    );
    await expect(NOXUtils.resizeBase64EncodedImage('abc', 0, 1280)).resolves.toBe('abc');
    await expect(NOXUtils.resizeBase64EncodedImage('abc', 1280, '')).resolves.toBe('abc');
    expect(decode).not.toHaveBeenCalled();
    // Unlike 0 and the empty text, null and undefined do not switch scaling off: the image is
    // decoded, and the failure reaches the caller.
    await expect(NOXUtils.resizeBase64EncodedImage('abc', null, undefined)).rejects.toThrow('not an image');
  });

  it('gives a photo as it is when there is no memory to scale it', async () => {
    vi.stubGlobal(
      'Image',
      class {
        naturalWidth = 4000;
        naturalHeight = 3000;
        decode = async () => undefined;
      },
    );
    // The photo exceeds the bounds, so scaling is tried; a null context and a null blob then make
    // the canvas fail without throwing.
    vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(null);
    vi.spyOn(HTMLCanvasElement.prototype, 'toBlob').mockImplementation((done) => done(null));
    await expect(NOXUtils.resizeBase64EncodedImage('abc', 1280, 1280)).resolves.toBe('abc');
    vi.unstubAllGlobals();
  });
});
