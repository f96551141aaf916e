import { ChangeDetectionStrategy, Component, computed, inject, resource } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, map, startWith, switchMap } from 'rxjs';
import { AppService } from '../../_services/app/app.service';
import { CommunicationService } from '../../_services/communication/communication.service';
import { CredentialsService } from '../../_services/credentials/credentials.service';
import { PushNotificationsService } from '../../_services/push-notifications/push-notifications.service';

/** Enough for support to find the registration, which is too long to be read out. */
const SHOWN_CHARACTERS = 13;

/** What support asks for: this device, this build and who uses it. */
@Component({
  selector: 'app-app-info-component',
  template: `
    @for (line of lines(); track line.label) {
      <div>{{ 'COMPONENT.APP-INFO.' + line.label | translate }}: {{ line.value }}</div>
    }
  `,
  styleUrl: './app-info.component.css',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppInfoComponent {
  private readonly appService = inject(AppService);
  private readonly push = inject(PushNotificationsService);

  // The menus may be open before the device gets its first one.
  private readonly tokenId = toSignal(
    this.appService.tokenEvent$.pipe(
      startWith(undefined),
      switchMap(() => this.appService.getTokenId().catch(() => undefined)),
    ),
  );
  private readonly version = read(() => this.appService.getAppVersion());
  private readonly buildNumber = read(() => this.appService.getBuildNumber());
  private readonly packageName = read(() => this.appService.getPackageName());
  private readonly registration = read(() => this.push.regId);
  // The last one known stays when the settings or the user are cleared.
  private readonly server = toSignal(
    inject(CommunicationService).serverConfig$.pipe(
      map((config) => config?.host),
      filter(Boolean),
    ),
  );
  private readonly user = toSignal(
    inject(CredentialsService).credentials$.pipe(
      map((credentials) => credentials?.username),
      filter(Boolean),
    ),
  );

  protected readonly lines = computed(() => {
    const registration = this.registration();
    return [
      { label: 'TOKENID', value: this.tokenId() },
      { label: 'VERSION', value: this.version() },
      { label: 'BUILD-NUMBER', value: this.buildNumber() },
      { label: 'PACKAGE', value: this.packageName() },
      { label: 'PUSH-TOKEN-TYPE', value: registration?.type },
      { label: 'PUSH-TOKEN', value: endOf(registration?.id) },
      { label: 'SERVER', value: this.server() },
      { label: 'USER', value: this.user() },
    ];
  });
}

function endOf(id: string | undefined): string | undefined {
  return id && `...${id.slice(-SHOWN_CHARACTERS)}`;
}

/** Empty until the answer is there, and when there is none. */
function read<T>(answer: () => Promise<T | undefined>): () => T | undefined {
  const result = resource({ loader: answer });
  return () => (result.hasValue() ? result.value() : undefined);
}
