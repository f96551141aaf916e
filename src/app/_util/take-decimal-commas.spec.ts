import { takeDecimalCommas } from './take-decimal-commas';

/** WebKit announces what a script enters like something that the user types, and shows commas also where it reads none. */
it.each([
  ['a comma', 'commas', ','],
  ['a point', 'points', '.'],
])('enters %s on an iPhone whose region writes %s', (_entered, _written, separator) => {
  const listen = vi.spyOn(document, 'addEventListener');
  takeDecimalCommas();
  const listener = listen.mock.lastCall?.[1] as (event: InputEvent) => void;
  const field = Object.assign(document.createElement('input'), { type: 'number', value: '2' });
  let text = '';
  Object.defineProperty(field, 'validity', { get: () => ({ badInput: text !== '' && text !== separator }) });
  /** No script can make a trusted event. Gives whether the browser enters the text. */
  const announce = (data: string) => {
    const preventDefault = vi.fn();
    listener({ target: field, data, isTrusted: true, preventDefault } as unknown as InputEvent);
    return !preventDefault.mock.calls.length;
  };
  document.execCommand = (command, _showUi, data = '') => {
    if (!announce(data)) return false;
    text = command === 'delete' ? text.slice(0, -1) : text + data;
    return field.dispatchEvent(new InputEvent('input'));
  };

  expect(announce(',')).toBe(false);
  expect(text).toBe(separator);
});
