/*
 * Takes a text from the user and sends it as a remote action, together with a pin if there is one.
 * The pin starts as the one named in the address and can be replaced in the plan marker bar, which
 * appears only if a parameter enables it. Saving runs under the loading indicator; the page is
 * left only once the action has been sent, and a failure leads to an alert instead.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  numberAttribute,
  signal,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { PageHeader } from '../../_components/page-header/page-header.component';
import { PlanMarkerBarComponent } from '../../_components/plan-marker-bar/plan-marker-bar.component';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { ErrorService } from '../../_services/error-handler/error.service';
import { ExtFilesService } from '../../_services/ext-files/ext-files.service';
import { LoadingService } from '../../_services/loading/loading.service';
import { underIndicator } from '../../_services/loading/under-indicator';
import { findPin, PinsService } from '../../_services/pins/pins.service';
import { NoteRemoteActionBuilder } from '../../_services/remote-action-builder/builders/note.remote-action-builder';
import { PageBuilderContext } from '../../_services/remote-action-builder/page-builder-context';
import { RemoteActionSender } from '../../_services/remote-action-builder/remote-action-sender';
import { loadedText } from '../../_services/texts/texts';
import { convertStringBool } from '../../_util/functions/convert-string-bool';
import { injectPageCompletion } from '../../_util/leave-page';

/** A text about the current job or, with a pin in the address, about a point on one of its plans. */
@Component({
  selector: 'app-note',
  template: `
    <ion-header [pageTitle]="'PAGE.NOTE.TITLE' | translate" withBack>
      @if (planmarker()) {
        <app-plan-marker-bar texts="PAGE.NOTE.TOOLBAR.PLANMARKER" [(pin)]="pin" />
      }
    </ion-header>
    <ion-content>
      <div class="app-column app-form">
        <ion-textarea
          labelPlacement="stacked"
          [label]="'PAGE.NOTE.TEXTNOTE.LABEL' | translate"
          [rows]="5"
          [autoGrow]="true"
          (ionInput)="textnote.set($event.detail.value ?? '')"
        />
        <ion-button expand="block" [disabled]="!textnote()" (click)="submit()">
          {{ 'PAGE.NOTE.BUTTON.SAVE' | translate }}
        </ion-button>
      </div>
    </ion-content>
  `,
  imports: [IonButton, IonContent, IonTextarea, PageHeader, PlanMarkerBarComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NotePage {
  /** Of a pin that the server knows. */
  readonly pinId = input(undefined, { transform: numberAttribute });
  /** Of one that only this device has. */
  readonly pinLid = input(undefined, { transform: numberAttribute });

  /**
   * Obtained while the page is being constructed, since injection works only then; submit calls
   * the result later.
   */
  private readonly complete = injectPageCompletion();
  private readonly context = inject(PageBuilderContext);
  private readonly errorService = inject(ErrorService);
  private readonly extFilesService = inject(ExtFilesService);
  private readonly pinsService = inject(PinsService);
  private readonly sender = inject(RemoteActionSender);
  private readonly translate = inject(TranslateService);
  private readonly parameters = toSignal(inject(AppParameterService).appParameters$);

  /**
   * The parameters are undefined until they have been loaded, hence the optional access. The bar
   * can therefore appear after the page has opened.
   */
  protected readonly planmarker = computed(() =>
    convertStringBool(this.parameters()?.['note.planmarker.enabled']),
  );
  /**
   * An empty text disables the save button. The text is not trimmed, so a single space is enough
   * to enable it.
   */
  protected readonly textnote = signal('');
  /**
   * Writable, so that the bar can set another pin through its two-way binding. If pinId or pinLid
   * changes, the pin is looked up anew and the user's choice is replaced.
   */
  protected readonly pin = linkedSignal(() => findPin(this.pinsService, this.pinId(), this.pinLid()));

  protected readonly submit = underIndicator(inject(LoadingService), async () => {
    try {
      const { context, extFilesService } = this;
      // Text and pin are read at the moment of saving. The builder gets the page context and the
      // file service along with them.
      await this.sender.send(
        new NoteRemoteActionBuilder(context, extFilesService, this.textnote(), 'text/plain', this.pin()),
      );
      // Waits for the sending, so a failed one leaves the page open with the text still in the
      // field. A failure to leave the page also ends in the alert below.
      await this.complete();
    } catch (error) {
      // Awaited first, because the alert takes the finished message as its argument.
      const message = await loadedText(this.translate, 'PAGE.NOTE.ERRORS.PROCESSING');
      await this.errorService.showErrorAlert(message, error);
    }
  });
}
