/*
 * Offers the keywords of the current job as a list and reports the picked one. With no job or no
 * keywords it logs a warning and confirms by itself.
 */
import { ChangeDetectionStrategy, Component, OnInit } from '@angular/core';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';
import { DataListComponent } from '../../data-list/data-list.component';
import { injectCurrentJob } from '../current-job';
import { RemoteActionStepComponent } from '../remote-action-step.component';

/** One of the keywords of the job. Ends at once for a job that has none. */
@Component({
  selector: 'app-keyword-select',
  template: `
    <h2>{{ job?.name }}</h2>
    <app-data-list [items]="items" [onClick]="choose" />
  `,
  styleUrl: '../step-list.css',
  imports: [DataListComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class KeywordSelectComponent extends RemoteActionStepComponent implements OnInit {
  /**
   * The second call reads the signal once, so job and list stay fixed while the screen is open.
   * This field must stay above items, which is built from it.
   */
  protected readonly job = injectCurrentJob()();
  protected readonly items = (this.job?.keywordlist ?? []).map((keyword) => ({
    id: keyword,
    title: keyword,
  }));
  private selectedKeyword = '';

  ngOnInit(): void {
    if (this.items.length) return;
    this.logger.warn(
      'KeywordSelectComponent',
      '- Skip Keyword selection: No keywords available in current servicejob:',
      this.job?.label,
    );
    // Confirms without a pick, so selectedKeyword keeps its initial value and is sent like that.
    this.confirm();
  }

  protected readonly choose = (id: unknown): void => {
    this.selectedKeyword = String(id);
    this.logger.log('KeywordSelectComponent', '- Keyword selected:', this.selectedKeyword);
    this.confirm();
  };

  async getDataValues(): Promise<RemoteActionDataValue[]> {
    return [{ key: 'usekeyword', value: this.selectedKeyword }];
  }
}
