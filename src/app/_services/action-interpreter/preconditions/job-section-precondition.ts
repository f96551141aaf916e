/*
 * Decides whether an action may run with the job section the user is in, and otherwise shows an
 * alert whose buttons lead back to the action through run. isMet first looks for a missing
 * required section and then for a more precise one to offer. Section and job are read from the
 * client state at each check, so the class itself keeps nothing between calls. A choice in an
 * alert goes through enter, and the action then passes isMet again from the start.
 */
import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { JobSection, JobSectionLevel } from '../../../_model/job-section';
import { AlertService } from '../../alert/alert.service';
import { ClientStateService } from '../../client-state/client-state.service';
import { JobSectionsService } from '../../job-section/job-sections.service';
import { LoggingService } from '../../logging/logging.service';
import { loadedText } from '../../texts/texts';
import type { KEZAction } from '../../../_model/kez-action';
import { isDeeper, isExactLevel, meetsLevel } from './job-section-levels';
import type { Precondition, RunAction } from './precondition';

const NAME = 'JobSectionPrecondition';

/** Ties an action to a part of the current job, as precise as the action needs it. */
@Injectable({ providedIn: 'root' })
export class JobSectionPrecondition implements Precondition {
  constructor(
    private readonly logger: LoggingService,
    private readonly clientState: ClientStateService,
    private readonly jobSections: JobSectionsService,
    private readonly alertService: AlertService,
    private readonly translate: TranslateService,
  ) {}

  async isMet(action: KEZAction, run: RunAction): Promise<boolean> {
    // ANY is met by whatever section is current, so an action that names no level only needs to be
    // somewhere in a divided job.
    const level = action.requiredJobSectionLevel ?? 'ANY';
    if (action.requireJobSection === true && this.lacksSection(level)) {
      await this.askForSection(action, level, run);
      return false;
    }
    // An exact level rules the offer out, since a child of a LEVEL_2 section would no longer meet
    // LEVEL_2. With ANY or LEVEL_2_OR_HIGHER going deeper does no harm to the requirement.
    if (
      action.alwaysAskHigherJobSectionIfAvailable === true &&
      !isExactLevel(level) &&
      this.children.length
    ) {
      this.logger.log(NAME, 'higherJobSectionAvailable');
      await this.offerMorePreciseSection(action, run);
      return false;
    }
    return true;
  }

  /**
   * Looked up anew at each access. A method that needs the same section in several steps takes it
   * into a local first, as lacksSection does.
   */
  private get current(): JobSection | undefined {
    return this.jobSections.getJobSectionById(this.clientState.theState.value?.jobSectionId);
  }

  /** Without a current section the top ones of the job. */
  private get children(): JobSection[] {
    return this.jobSections.getChildJobSection(this.current);
  }

  /** A job that is not divided lacks none. */
  private lacksSection(level: string): boolean {
    const jobId = this.clientState.theState.value?.serviceJobId;
    // Comes before the level is looked at, so even HIGHEST or an unknown level passes for a job
    // without sections, where the user would have nothing to choose.
    if (!this.jobSections.getJobSectionsByServicejobId(jobId).length) return false;
    const { current } = this;
    this.logger.log(
      NAME,
      'checkRequiredJobSections checking for jobsections with required level',
      level,
      current,
    );
    // With the current section at LEVEL_3, LEVEL_2_OR_HIGHER is met because "LEVEL_3" >=
    // "LEVEL_2", while plain LEVEL_2 is not.
    const isMet = meetsLevel(current, level, this.children.length > 0);
    if (isMet === undefined)
      this.logger.warn(NAME, 'checkRequiredJobSections: unknown level detected', level);
    // An unknown level gives undefined, which counts as lacking: the action is held back and the
    // user is asked.
    return !isMet;
  }

  private async askForSection(action: KEZAction, level: string, run: RunAction): Promise<void> {
    const { current } = this;
    // Only an exact level that the user has already passed needs the way up: LEVEL_1 required at
    // LEVEL_3. The other way round, LEVEL_3 required at LEVEL_1, the user picks a child, and the
    // action run again asks once more until the level is reached.
    if (!isExactLevel(level) || !isDeeper(current, level))
      return this.selectSection(action, this.children, run);
    const above = this.jobSections.getParentJobSectionWithLevel(level, current);
    if (above) return this.offerSectionAbove(action, level, above, run);
    // The back end sent the section without those above it.
    const ofLevel = this.jobSections.jobSections$.value.filter((section) => section.level === level);
    await this.selectSection(action, ofLevel, run);
  }

  private async offerSectionAbove(
    action: KEZAction,
    level: JobSectionLevel,
    above: JobSection,
    run: RunAction,
  ): Promise<void> {
    // Puts the prefix of this alert before the one that the method text adds: TITLE becomes
    // SERVICE.ACTION-INTERPRETER.REQUIREDJOBSECTION.DOWNGRADE.ALERT.TITLE.
    const text = (name: string, params?: Record<string, unknown>) =>
      this.text(`REQUIREDJOBSECTION.DOWNGRADE.ALERT.${name}`, params);
    await this.alertService.show({
      title: await text('TITLE'),
      subtitle: await text('SUBTITLE', { jobSectionLabel: await this.text(`JOBSECTIONS.${level}`) }),
      message: await text('MESSAGE', {
        curFullJobSectionLabel: this.jobSections.getFullJobSectionLabel(this.current),
        fullJobSectionLabel: this.jobSections.getFullJobSectionLabel(above),
      }),
      confirm: await text('CONFIRM'),
      onConfirm: () => {
        this.logger.log(NAME, 'JobSection alert user agreed to downgrade');
        void this.enter(above, action, run);
      },
      backdropDismiss: false,
      cancel: await text('ABORT'),
    });
  }

  private async selectSection(
    action: KEZAction,
    choices: readonly JobSection[],
    run: RunAction,
  ): Promise<void> {
    await this.showSelection(
      'NONE-OPTIONAL-INPUT',
      choices,
      (chosen: JobSection | undefined) => void this.enter(chosen, action, run),
    );
  }

  private async offerMorePreciseSection(action: KEZAction, run: RunAction): Promise<void> {
    // Confirming means to go on with the present section, so the chosen value is not taken here.
    // The flag has to be cleared before run, or isMet would offer the same sections again.
    const goOn = () => {
      // In the record itself: a menu that runs it again does not ask again.
      action.alwaysAskHigherJobSectionIfAvailable = false;
      void run(action);
    };
    await this.showSelection('OPTIONAL-INPUT', this.children, goOn, [
      {
        text: await this.text('REQUIREDJOBSECTION.SELECTION.ALERT.BUTTON.TEXT'),
        // The flag stays set on this way, so after entering a child the user is offered that one's
        // children in turn, until there are none.
        handler: (chosen: JobSection | undefined) => void this.enter(chosen, action, run),
      },
    ]);
  }

  /**
   * The kind changes the wording only; what the buttons do comes from confirm and more. The type
   * of more is taken from showAlert by position, so it depends on the order of the parameters
   * there.
   */
  private async showSelection(
    kind: 'OPTIONAL-INPUT' | 'NONE-OPTIONAL-INPUT',
    choices: readonly JobSection[],
    confirm: (chosen: JobSection | undefined) => void,
    more: Parameters<AlertService['showAlert']>[10] = [],
  ): Promise<void> {
    const text = (name: string, params?: Record<string, unknown>) =>
      this.text(`REQUIREDJOBSECTION.SELECTION.ALERT.${name}`, params);
    const currentJobSectionString = this.jobSections.getFullJobSectionLabel(this.current);
    // An empty label makes addOn empty too, and the filter below then drops it, so that the
    // message gets no trailing space.
    const addOn = currentJobSectionString && (await text('MESSAGE-ADD-ON', { currentJobSectionString }));
    await this.alertService.show({
      title: await text('TITLE'),
      subtitle: await text(`SUBTITLE.${kind}`),
      message: [await text('MESSAGE'), addOn].filter(Boolean).join(' '),
      confirm: await text(`CONFIRM.${kind}`),
      onConfirm: confirm,
      inputs: choices.map((section) => ({ type: 'radio', label: section.label, value: section })),
      backdropDismiss: false,
      cancel: await text('ABORT'),
      additionalButtons: more,
    });
  }

  /** Without a choice the action asks again. */
  private async enter(section: JobSection | undefined, action: KEZAction, run: RunAction): Promise<void> {
    // Has to be finished before the action runs, because isMet reads the section from the client
    // state and would otherwise still find the old one.
    if (section) await this.clientState.setJobSectionId(section.id);
    await run(action);
  }

  private text(key: string, params?: Record<string, unknown>): Promise<string> {
    return loadedText(this.translate, `SERVICE.ACTION-INTERPRETER.${key}`, params);
  }
}
