import { Injectable } from '@angular/core';
import { DomPageCapture } from './dom-page-capture';

/** Draws a part of the page as a picture. */
@Injectable({ providedIn: 'root', useFactory: () => new DomPageCapture() })
export abstract class PageCapture {
  /** The whole element, also what is scrolled out of view, as the data URL of a PNG. */
  abstract capture(element: HTMLElement): Promise<string>;
}
