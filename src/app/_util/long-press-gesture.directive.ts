/*
 * Compares where and when a press starts and ends, and emits one of two outputs, or none if the
 * pointer moved too far. Touch and mouse handlers feed the same startPress and endPress, which
 * share the recorded start. Touches also leave a time stamp, by which mouse events that follow
 * closely are ignored.
 */
import { Directive, inject, input, output } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { LoggingService } from '../_services/logging/logging.service';

/** For this long after a touch, a browser may report the same press once more as a mouse press. */
const EMULATED_MOUSE_MS = 1_000;

interface Point {
  clientX: number;
  clientY: number;
}

/** Tells a long press from a short one when the finger or the mouse button is lifted. */
@Directive({
  selector: '[appLongPressGesture]',
  host: {
    '(touchstart)': 'onTouchStart($event)',
    '(touchend)': 'onTouchEnd($event)',
    '(mousedown)': 'onMouseDown($event)',
    '(mouseup)': 'onMouseUp($event)',
  },
})
export class LongPressGestureDirective {
  /** Milliseconds. */
  readonly threshold = input(500);
  /** Pixels on either axis. */
  readonly moveThreshold = input(30);
  readonly longPress = output<Event>();
  readonly shortPress = output<Event>();

  private readonly logger = inject(LoggingService);
  private start: { time: number; x: number; y: number } | undefined;
  /**
   * Minus infinity makes the difference infinite, so a mouse press counts when there was no touch
   * before.
   */
  private lastTouch = -Infinity;

  protected onTouchStart(event: TouchEvent): void {
    this.lastTouch = event.timeStamp;
    this.startPress(event, event.touches[0]);
  }

  protected onTouchEnd(event: TouchEvent): void {
    event.stopPropagation();
    this.lastTouch = event.timeStamp;
    // At touchend the lifted finger is in changedTouches; touches holds those still down.
    this.endPress(event, event.changedTouches[0]);
  }

  protected onMouseDown(event: MouseEvent): void {
    if (this.isOwnPress(event)) this.startPress(event, event);
  }

  protected onMouseUp(event: MouseEvent): void {
    if (!this.isOwnPress(event)) return;
    event.stopPropagation();
    this.endPress(event, event);
  }

  private isOwnPress(event: MouseEvent): boolean {
    // Native platforms ignore the mouse altogether. Elsewhere a mouse event 300 ms after a touch
    // is dropped, and one after 1,001 ms counts.
    return !Capacitor.isNativePlatform() && event.timeStamp - this.lastTouch > EMULATED_MOUSE_MS;
  }

  private startPress(event: Event, point: Point | undefined): void {
    this.start = point && { time: event.timeStamp, x: point.clientX, y: point.clientY };
  }

  private endPress(event: Event, point: Point | undefined): void {
    if (!this.start || !point) return;
    const { time, x, y } = this.start;
    // Cleared before the checks, so that another end without a new start emits nothing.
    this.start = undefined;
    const deltaX = Math.abs(point.clientX - x);
    const deltaY = Math.abs(point.clientY - y);
    const holdTime = event.timeStamp - time;
    // With the defaults, a move of 30 pixels still counts and 31 abort; 499 ms are short, 500 ms
    // long.
    if (deltaX > this.moveThreshold() || deltaY > this.moveThreshold()) {
      this.log('Press aborted because position was moved too much', deltaX, deltaY, this.moveThreshold());
    } else if (holdTime < this.threshold()) {
      this.log('Long Press aborted because time delta not exceeded -> short press', holdTime);
      this.shortPress.emit(event);
    } else {
      this.log('Long Press triggered because of hold time of', holdTime);
      this.longPress.emit(event);
    }
  }

  private log(message: string, ...values: number[]): void {
    this.logger.log('LongPressGestureDirective', `- ${message}`, ...values);
  }
}
