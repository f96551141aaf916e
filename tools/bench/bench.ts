/** Measures the app in a real browser. Most lines compare two figures of one run. */
import { spawnSync } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from 'playwright-core';
import { findChromium } from '../lib/chromium.ts';
import { mapTile } from '../backend/map-tile.ts';
import { serveFolder } from '../lib/static-server.ts';
import { startOfApp } from './start-of-app.ts';

const OUTPUT = '.tmp/bench';
const APP_OUTPUT = '.tmp/bench-app';

/**
 * Blocks until the build has ended. Its normal output is dropped and its errors are shown. A
 * failed build ends the whole run; `status` is null when the command could not start or was
 * killed, which counts as 1.
 */
function build(configuration: string, output: string): void {
  const { status } = spawnSync(
    'ng',
    ['build', `--configuration=${configuration}`, `--output-path=${output}`],
    {
      stdio: ['ignore', 'ignore', 'inherit'],
      shell: process.platform === 'win32',
    },
  );
  if (status !== 0) process.exit(status ?? 1);
}

build('bench', OUTPUT);
const served = await serveFolder(`${OUTPUT}/browser`);
// A private window keeps its files in another process, where each of SQLite's reads takes many times as long.
const storage = mkdtempSync(join(tmpdir(), 'kez-bench-'));
/**
 * The context keeps its profile in this folder, so what the app has stored outlives the reloads
 * between measures.
 */
const browser = await chromium.launchPersistentContext(storage, findChromium());
const page = browser.pages()[0] ?? (await browser.newPage());
await page.goto(served.url);
await page.waitForFunction('window.bench');

/**
 * Drops all that the page holds in memory but keeps the stored data, then waits until calls on
 * `bench` can succeed again.
 */
async function restart(): Promise<void> {
  await page.reload();
  await page.waitForFunction('window.bench');
}

async function compare(title: string, call: string, limit: number): Promise<void> {
  report(title, await page.evaluate<Record<string, number>>(`bench.${call}`), limit);
}

function report(title: string, measured: Record<string, number>, limit: number): void {
  const figures = Object.entries(measured);
  // The first figure is divided by the second: a download of 300 ms against inserts of 200 ms
  // gives 1.50. A missing figure makes the ratio NaN.
  const [[, first] = [], [, second] = []] = figures;
  const ratio = (first ?? NaN) / (second ?? NaN);
  const shown = figures.map(([name, ms]) => `${name} ${ms.toFixed(1)} ms`).join(', ');
  console.log(`${title}: ${ratio.toFixed(2)} times (at most ${limit})   ${shown}`);
  // Written as a negation so that NaN fails too; `ratio > limit` would let it pass. Setting the
  // exit code lets the remaining measures and the cleaning up still run.
  if (!(ratio <= limit)) process.exitCode = 1;
}

interface Measure {
  /** Fewer for a measure that gives a median itself. */
  runs?: number;
  /** Before each run. */
  prepare?: () => Promise<unknown>;
  /**
   * Runs while the measured call is still pending in the page, such as a swipe during
   * `longestFrame`.
   */
  meanwhile?: () => Promise<void>;
}

/** For `bench.pace()`, on the quiet machine for which the limits are made. */
const QUIET_PACE_MS = 52;
/** How many times slower the processor shall be. */
let handicap = 1;

/**
 * The browser slows a processor down by three to six times where it shall be four, and machines that others share change from
 * one second to the next: each time is weighed against the pace beside it.
 */
async function slowness(): Promise<number> {
  // With a handicap of 1, a pace of 104 ms gives 2; with a handicap of 4, 208 ms gives 1, because
  // slowing down on purpose must not be evened out. A faster machine counts as 1, so its times are
  // never scaled up.
  return Math.max(1, (await page.evaluate<number>('bench.pace()')) / (QUIET_PACE_MS * handicap));
}

/** Takes the median: the machine may be busy for a moment. */
async function within(
  title: string,
  call: string,
  limit: number,
  { runs = 5, prepare, meanwhile }: Measure = {},
): Promise<void> {
  const times: { ms: number; measured: number }[] = [];
  while (times.length < runs) {
    await prepare?.();
    const before = await slowness();
    // Not awaited yet: `meanwhile` has to act while the page measures.
    const run = page.evaluate<Record<string, number>>(`bench.${call}`);
    await meanwhile?.();
    const [measured = NaN] = Object.values(await run);
    // Divides by the mean of the slowness before and after: 600 ms between 1 and 2 become 600 * 2
    // / 3 = 400 ms.
    times.push({ ms: (measured * 2) / (before + (await slowness())), measured });
  }
  // Sorted by the weighed time, the middle of five runs is index 2, and of one run index 0. The
  // raw time printed beside it is from that same run.
  const { ms, measured } = times.sort((a, b) => a.ms - b.ms)[Math.floor(runs / 2)] ?? {
    ms: NaN,
    measured: NaN,
  };
  console.log(`${title}: ${ms.toFixed(1)} ms (at most ${limit})   measured ${measured.toFixed(1)} ms`);
  if (!(ms <= limit)) process.exitCode = 1;
}

// The order of the measures matters: this one leaves its branches stored, and the next one reads
// them.
await compare('Storing 50,000 branches against bare inserts', 'branches(50000)', 2);
await compare('Reading them at the start against their rows', 'readingBranches()', 2);
await compare('Taking over 2,000 jobs against bare inserts', 'jobs(2000)', 2);
await compare('Changing the status of one of 2,000 jobs against one of 20', 'changingStatus(2000, 20)', 2);
await compare('Queueing an action behind 10 others against a bare insert', 'queueing(10)', 3);
await compare('Queueing an action behind 5,000 others against a bare insert', 'queueing(5000)', 3);

await page.evaluate('bench.forgetBranches()');
await restart();
await compare(
  'Taking over 2,000 jobs with 10,000 order items against bare inserts',
  'takeOverDay(2000, 10000)',
  2,
);
// Here the limit is below 1: taking over the changes may cost at most a fifth of reading all.
await compare('Downloading 3 changes of 30,000 articles against reading all', 'changeArticles(30000)', 0.2);
await within('Loading all this at a start', 'startApp()', 500, { prepare: restart });

const throttle = await page.context().newCDPSession(page);
// Has to equal the throttling rate, since `slowness` expects the pace to be that many times
// longer. Nothing sets the rate back, so the later measures in this browser are throttled too.
handicap = 4;
await throttle.send('Emulation.setCPUThrottlingRate', { rate: handicap });
await within('Booking 300 rows of a form, on a processor four times slower', 'submitRows(300)', 1000, {
  runs: 1,
});
// The size of a phone; the points of the swipes and of the map's movement lie within it.
await page.setViewportSize({ width: 390, height: 844 });
// Loads the icons, as the tab bar does in the app.
await page.evaluate('bench.openList(50)');
await page.waitForTimeout(1000);
await within('Opening a list of 5,000 rows, on a processor four times slower', 'openList(5000)', 200);
/**
 * Empties the search before each run, so that the term is typed into the full list again and not
 * over its own result.
 */
const prepare = () => page.evaluate('bench.typeInList("")');
await within('Searching it', 'typeInList("customer")', 70, { prepare });
await within('Searching it for few of them', 'typeInList("customer 43")', 70, { prepare });
await within('Scrolling a list of 150 rows, until the next picture', 'longestFrame(2000)', 50, {
  prepare: async () => {
    await page.evaluate('bench.openList(150)');
    await page.waitForTimeout(1000);
  },
  meanwhile: () => swipe({ x: 200, y: 700 }, { x: 200, y: 200 }),
});

await within('Opening a delivery of 300 rows with ten columns', 'openRows(300, 3)', 500, { runs: 3 });
// Types into the delivery that the measure before has left open, and the two scrolling measures
// after it use the same one.
await within('Typing into it', 'typeInRows()', 60, { runs: 1 });
await within('Scrolling it down, until the next picture', 'longestFrame(2000)', 100, {
  meanwhile: () => swipe({ x: 200, y: 700 }, { x: 200, y: 200 }),
});
await within('Scrolling it sideways, until the next picture', 'longestFrame(2000)', 150, {
  // Swipes back to the right first, so that each run has columns left to scroll to.
  prepare: () => swipe({ x: 20, y: 400 }, { x: 370, y: 400 }),
  meanwhile: () => swipe({ x: 370, y: 400 }, { x: 20, y: 400 }),
});
await within('Drawing the picture of a delivery of 200 rows', 'drawForm()', 5000, {
  prepare: () => page.evaluate('bench.openRows(200)'),
});
await within('Opening the week of 30 employees', 'openWeek(30)', 500, { runs: 3 });
await within('Typing into it', 'typeInRows()', 60, { runs: 1 });
// What was once drawn scrolls faster.
const openAgain = { runs: 3, prepare: () => page.evaluate('bench.openWeek(30)') };
await within('Scrolling it down, until the next picture', 'longestFrame(2000)', 100, {
  ...openAgain,
  meanwhile: () => swipe({ x: 200, y: 700 }, { x: 200, y: 200 }),
});
await within('Scrolling it sideways, until the next picture', 'longestFrame(2000)', 150, {
  ...openAgain,
  meanwhile: () => swipe({ x: 370, y: 400 }, { x: 20, y: 400 }),
});

// Painted ahead: this process would keep the map waiting for its tiles.
const tile = mapTile(12, 2134, 1430);
// Answers each request whose address contains "tiles" with the same picture, without asking the
// server.
await page.route(/tiles/, (route) => route.fulfill({ contentType: 'image/png', body: tile }));
await within('Opening a map of 5,000 branches', 'openMap(5000)', 1000, { prepare: restart });
await within('Moving it, until the next picture', 'longestFrame(2000)', 50, { meanwhile: moveMap });

interface Point {
  x: number;
  y: number;
}

/** As a finger does that goes the same way again and again. */
async function swipe(from: Point, to: Point): Promise<void> {
  // Four sweeps of about twenty steps wait for about a second in all, within the two seconds that
  // `longestFrame` watches. Only the step at 0 starts the touch; the others move it, and the
  // finger lifts before the next sweep.
  for (let times = 0; times < 4; times++) {
    for (let way = 0; way < 1; way += 0.05) {
      const point = { x: from.x + (to.x - from.x) * way, y: from.y + (to.y - from.y) * way };
      const type = way ? 'touchMove' : 'touchStart';
      await throttle.send('Input.dispatchTouchEvent', { type, touchPoints: [point] });
      await page.waitForTimeout(12);
    }
    await throttle.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  }
}

async function moveMap(): Promise<void> {
  await page.mouse.move(200, 600);
  await page.mouse.down();
  for (let step = 0; step < 100; step++) {
    // Step 0 gives the point (200, 600), where the button went down, so the map does not jump. The
    // path then stays between 50 and 350 across and 200 and 600 down.
    await page.mouse.move(200 + 150 * Math.sin(step / 10), 400 + 200 * Math.cos(step / 10));
    await page.waitForTimeout(16);
  }
  await page.mouse.up();
}

// The browser closes before its profile folder is removed, as it still uses the files there; the
// retries help where the system releases them late.
await browser.close();
await served.close();
rmSync(storage, { recursive: true, force: true, maxRetries: 5 });

build('production', APP_OUTPUT);
const large = { jobs: 2000, orderItems: 10_000, articles: 30_000 };
// The two starts are awaited one after the other and so do not slow each other down. The large day
// comes first, as the ratio is the first figure over the second.
report(
  'Starting the app with a large day on the device against an ordinary one',
  {
    large: await startOfApp(`${APP_OUTPUT}/browser`, large),
    ordinary: await startOfApp(`${APP_OUTPUT}/browser`, {}),
  },
  2,
);
