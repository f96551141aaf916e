/*
 * Leads through the screens of a request and sends the result. An effect follows the builder's
 * current step, `showStep` creates the screen for it and waits for one event, and `navigate`
 * stores the values and then goes on, sends or leaves. Sending leaves the page first and builds
 * the request afterwards, so that part of the code can outlive the page. `isSending` therefore
 * decides whether `ngOnDestroy` or `leaveAndSend` ends the search for the position.
 */
import {
  ChangeDetectionStrategy,
  Component,
  type ComponentRef,
  effect,
  inject,
  input,
  type OnDestroy,
  untracked,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { PageHeader } from '../../_components/page-header/page-header.component';
import type {
  RemoteActionStepComponent,
  RemoteActionStepNavigation,
} from '../../_components/remote-action-step/remote-action-step.component';
import { errorDetails, messageOf } from '../../_util/functions/error-details';
import { ErrorService } from '../../_services/error-handler/error.service';
import { NOXErrorHandlerService } from '../../_services/error-handler/nox-error-handler.service';
import { LoadingService } from '../../_services/loading/loading.service';
import { underIndicator } from '../../_services/loading/under-indicator';
import { LocationService } from '../../_services/location/location.service';
import { RemoteActionBuilderService } from '../../_services/remote-action-builder/remote-action-builder.service';
import { RemoteActionSender } from '../../_services/remote-action-builder/remote-action-sender';
import { loadedText } from '../../_services/texts/texts';
import { KEZComponent } from '../../_util/kez-component';
import { injectPageCompletion, leavePage } from '../../_util/leave-page';
import { GenericRemoteActionDirective } from './generic-remote-action.directive';

const NAME = 'GenericRemoteActionPage';

/** The wizard: shows the screens of a builder one after the other and sends what it has built. */
@Component({
  selector: 'app-generic-remote-action',
  templateUrl: './generic-remote-action.page.html',
  styleUrl: './generic-remote-action.page.css',
  imports: [GenericRemoteActionDirective, IonContent, PageHeader, TranslatePipe],
  // The screens are created by code, out of reach of styles of this component alone.
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GenericRemoteActionPage extends KEZComponent implements OnDestroy {
  /** Query parameters: where to go after sending, and whether the user must stay. */
  readonly customBackUrl = input<string>();
  readonly disableBack = input<string>();

  protected readonly remoteActionBuilder = inject(RemoteActionBuilderService).getRemoteActionBuilder();
  /**
   * The screen on display, kept so that the next one can push it out.
   */
  private screen: ComponentRef<RemoteActionStepComponent> | undefined;
  private isSending = false;
  /** Nearly every request tells the position, which can take a while. */
  private readonly stopLocating = inject(LocationService).lookAhead();
  private readonly host = viewChild.required(GenericRemoteActionDirective);
  private readonly navigation = inject(NavController);
  private readonly complete = injectPageCompletion();
  private readonly sender = inject(RemoteActionSender);
  private readonly errorHandler = inject(NOXErrorHandlerService);
  private readonly errorService = inject(ErrorService);

  /** The user sees the menu while the request is built. */
  private readonly leaveAndSend = underIndicator(
    inject(LoadingService),
    async (screen: RemoteActionStepComponent) => {
      if (!this.remoteActionBuilder) return;
      // Has to be set before leaving: `ngOnDestroy` would otherwise stop locating while the
      // request still needs the position.
      this.isSending = true;
      const url = this.customBackUrl();
      // Not awaited, so building the request starts while the navigation is still running.
      void (url ? leavePage(this.navigation, url) : this.complete());
      try {
        // The values are asked of the screen after leaving has begun, so a screen must be able to
        // answer even when it is no longer displayed.
        await this.sender.send(this.remoteActionBuilder, await screen.getDataValues());
      } finally {
        // Also reached when building or sending fails, since `ngOnDestroy` no longer takes care of
        // it.
        this.stopLocating();
      }
    },
  );

  constructor() {
    super();
    effect(() => {
      // The step is meant to be the one thing that triggers this effect. `showStep` reads further
      // signals such as `host`, which `untracked` keeps from becoming triggers.
      if (this.remoteActionBuilder?.currentUIStep()) untracked(() => void this.showStep());
    });
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    if (!this.isSending) this.stopLocating();
  }

  private async showStep(): Promise<void> {
    // Without a new screen the old one stays, together with its subscription.
    const screen = await this.remoteActionBuilder?.generateComponent(this.host().viewContainerRef);
    if (!screen) return;
    // The first screen comes with the page, the others slide in.
    if (this.screen) {
      // Neither movement is awaited: both screens are in the container for a while, and the new
      // one can already be subscribed to.
      void slideOut(this.screen);
      void slideIn(screen);
    }
    this.screen = screen;
    const { instance } = screen;
    // A screen must not emit while it is being subscribed to, because the handler uses
    // `subscription`, which has no value until `subscribe` returns.
    const subscription = instance.navigation.subscribe((event) => {
      // A second tap finds nobody who listens.
      subscription.unsubscribe();
      void this.navigate(instance, event);
    });
  }

  private async navigate(
    screen: RemoteActionStepComponent,
    { navType, values }: RemoteActionStepNavigation,
  ): Promise<void> {
    // Comes before the branches, so that the next step and the request both find the values of
    // this screen in the builder.
    this.remoteActionBuilder?.updateRemoteActionFields(values);
    if (navType === 'NEXT') this.remoteActionBuilder?.next(await screen.getDataValues());
    else if (navType === 'SEND') await this.send(screen);
    else await leavePage(this.navigation);
  }

  /**
   * The page may be gone by the time this fails, so the user learns of it through an alert and not
   * on the page.
   */
  private async send(screen: RemoteActionStepComponent): Promise<void> {
    try {
      await this.leaveAndSend(screen);
    } catch (error) {
      this.logger.error(
        NAME,
        '- remote action could not be generated',
        messageOf(error),
        errorDetails(error),
      );
      await this.showFailure(error);
    }
  }

  /**
   * The error handler goes first. If it has no result for this error, a general message is shown
   * with the error attached.
   */
  private async showFailure(error: unknown): Promise<void> {
    const result = await this.errorHandler.handleError(error);
    if (result) return this.errorService.showErrorHandlerResult(result);
    const message = 'PAGE.GENERIC-REMOTE-ACTION.ALERT.MESSAGE';
    await this.errorService.showErrorAlert(await loadedText(this.translate, message), error);
  }
}

/** Hears nothing on its way: the second tap of an impatient finger would choose something on the new screen. */
async function slideIn(screen: ComponentRef<RemoteActionStepComponent>): Promise<void> {
  const element = screen.location.nativeElement as HTMLElement;
  element.inert = true;
  await animate(element, 'app-enters');
  // Reached even if the animation is cancelled, otherwise the new screen would stay deaf to taps.
  element.inert = false;
}

async function slideOut(screen: ComponentRef<RemoteActionStepComponent>): Promise<void> {
  const element = screen.location.nativeElement as HTMLElement;
  element.inert = true;
  // While both screens exist, a screen reader should find the new one alone.
  element.setAttribute('aria-hidden', 'true');
  await animate(element, 'app-leaves');
  // Destroying it earlier would make the screen vanish instead of sliding out.
  screen.destroy();
}

/**
 * The class starts the animations of the style sheet, and `getAnimations` lists them. Without any,
 * the list is empty and the wait ends at once. `finished` rejects when an animation is cancelled,
 * which `allSettled` accepts, so the callers can tidy up in either case.
 */
async function animate(element: HTMLElement, name: string): Promise<void> {
  element.classList.add(name);
  await Promise.allSettled(element.getAnimations().map(({ finished }) => finished));
}
