/*
 * Puts the directives on Ionic inputs, a plain element and a button, then drives them with events
 * made by hand. Each test opens a new screen through `open` and looks at its effects: the
 * selection, the form value, the logged errors or the list of presses.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { IonInput } from '@ionic/angular/ion-input';
import { SilentLogger } from '../../testing/silent-logger';
import { LoggingService } from '../_services/logging/logging.service';
import { ClearOnFocusDirective } from './clear-on-focus.directive';
import { LongPressGestureDirective } from './long-press-gesture.directive';
import { ToolkitInput } from './toolkit-input';
import { TrimValueDirective } from './trim-value.directive';

@Component({
  imports: [
    ClearOnFocusDirective,
    IonInput,
    LongPressGestureDirective,
    ReactiveFormsModule,
    TrimValueDirective,
  ],
  template: `
    <ion-input id="plain" appClearOnFocus appTrimValue [formControl]="control" />
    <ion-input id="bound" appClearOnFocus [clearOnFocus]="setting()" value="x" />
    <div id="other" appClearOnFocus appTrimValue></div>
    <button
      appLongPressGesture
      (longPress)="presses.push('long')"
      (shortPress)="presses.push('short')"
    ></button>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Screen {
  /**
   * White space at both ends and a double space inside: trimming must remove the first and keep
   * the second.
   */
  readonly control = new FormControl<string | null>('  Main  street \n');
  readonly setting = signal<unknown>('true');
  readonly presses: string[] = [];
}

/**
 * The logger is registered before the component is created, as the test module accepts no
 * providers afterwards. `find` throws for a missing element, so that a wrong selector fails under
 * its own name.
 */
async function open() {
  const logger = new SilentLogger();
  TestBed.configureTestingModule({ providers: [{ provide: LoggingService, useValue: logger }] });
  const fixture = TestBed.createComponent(Screen);
  const root = fixture.nativeElement as HTMLElement;
  document.body.append(root);
  await fixture.whenStable();
  const find = <T extends Element>(selector: string) => {
    const element = root.querySelector<T>(selector);
    if (!element) throw new Error(`${selector} is not on the screen`);
    return element;
  };
  return { fixture, screen: fixture.componentInstance, logger, find };
}

/**
 * A timer fires only after the promise callbacks that are already queued, which gives handlers
 * with asynchronous steps time to finish.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve));

it('selects the whole text on focus, while switched on', async () => {
  const { fixture, screen, find } = await open();
  const selectionAfterFocus = async (selector: string) => {
    const field = find<ToolkitInput>(selector);
    const inner = await field.getInputElement();
    // Clears what an earlier call selected, so that an end above 0 comes from this focus.
    inner.setSelectionRange(0, 0);
    field.dispatchEvent(new CustomEvent('ionFocus'));
    await settled();
    return inner.selectionEnd;
  };

  // A single-line input drops line breaks from its value, so 15 characters are left of the
  // control's 16.
  expect(await selectionAfterFocus('#plain')).toBe(screen.control.value?.replace('\n', '').length);
  expect(await selectionAfterFocus('#bound')).toBe(1);
  // An empty text and undefined switch the behaviour off just as "false" does; the selection then
  // stays at 0.
  for (const off of ['false', '', undefined]) {
    screen.setting.set(off);
    await fixture.whenStable();
    expect(await selectionAfterFocus('#bound')).toBe(0);
  }
});

it('trims the text on blur, in the field and in its form', async () => {
  const { screen, find } = await open();
  const field = find<ToolkitInput>('#plain');
  field.dispatchEvent(new CustomEvent('ionBlur'));
  // Read without waiting: the form must hold the trimmed text as soon as the blur event has been
  // dispatched.
  expect(screen.control.value).toBe('Main  street');
  expect(field.value).toBe('Main  street');
  expect((await field.getInputElement()).value).toBe('Main  street');
});

it('only logs when it sits on something that is no input', async () => {
  const { logger, find } = await open();
  // Given a name and a value like a field, but without `getInputElement`. The name must turn up in
  // the log.
  const element = Object.assign(find<HTMLElement>('#other'), { name: 'street', value: ' x ' });
  element.dispatchEvent(new Event('focus'));
  element.dispatchEvent(new Event('blur'));
  await settled();
  const errors = logger.lines.filter(({ level }) => level === 'error');
  expect(errors).toHaveLength(2);
  // Only the leading values are compared; whatever is logged after them is left open.
  expect(errors[0]?.values.slice(0, 3)).toEqual([
    'Cannot convert host element to input element',
    'street',
    '-',
  ]);
});

describe('a press', () => {
  function event(type: string, timeStamp: number, x = 0, y = 0): Event {
    const point = { clientX: x, clientY: y };
    const event = new Event(type, { bubbles: true });
    // A plain event has no coordinates, and its time stamp is read-only. Own properties supply
    // both, so a press can last exactly 499 or 500 ms without any waiting.
    return Object.defineProperties(event, {
      timeStamp: { value: timeStamp },
      clientX: { value: x },
      clientY: { value: y },
      touches: { value: [point] },
      changedTouches: { value: [point] },
    });
  }

  // A press is long from 500 ms on. Up to 30 pixels of movement are allowed on each axis: 30 and
  // -30 together are some 42 pixels and still count, while 31 on one axis gives no press at all.
  it.each([
    ['499 ms', [event('touchstart', 1000), event('touchend', 1499)], ['short']],
    ['500 ms', [event('touchstart', 1000), event('touchend', 1500)], ['long']],
    ['30 pixels', [event('touchstart', 1000), event('touchend', 1500, 30, -30)], ['long']],
    ['31 pixels', [event('touchstart', 1000), event('touchend', 1500, 0, -31)], []],
    ['an end alone', [event('touchend', 1500)], []],
    ['a mouse', [event('mousedown', 1000), event('mouseup', 1500)], ['long']],
    [
      'a touch that the browser repeats as a mouse press',
      [event('touchstart', 1000), event('touchend', 1100), event('mousedown', 1101), event('mouseup', 1102)],
      ['short'],
    ],
  ])('of %s', async (_, events, expected) => {
    const { screen, find } = await open();
    // Sent in one go; the duration of the press lies in the time stamps alone.
    for (const event of events) find('button').dispatchEvent(event);
    expect(screen.presses).toEqual(expected);
  });
});
