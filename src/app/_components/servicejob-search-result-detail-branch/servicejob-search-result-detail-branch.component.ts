/*
 * Shows the attributes of one branch under a title with a close button. The branch comes in as a
 * required input and goes straight to the generic detail view, which learns from objRef and maskid
 * that it has a branch to show. Nothing is looked up here, so the opener has to pass the whole
 * object and not just its id.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import type { Branch } from '../../_model/branch';
import { CloseButtonComponent } from '../close-button/close-button.component';
import { ObjectDetailComponent } from '../object-detail/object-detail.component';
import { PageHeader } from '../page-header/page-header.component';

/** A customer site that a search has found. A modal. */
@Component({
  selector: 'app-servicejob-search-result-detail-branch',
  template: `
    <ion-header [pageTitle]="'COMPONENT.SERVICEJOB-SEARCH-RESULT-DETAIL-BRANCH.TITLE' | translate">
      <ion-buttons slot="start"><app-close-button /></ion-buttons>
    </ion-header>
    <ion-content>
      <app-object-detail-component [object]="branch()" objRef="kez/Branch" maskid="branchdetail" />
    </ion-content>
  `,
  imports: [CloseButtonComponent, IonButtons, IonContent, ObjectDetailComponent, PageHeader, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ServicejobSearchResultDetailBranchComponent {
  readonly branch = input.required<Branch>();
}
