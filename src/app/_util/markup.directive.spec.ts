import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MarkupDirective } from './markup.directive';

@Component({
  imports: [MarkupDirective],
  template: `<p [appMarkup]="text()"></p>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Line {
  readonly text = signal<string | undefined>(undefined);
}

it('shows line breaks and markup, and nothing that could do harm', () => {
  const line = TestBed.createComponent(Line);
  const element = (line.nativeElement as HTMLElement).querySelector('p');
  for (const [text, html] of [
    ['Tor 3', 'Tor 3'],
    ['07:30<br/>Tor 3<br>Hof', '07:30<br>Tor 3<br>Hof'],
    ['<b>Tor</b><br>A &amp; B', '<b>Tor</b><br>A &amp; B'],
    ['Hof<br><img src="x" onerror="alert(1)">', 'Hof<br><img src="x">'],
    [undefined, ''],
  ]) {
    line.componentInstance.text.set(text);
    line.detectChanges();
    expect(element?.innerHTML).toBe(html);
  }
});
