import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';

/** A logo of `assets/image`. Each has a file for dark screens: WebKit ignores the colour scheme inside an image. */
@Component({
  selector: 'app-logo',
  template: `
    <picture>
      <source [srcset]="path() + '-dark.svg'" media="(prefers-color-scheme: dark)" />
      <img class="app-logo" [src]="path() + '.svg'" [alt]="alt()" />
    </picture>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LogoComponent {
  readonly file = input('Kez-app_logo_mit_subline');
  readonly alt = input('Kez.app');
  protected readonly path = computed(() => `assets/image/${this.file()}`);
}
