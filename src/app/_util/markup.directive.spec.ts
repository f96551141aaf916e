/*
 * Binds a series of texts to one paragraph and compares its innerHTML after each. The element is
 * reused, so anything left over from the text before would fail the next comparison.
 */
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
  // Texts that still hold a < or & after the split at line breaks go through the sanitizer; the
  // first two and undefined skip it.
  for (const [text, html] of [
    ['Tor 3', 'Tor 3'],
    ['07:30<br/>Tor 3<br>Hof', '07:30<br>Tor 3<br>Hof'],
    ['<b>Tor</b><br>A &amp; B', '<b>Tor</b><br>A &amp; B'],
    ['Hof<br><img src="x" onerror="alert(1)">', 'Hof<br><img src="x">'],
    [
      '<a class="fixed" href="https://a.example">A</a>',
      '<a href="https://a.example" target="_blank" rel="noopener">A</a>',
    ],
    ['<a href="tel:117">117</a>', '<a href="tel:117" target="_blank" rel="noopener">117</a>'],
    ['<a href="/logout">A</a><a href="intent:x">B</a>', '<a>A</a><a>B</a>'],
    [undefined, ''],
  ]) {
    line.componentInstance.text.set(text);
    line.detectChanges();
    expect(element?.innerHTML).toBe(html);
  }
});
