/*
 * Exchanges an eight-digit code for a token id and hands that id to the app service, then starts a
 * synchronisation and gets out of the way. Opening the page already requests a code, and `resend`
 * repeats that request. From there `save` sets the order: check the field, submit the code, begin
 * the sync, close, and wait for the sync to end. The `failure` signal holds the outcome of the
 * last refused attempt and is emptied as soon as the user edits the code or tries again. A
 * sign-out closes the page as well, through the same `close`.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { TranslatePipe } from '@ngx-translate/core';
import { filter } from 'rxjs';
import { MAKER } from '../../../environments/maker';
import { LogoComponent } from '../../_components/logo/logo.component';
import { RemoteAction } from '../../_model/remote-action';
import { OnScreenKeyboard } from '../../_platform/keyboard/on-screen-keyboard';
import { openTab } from '../../_platform/browser-tab/open-tab';
import { AppService } from '../../_services/app/app.service';
import { AuthenticationService } from '../../_services/authentication/authentication.service';
import { CommunicationService } from '../../_services/communication/communication.service';
import { LoadingService } from '../../_services/loading/loading.service';
import { underIndicator } from '../../_services/loading/under-indicator';
import { SyncService } from '../../_services/sync/sync.service';
import { textMember } from '../../_util/functions/values';
import { KEZComponent } from '../../_util/kez-component';
import { TrimValueDirective } from '../../_util/trim-value.directive';
import { TokenFailure, toTokenFailure } from './token-failure';

const NAME = 'TokenIdPage';

/** Trades the code of a text message for the id of this device. Covers the app until that is done. */
@Component({
  selector: 'app-token-id',
  templateUrl: './token-id.page.html',
  imports: [
    IonButton,
    IonContent,
    IonInput,
    LogoComponent,
    ReactiveFormsModule,
    TranslatePipe,
    TrimValueDirective,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TokenIdPage extends KEZComponent {
  private readonly communicationService = inject(CommunicationService);
  private readonly appService = inject(AppService);
  private readonly authenticationService = inject(AuthenticationService);
  private readonly syncService = inject(SyncService);
  private readonly loadingService = inject(LoadingService);
  private readonly keyboard = inject(OnScreenKeyboard);
  private readonly modalElement = inject(IonModalToken);

  /**
   * Both validators are needed, because Angular's pattern validator lets an empty value pass.
   * '12345678' is valid; '1234567' and '1234 5678' are not.
   */
  readonly token = new FormControl('', {
    nonNullable: true,
    validators: [(control) => Validators.required(control), Validators.pattern(/^[0-9]{8}$/)],
  });
  readonly failure = signal<TokenFailure | undefined>(undefined);

  readonly resend = underIndicator(this.loadingService, () => this.communicationService.requestTokenId());

  /** True when the device has got its token. */
  private readonly submit = underIndicator(this.loadingService, async () => {
    // Whatever rejects in here ends in the catch below, so `save` gets false and need not handle
    // an exception.
    try {
      this.failure.set(undefined);
      const tokenId = await this.requestToken(this.token.value);
      if (!tokenId) return false;
      // Runs before the field is emptied: if it rejects, the typed code is still there for another
      // attempt.
      await this.appService.updateTokenId(tokenId);
      // Used up: a tap on the closing page must not send it again.
      this.token.reset();
      return true;
    } catch (error) {
      const failure = toTokenFailure(error);
      this.logger.warn(NAME, '- The code was not accepted', failure);
      this.failure.set(failure);
      return false;
    }
  });

  constructor() {
    super();
    void this.allowScroll(false);
    // A failure goes to the global error handler: the user can ask for another code.
    void this.communicationService.requestTokenId();
    // `logout` does not close the page itself. That happens here, when the authentication state
    // emits false, whichever part of the app ended the session.
    void this.manageSubscription(
      this.authenticationService.authenticationState
        .pipe(filter((isSignedIn) => !isSignedIn))
        .subscribe(() => void this.close()),
    );
  }

  /**
   * Gives back the scrolling that the constructor took away, however the page came to be closed.
   */
  override ngOnDestroy(): void {
    void this.allowScroll(true);
    super.ngOnDestroy();
  }

  codeChanged(): void {
    this.failure.set(undefined);
  }

  async save(): Promise<void> {
    // The order matters: an invalid code stops at the first test and is not sent. When `submit`
    // gives false, the page stays open so that the user can correct the code or ask for a new one.
    if (this.token.invalid || !(await this.submit())) return;
    // Begun while this page still covers the menus, which have nothing to show yet.
    const synchronised = this.syncService.sync(true);
    await this.close();
    // Awaited after closing, so the user does not look at this page for the length of the sync,
    // while a failed sync still rejects this method.
    await synchronised;
  }

  troubleshooting(): void {
    this.logger.log(NAME, '- Open Troublepage');
    // Nothing may be awaited ahead of this call, or Safari no longer counts it as part of the tap
    // and refuses the tab.
    openTab(MAKER.tokenHelpPage);
  }

  async logout(): Promise<void> {
    this.logger.log(NAME, '- Logout requested');
    await this.authenticationService.logout();
  }

  /**
   * Builds the request first, since URL, headers, body and method come from the communication
   * service, and then sends it. The result may be undefined, which `submit` treats as no success.
   */
  private async requestToken(tokenCode: string): Promise<string | undefined> {
    const action = new RemoteAction({
      endpoint: 'tokenid',
      data: { tokenCode },
      cachable: false,
      fifo: false,
    });
    const { url, headers, body, httpMethod } = await this.communicationService.getServerRequest(action);
    return textMember(await this.communicationService.sendRequest(url, headers, body, httpMethod), 'token');
  }

  private async close(): Promise<void> {
    // Comes first, so that a sign-out during the dismissal cannot dismiss the modal a second time.
    this.unsubscribeSubscriptions();
    await this.modalElement.dismiss();
  }

  /**
   * Swallows failures after logging them, which is why the callers can leave the promise
   * unawaited. A device without this ability can still use the page.
   */
  private async allowScroll(allowed: boolean): Promise<void> {
    try {
      await this.keyboard.allowScroll(allowed);
    } catch (error) {
      this.logger.log(NAME, '- Cannot disable scroll on this device', error);
    }
  }
}
