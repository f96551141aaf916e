import { Directive, ElementRef, inject, input, OnInit } from '@angular/core';
import type { CellStyle } from './cell-style';

const SIDES = new Set(['left', 'top', 'right', 'bottom']);

/** Applies the looks of a form definition, which do not change. Each text becomes the value of one property, never markup. */
@Directive({ selector: '[appCellStyle]' })
export class CellStyleDirective implements OnInit {
  readonly definition = input.required<CellStyle | undefined>({ alias: 'appCellStyle' });
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  ngOnInit(): void {
    const definition = this.definition();
    if (!definition) return;
    const { style } = this.element;
    const { align, width, borders } = definition;
    style.setProperty('text-align', align);
    if (width) style.setProperty('width', width);
    for (const { side, ...looks } of borders) {
      const border = SIDES.has(side) ? `border-${side}` : 'border';
      for (const [name, value] of Object.entries(looks)) style.setProperty(`${border}-${name}`, value);
    }
  }
}
