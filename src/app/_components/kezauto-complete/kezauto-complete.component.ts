import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslatePipe } from '@ngx-translate/core';
import { MarkupDirective } from '../../_util/markup.directive';
import { KezIcon } from '../kez-icon/kez-icon.component';
import { PickedEntries } from './picked-entries';
import { findSuggestions, type Suggestion } from './suggestions';

/** Finds one of many things by a part of its name. It counts only when the user taps the button beside it. */
@Component({
  selector: 'app-kezauto-complete',
  templateUrl: './kezauto-complete.component.html',
  styleUrl: './kezauto-complete.component.css',
  imports: [IonButton, IonInput, KezIcon, MarkupDirective, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'app-form', '(focusout)': 'leave($event)', '(keydown.escape)': 'close()' },
})
export class KEZAutoCompleteComponent<T> {
  /** Asked for when the search is first opened: to put together a catalogue takes a moment. */
  readonly data = input<() => readonly Suggestion<T>[]>(() => []);
  readonly minQueryLength = input(3);
  /** Form definitions have one. The search is fast enough to answer each letter at once. */
  readonly debounceTime = input(500);
  readonly maxResults = input(30);
  /** A translation key. */
  readonly notFoundKey = input<string>();
  /** For adding one after the other. */
  readonly autoRefocus = input(false, { transform: booleanAttribute });
  readonly addIcon = input('add-outline');
  readonly additionalFilterFunc = input<(object: T) => boolean>();
  readonly selected = output<T>();
  /** The suggestions are shown. */
  readonly onFocus = output<void>();
  readonly onBlur = output<void>();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly field = viewChild.required(IonInput);

  protected readonly query = signal('');
  protected readonly isOpen = signal(false);
  protected readonly picked = signal<Suggestion<T> | undefined>(undefined);
  private readonly form = inject(PickedEntries, { optional: true });
  protected readonly isMissed = computed(() => !!this.picked() && !!this.form?.areMissed());
  private readonly entries = computed(() => this.data()());
  protected readonly suggestions = computed(() =>
    this.isOpen()
      ? findSuggestions(this.entries(), this.query(), {
          minQueryLength: this.minQueryLength(),
          maxResults: this.maxResults(),
          additionalFilterFunc: this.additionalFilterFunc(),
        })
      : [],
  );

  constructor() {
    this.form?.watch(this.picked);
  }

  protected type(text: string | null | undefined): void {
    this.query.set(text ?? '');
    if (text) return this.open();
    this.picked.set(undefined);
    this.close();
  }

  /** @param shown the name without its markup */
  protected pick(suggestion: Suggestion<T>, shown: string | null): void {
    this.picked.set(suggestion);
    this.query.set(shown?.trim() ?? '');
    this.close();
  }

  protected async add(): Promise<void> {
    const picked = this.picked();
    if (!picked) return;
    this.selected.emit(picked.object);
    this.picked.set(undefined);
    this.query.set('');
    if (!this.autoRefocus()) return this.close();
    this.open();
    await this.field().setFocus();
  }

  protected open(): void {
    if (this.isOpen()) return;
    this.isOpen.set(true);
    this.onFocus.emit();
  }

  protected close(): void {
    if (!this.isOpen()) return;
    this.isOpen.set(false);
    this.onBlur.emit();
  }

  protected leave({ relatedTarget }: FocusEvent): void {
    if (!(relatedTarget instanceof Node && this.element.contains(relatedTarget))) this.close();
  }
}
