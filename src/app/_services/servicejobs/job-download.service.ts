/*
 * Runs a download round in three phases. presync and postsync go to the job service and then to
 * each injected member, while sync reads the configured source, fetches one reply and stores it
 * within a single transaction. For one source the reply is the job list itself; otherwise it is a
 * dictionary from which each member takes the list under its own name, with the jobs stored last.
 * Meanwhile a subscription gathers the waiting remote actions in a shared set, which the job step
 * lays over the records received.
 */
import { Inject, Injectable } from '@angular/core';
import type { ClientState } from '../../_model/client-state';
import { getEndpointForJobSource, JobSource } from '../../_model/job-source';
import type { Databag } from '../../_model/kez-object';
import type { RemoteAction } from '../../_model/remote-action';
import { isDict, isUndefinedOrNull } from '../../_util/functions/values';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { ClientStateService } from '../client-state/client-state.service';
import { APILevel } from '../communication/api-level';
import { DownloadService } from '../data/download.service';
import { LeftOutRecords } from '../data/left-out-records';
import { plainRecordsFromServer } from '../data/record-class';
import { LoggingService } from '../logging/logging.service';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import type { DbTarget } from '../persistence/db-target';
import { PreferencesService } from '../preferences/preferences.service';
import { RemoteActionService } from '../remote-action/remote-action.service';
import { Syncable } from '../sync/syncable';
import { JobDownloadMember } from './job-download-member';
import { ServicejobsZivadOervice } from './servicejobs-zivad-oervice';
import { withUnsentReports } from './unsent-reports';

/** They give only the jobs of their kind, and those that the request names. */
const SOURCES_WITH_ADDITIONAL_JOBS: readonly (JobSource | undefined)[] = [
  JobSource.syncTeamPlannedJobsWithBranches,
  JobSource.syncNoTourJobsWithBranches,
];

/**
 * Downloads the day: the jobs and all that hangs on them, in one reply and one transaction. The device has the old day or
 * the new one, whatever happens meanwhile.
 */
@Injectable({ providedIn: 'root' })
export class JobDownloadService implements Syncable {
  /** By this name users and support know the download. */
  readonly serviceName = 'ServicejobsZivadOervice';
  /** During the download: any of them may be accepted after the back end has gathered the jobs. */
  private readonly unsent = new Set<RemoteAction>();

  constructor(
    private readonly logger: LoggingService,
    private readonly persistence: DbPersistenceService,
    private readonly downloads: DownloadService,
    private readonly appParameterService: AppParameterService,
    private readonly preferencesService: PreferencesService,
    private readonly clientStateService: ClientStateService,
    private readonly servicejobs: ServicejobsZivadOervice,
    private readonly outbox: RemoteActionService,
    private readonly leftOut: LeftOutRecords,
    @Inject(JobDownloadMember) private readonly members: readonly JobDownloadMember[],
  ) {}

  /**
   * One after another: a member starts only when those before it are done, and a rejection keeps
   * the later ones from being called.
   */
  async presync(): Promise<void> {
    await this.servicejobs.presync();
    for (const member of this.members) await member.presync();
  }

  async sync(apiLevel: APILevel): Promise<void> {
    if (!this.downloads.isSignedIn) return;
    const parameter = this.appParameterService.appParameters$.value?.['kezmc.mode.jobsource'];
    // The source 0 is valid, so a plain truth test would wrongly end the download here.
    if (isUndefinedOrNull(parameter)) {
      this.logger.warn(this.serviceName, '- The back end has not said which jobs to download');
      return;
    }
    // The parameter may come as text: '5' and 5 must both match the same enum member in the
    // comparisons below.
    const source: JobSource = Number(parameter);
    // The set outlives a run. Without this, actions of the previous download would be laid over
    // the new reply.
    this.unsent.clear();
    // Subscribed before the request and only ever adding: if the list goes from [a] to [b] and
    // then to [], both a and b stay in the set.
    const watch = this.outbox.remoteActions$.subscribe((waiting = []) =>
      waiting.forEach((action) => this.unsent.add(action)),
    );
    try {
      // Fetched before the transaction opens, so a failed request changes no stored record and no
      // transaction waits for the network.
      const reply = await this.download(parameter, source);
      await this.persistence.transaction((transaction) =>
        source === JobSource.syncNoTourJobs
          ? this.replaceJobs(reply, transaction)
          : this.replaceDay(reply, apiLevel, transaction),
      );
      // Runs after the commit. An error here rejects the sync although the new day is already
      // stored.
      await this.servicejobs.dropTakenOverJobs();
    } catch (error) {
      this.logger.error(this.serviceName, 'Error downloading Servicejobs: ', error);
      throw error;
    } finally {
      // Needed after success and failure alike, or each run would leave one more subscription
      // filling the set.
      watch.unsubscribe();
    }
  }

  async postsync(): Promise<void> {
    await this.servicejobs.postsync();
    for (const member of this.members) await member.postsync();
  }

  private async download(parameter: unknown, source: JobSource): Promise<unknown> {
    const endpoint = getEndpointForJobSource(parameter);
    if (!endpoint) throw new Error(`The app does not know the job source ${JSON.stringify(parameter)}`);
    return this.downloads.fetch(endpoint, await this.requestData(source));
  }

  /** Jobs outside the source's selection that the user needs as well: the favourites and the current one. */
  private async requestData(source: JobSource): Promise<Record<string, unknown>> {
    if (!SOURCES_WITH_ADDITIONAL_JOBS.includes(source)) return {};
    const favourites = await this.preferencesService.getFavouriteServicejobs();
    const current = this.state?.serviceJobId;
    // Favourites 17 and 42 with the current job 501 give '17,42,501'; with neither, the text is
    // empty.
    const ids = [...favourites, ...(current ? [current] : [])].map(({ kezId }) => kezId);
    return { requestingAdditionalSjobs: ids.join(',') };
  }

  private async replaceDay(reply: unknown, apiLevel: APILevel, within: DbTarget): Promise<void> {
    // Checked before the first replace, so that a text or a bare list does not pass for a day
    // without records.
    if (!isDict(reply)) throw new Error('The back end did not answer with the jobs and what belongs to them');
    // endsAt is exclusive: at that level and above the member is skipped and its stored records
    // stay as they are.
    for (const member of this.members)
      if (member.endsAt === undefined || apiLevel < member.endsAt)
        await member.replace(this.recordsOf(reply, member.name), within, this.state);
    await this.replaceJobs(this.recordsOf(reply, 'jobs'), within);
  }

  private async replaceJobs(records: unknown, within: DbTarget): Promise<void> {
    // The set is read only now, when the reply is being stored, so actions that came up during the
    // fetch count too.
    const present = withUnsentReports(records, [...this.unsent]);
    await this.servicejobs.receiveServicejobs(present, this.state?.jobsInUse ?? [], within);
  }

  /**
   * A list that the reply lacks counts as empty and so replaces the old records with none.
   */
  private recordsOf(reply: Databag, member: string): Databag[] {
    return plainRecordsFromServer(reply[member] ?? [], this.leftOut.of(member));
  }

  /**
   * Read anew at each use, because the user may turn to another job while the download runs.
   */
  private get state(): ClientState | undefined {
    return this.clientStateService.theState.value;
  }
}
