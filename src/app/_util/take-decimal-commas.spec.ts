import { takeDecimalCommas } from './take-decimal-commas';

describe('takeDecimalCommas', () => {
  it('enters a typed comma once, also where the browser announces it a second time, as WebKit does', () => {
    const listen = vi.spyOn(document, 'addEventListener');
    takeDecimalCommas();
    const listener = listen.mock.lastCall?.[1] as (event: InputEvent) => void;
    const field = Object.assign(document.createElement('input'), { type: 'number', value: '2' });
    /** No script can make a trusted event. Gives whether the browser enters the text. */
    const announce = (data: string) => {
      const preventDefault = vi.fn();
      listener({ target: field, data, isTrusted: true, preventDefault } as unknown as InputEvent);
      return !preventDefault.mock.calls.length;
    };
    const entered: string[] = [];
    document.execCommand = (_command, _showUi, text = '') => {
      if (!announce(text)) return false;
      entered.push(text);
      return field.dispatchEvent(new InputEvent('input'));
    };

    expect(announce(',')).toBe(false);
    expect(entered).toEqual([',']);
  });
});
