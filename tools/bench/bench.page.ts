/** The app's own services without its screens, with what there is to measure on `window.bench`. */
import { ApplicationRef, ComponentRef, createComponent, EnvironmentInjector } from '@angular/core';
import { createApplication } from '@angular/platform-browser';
import { DataListComponent } from '../../src/app/_components/data-list/data-list.component';
import { DataListItem, SlidingOption } from '../../src/app/_model/data-list-item';
import { RemoteAction } from '../../src/app/_model/remote-action';
import { BranchesDbDaoService } from '../../src/app/_services/branches/branches-db-dao.service';
import { LocalStatusService } from '../../src/app/_services/local-status/local-status.service';
import { DbPersistenceService } from '../../src/app/_services/persistence/db-persistence.service';
import { DbQuery } from '../../src/app/_services/persistence/db-query';
import { RemoteActionService } from '../../src/app/_services/remote-action/remote-action.service';
import { ServicejobsZivadOervice } from '../../src/app/_services/servicejobs/servicejobs-zivad-oervice';
import { appConfig } from '../../src/app/app.config';
import { createBranches } from '../backend/data/branches';
import { drawForm } from './form.page';
import { changeArticles, forgetBranches, startApp, takeOverDay } from './goods.page';
import { frames, openMap } from './map.page';
import { createJobs, median, pace, timed } from './measures.page';
import { openRows, typeInRows } from './rows.page';
import { submitRows } from './submission.page';
import { openWeek } from './week.page';

const PAGE_SIZE = 1000;
const ACTION_RUNS = 40;
const DOWNLOAD_RUNS = 5;

/**
 * The callback of an animation frame runs before the browser paints. The timeout set inside it
 * comes after that callback, so that the work of the frame counts in the measured time.
 */
const rendered = () => new Promise<void>((resolve) => requestAnimationFrame(() => setTimeout(resolve)));

/**
 * The handlers write to the document title, so a tapped option has an effect that can be seen
 * without calling or deleting anything.
 */
const OPTIONS = new Map<string, SlidingOption>([
  [
    'call',
    {
      text: 'Call',
      icon: 'call',
      color: 'success',
      onClick: (id) => void (document.title = `call ${String(id)}`),
    },
  ],
  [
    'delete',
    {
      text: 'Delete',
      icon: 'trash',
      color: 'danger',
      onClick: (id) => void (document.title = `delete ${String(id)}`),
    },
  ],
]);

/**
 * Rows differ by their id so that heights and contents vary: row 35 gets the long subtitle (35 % 7
 * is 0), the text "8035 Zürich" and the note 35, while row 36 gets the short subtitle, no text and
 * no note.
 */
function rowOf(id: number): DataListItem {
  return {
    id,
    title: `Customer ${id}`,
    subtitle: id % 7 ? 'Bahnhofstrasse 12' : 'A customer with an unusually long address that takes two lines',
    text: id % 3 ? `${8000 + (id % 900)} Zürich` : undefined,
    leftIcon: 'business',
    rightIcon: 'chevron-forward',
    note: id % 5 ? undefined : id % 40,
    noteType: 'badge',
    endSlidingOptions: ['call', 'delete'],
  };
}

/**
 * The methods are called from outside the page as text, such as `bench.jobs(2000)`, and their
 * results leave it as plain objects of milliseconds. The order of the members matters: where two
 * figures are compared, the first is divided by the second, and their names are printed with them.
 */
class Bench {
  /**
   * The list opened last, on which typing and reordering work; before the first `openList` they
   * find none and do nothing.
   */
  private list: ComponentRef<DataListComponent> | undefined;

  constructor(private readonly injector: EnvironmentInjector) {}

  pace(): Promise<number> {
    return pace();
  }

  /** Milliseconds for storing a download, and for nothing but its prepared inserts. */
  async branches(count: number): Promise<{ download: number; inserts: number }> {
    // The first pass stores the records through the app's own service while a wrapper notes the
    // batches that reach the database. The second pass runs the same batches again without the
    // service, so the difference between the two figures is the work around the inserts.
    const persistence = this.injector.get(DbPersistenceService);
    const dao = this.injector.get(BranchesDbDaoService);
    const db = await persistence.getKezDb();
    const records = createBranches(count);
    // The pages are kept as JSON text so that parsing counts as part of the download. 50,000
    // records make 50 pages; 1,500 would make one of 1,000 and one of 500.
    const pages = Array.from({ length: Math.ceil(count / PAGE_SIZE) }, (_, page) =>
      JSON.stringify(records.slice(page * PAGE_SIZE, (page + 1) * PAGE_SIZE)),
    );

    const inserts: DbQuery[][] = [];
    const executeBatch = persistence.executeBatch.bind(persistence);
    // Replaces the method on the shared service itself, so that calls of the dao pass through here
    // as well. Batches for other connections run but are not noted. The copy keeps the note as it
    // was even if the caller changes its array later.
    persistence.executeBatch = async (connection, queries) => {
      if (connection === db) inserts.push([...queries]);
      await executeBatch(connection, queries);
    };
    await dao.clear();
    const download = await timed(async () => {
      for (const page of pages) await dao.save(await dao.fromServer(JSON.parse(page)));
    });
    // Must come before the second pass: with the wrapper still in place, each replayed page would
    // be added to the very array the loop walks through, and the loop would never end.
    persistence.executeBatch = executeBatch;

    await dao.clear();
    const bare = await timed(async () => {
      for (const page of inserts) await persistence.executeBatch(db, page);
    });
    return { download, inserts: bare };
  }

  /** Milliseconds for reading the stored branches as the start of the app does, and for nothing but their rows. */
  async readingBranches(): Promise<{ load: number; rows: number }> {
    const persistence = this.injector.get(DbPersistenceService);
    const dao = this.injector.get(BranchesDbDaoService);
    const db = await persistence.getKezDb();
    const load = await timed(() => dao.load());
    const rows = await timed(() => persistence.executeQuery(db, { statement: 'SELECT * FROM branches' }));
    return { load, rows };
  }

  /** Milliseconds for taking over a download of so many jobs, and for nothing but its prepared inserts. */
  async jobs(count: number): Promise<{ download: number; inserts: number }> {
    const persistence = this.injector.get(DbPersistenceService);
    const servicejobs = this.injector.get(ServicejobsZivadOervice);
    const reply = JSON.stringify(createJobs(count));
    // Bound to its service, because the wrapper below calls it as a plain function and would
    // otherwise lose `this`.
    const executeBatch = persistence.executeBatch.bind(persistence);
    const download: number[] = [];
    const inserts: number[] = [];
    // Each run takes over the download, empties the jobs and then replays the statements just
    // noted, so both figures of a run write the same rows on the same machine within moments. The
    // medians keep a single slow run from deciding the result.
    for (let run = 0; run < DOWNLOAD_RUNS; run++) {
      const queries: DbQuery[] = [];
      persistence.executeBatch = async (target, batch) => {
        // Not those of the log.
        queries.push(...batch.filter(({ statement }) => statement.includes('servicejobs')));
        await executeBatch(target, batch);
      };
      download.push(
        await timed(() =>
          persistence.transaction((transaction) =>
            servicejobs.receiveServicejobs(JSON.parse(reply), [], transaction),
          ),
        ),
      );
      // Put back before the jobs are cleared, so that no statement of the clearing gets among the
      // queries to be replayed.
      persistence.executeBatch = executeBatch;
      await servicejobs.clear();
      // One transaction here as well; otherwise the cost of committing would differ between the
      // two figures.
      inserts.push(await timed(() => persistence.transaction((transaction) => transaction.runSet(queries))));
      await servicejobs.clear();
    }
    return { download: median(download), inserts: median(inserts) };
  }

  /** Milliseconds for one change of a job's status among many jobs and among few. */
  async changingStatus(many: number, few: number): Promise<{ many: number; few: number }> {
    const servicejobs = this.injector.get(ServicejobsZivadOervice);
    // Starts from no jobs and no local status, so that the changes made for one count do not weigh
    // on the next.
    const measure = async (count: number) => {
      await servicejobs.clear();
      await this.injector.get(LocalStatusService).clear();
      await servicejobs.receiveServicejobs(createJobs(count), []);
      const changes: number[] = [];
      // Both counts change the same ids, 1 to `few`, so only the number of jobs around them
      // differs. With `few` at 20, job 1 gets status 30 in run 0 and status 32 in run 20: the
      // second change of a job is thus never to the status it already has.
      for (let run = 0; run < ACTION_RUNS; run++)
        changes.push(
          await timed(() =>
            servicejobs.updateStatusOfServicejob(
              { kezId: (run % few) + 1, objRef: 'kez/ServiceJob' },
              30 + (run % 3),
            ),
          ),
        );
      return median(changes);
    };
    // One after the other, as both fill and clear the same tables.
    return { many: await measure(many), few: await measure(few) };
  }

  takeOverDay(jobs: number, orderItems: number): Promise<{ download: number; inserts: number }> {
    return takeOverDay(this.injector, jobs, orderItems);
  }

  changeArticles(count: number): Promise<{ changes: number; reading: number }> {
    return changeArticles(this.injector, count);
  }

  forgetBranches(): Promise<void> {
    return forgetBranches(this.injector);
  }

  /**
   * The helper gives a bare number; the member around it supplies the name for the printed figure.
   */
  async submitRows(rows: number): Promise<{ booking: number }> {
    return { booking: await submitRows(this.injector, rows) };
  }

  startApp(): Promise<{ start: number }> {
    return startApp(this.injector);
  }

  /** Opens a list of so many rows in place of the last one; ends when its first rows are on the screen. */
  async openList(rows: number, groups = 50): Promise<{ open: number }> {
    this.list?.destroy();
    const hostElement = document.body.appendChild(document.createElement('app-data-list'));
    hostElement.style.height = '100vh';
    const list = createComponent(DataListComponent, { environmentInjector: this.injector, hostElement });
    // Ids run on through the groups: 5,000 rows in 50 groups make 100 each, and the third group
    // starts at id 200. Choose rows as a multiple of the groups, since a fraction would be cut
    // from the length of a group but would still enter the ids.
    const groupedItems = Array.from({ length: groups }, (_, group) => ({
      title: `Street ${group + 1}`,
      items: Array.from({ length: rows / groups }, (_, index) => rowOf(group * (rows / groups) + index)),
    }));
    list.setInput('groupedItems', groupedItems);
    list.setInput('search', true);
    list.setInput('slidingOptions', OPTIONS);
    list.setInput('onClick', (id: unknown) => (document.title = String(id)));
    // Creating the component and setting its inputs stay outside the measured time. Attaching puts
    // the view under the application's change detection, and the wait lasts until its frame has
    // come.
    const open = await timed(async () => {
      this.injector.get(ApplicationRef).attachView(list.hostView);
      await rendered();
    });
    this.list = list;
    return { open };
  }

  /** Milliseconds until the rows for a typed text are on the screen. */
  async typeInList(term: string): Promise<{ letter: number }> {
    const letter = await timed(async () => {
      this.list?.instance.externalSearch(term);
      await rendered();
    });
    return { letter };
  }

  reorderList(): void {
    this.list?.instance.enableReorderGroup();
  }

  async openMap(branches: number): Promise<{ open: number }> {
    return { open: await openMap(this.injector, branches) };
  }

  async openRows(rows: number, groups = 1): Promise<{ open: number }> {
    return { open: await openRows(this.injector, rows, groups) };
  }

  async drawForm(): Promise<{ picture: number }> {
    return { picture: await drawForm(this.injector) };
  }

  async openWeek(employees: number): Promise<{ open: number }> {
    return { open: await openWeek(this.injector, employees) };
  }

  async typeInRows(): Promise<{ digit: number }> {
    // Needs no injector, as it works on what is already on the page: call it after `openRows` or
    // `openWeek`.
    return { digit: await typeInRows() };
  }

  /** The longest time without a new picture in the next so many milliseconds. */
  async longestFrame(duration: number): Promise<{ frame: number }> {
    return { frame: Math.max(...(await frames(duration))) };
  }

  /** Milliseconds for queueing one action behind so many others, and for one durable insert of its row. */
  async queueing(waiting: number): Promise<{ action: number; insert: number }> {
    const persistence = this.injector.get(DbPersistenceService);
    const service = this.injector.get(RemoteActionService);
    const db = await persistence.getKezDb();
    // Same endpoint, same flags and the same 300 characters as the action below, so that both
    // figures store a row of like size.
    const insert: DbQuery = {
      statement: 'INSERT INTO remote_actions (endpoint, data, cachable, fifo) VALUES (?, ?, ?, ?)',
      parameters: ['note', JSON.stringify({ text: 'x'.repeat(300) }), true, true],
    };
    // Adds just the shortfall: with 90 actions known to the service and 5,000 wanted, 4,910 rows.
    // With 10 wanted the difference is -80, and the maximum turns it into 0, because an array
    // cannot have a negative length.
    const missing = waiting - (service.remoteActions$.value?.length ?? 0);
    await persistence.executeBatch(db, Array<DbQuery>(Math.max(missing, 0)).fill(insert));
    const actions: number[] = [];
    const inserts: number[] = [];
    // Insert and action take turns, so a slow spell of the machine touches both medians. The
    // inserted rows stay, so the queue grows a little during the runs.
    for (let run = 0; run < ACTION_RUNS; run++) {
      inserts.push(await timed(() => persistence.executeBatch(db, [insert])));
      const action = new RemoteAction({ endpoint: 'note', cachable: true, fifo: true });
      action.data = { text: 'x'.repeat(300) };
      actions.push(await timed(() => service.sendRemoteAction(action)));
    }
    return { action: median(actions), insert: median(inserts) };
  }
}

// `window.bench` appears only once the application exists, which is what the bench waits for
// before its first call. If creating it fails, the error goes to the console and the member stays
// missing.
createApplication(appConfig)
  .then(({ injector }) => Object.assign(window, { bench: new Bench(injector) }))
  .catch(console.error);
