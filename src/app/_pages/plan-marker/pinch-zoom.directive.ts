/*
 * Turns the touches on a PDF into calls to zoom in or out by one step. A pinch begins when a
 * second finger touches, lives in one object that remembers its last level, and ends when any
 * finger is lifted. Touches with any other number of fingers pass through untouched, so scrolling
 * with one finger still works.
 */
import { Directive, ElementRef, inject } from '@angular/core';
import { PdfPaperComponent } from '../../_components/pdf/pdf-paper.component';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { PinchSteps } from './pinch-steps';

const DEFAULT_DISTANCE = 30;

/** Lets two fingers zoom a PDF. */
@Directive({ selector: 'app-pdf-paper[pinchZoom]' })
export class PinchZoomDirective {
  private readonly paper = inject(PdfPaperComponent);
  private readonly distancePerStep: number;
  private steps: PinchSteps | undefined;

  constructor() {
    const parameters = inject(AppParameterService).appParameters$.value;
    const distance = Number(parameters?.['kezmc.planmarker.zoom.pinch.distance-per-zoom-level']);
    // An absent, unreadable, zero or negative value falls back to the default, so the distance is
    // never divided by zero.
    this.distancePerStep = distance > 0 ? distance : DEFAULT_DISTANCE;
    // Only an explicit false switches it off. No listener is added then, and the browser handles
    // all touches.
    if (parameters?.getBooleanParameter('kezmc.planmarker.zoom.pinch.enabled', true) === false) return;
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // Not in the template, where each move of a finger would look for changes on the screen.
    element.addEventListener('touchstart', (event) => this.start(event), { passive: false });
    // Not passive, as a passive listener may not prevent the scrolling.
    element.addEventListener('touchmove', (event) => this.move(event), { passive: false });
    for (const end of ['touchend', 'touchcancel'])
      element.addEventListener(end, () => (this.steps = undefined));
  }

  private start(event: TouchEvent): void {
    const distance = distanceOf(event);
    if (distance === undefined) return;
    keep(event);
    this.steps = new PinchSteps(distance, this.distancePerStep);
  }

  private move(event: TouchEvent): void {
    const distance = distanceOf(event);
    if (!this.steps || distance === undefined) return;
    keep(event);
    const step = this.steps.moveTo(distance);
    // Not awaited: further moves may arrive while the page is still being drawn.
    if (step > 0) void this.paper.zoomIn();
    if (step < 0) void this.paper.zoomOut();
  }
}

/** Else the page would scroll under the fingers. */
function keep(event: TouchEvent): void {
  event.stopPropagation();
  if (event.cancelable) event.preventDefault();
}

function distanceOf({ touches }: TouchEvent): number | undefined {
  const [a, b] = touches;
  return a && b && touches.length === 2
    ? Math.hypot(a.clientX - b.clientX, a.clientY - b.clientY)
    : undefined;
}
