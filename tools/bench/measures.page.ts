/*
 * Holds what the measurements share: a clock around asynchronous work, the median of several runs,
 * made-up jobs, and a yardstick. The yardstick, pace, draws a fixed piece of plain DOM without
 * Angular, so its time reflects the browser and the machine and other figures can be set against
 * it.
 */
import type { Databag } from '../../src/app/_model/kez-object';
import { ServicejobStatus } from '../../src/app/_model/servicejob';

export async function timed(work: () => Promise<unknown>): Promise<number> {
  const start = performance.now();
  await work();
  return performance.now() - start;
}

export function median(values: number[]): number {
  // Sorts the caller's own array. An even count gives the upper of the two middle values, so 1, 2,
  // 3, 4 gives 3; an empty list gives NaN.
  return values.sort((a, b) => a - b)[Math.floor(values.length / 2)] ?? NaN;
}

/** As the back end sends them: each with about forty members. */
export function createJobs(count: number): Databag[] {
  // The job at index 600 gets id 601, customer 100, tour 6 and stop 60.
  return Array.from({ length: count }, (_, index) => ({
    id: index + 1,
    label: `J${index} Maintenance of the heating`,
    name: 'Maintenance of the heating',
    accountingnumber: `J${index}`,
    description: 'Clean the burner, check the pressure, replace the filter.'.repeat(3),
    status: ServicejobStatus.STATUS_ACCEPTED,
    branch: { id: index % 500, label: `Customer ${index % 500}` },
    tour: { id: index % 9, label: `Tour ${index % 9}` },
    tourstop: { id: index % 90, label: `Stop ${index % 90}` },
    validphonenumber: '+43 512 123456',
    validlatitude: 47.26 + index / 1e4,
    validlongitude: 11.4,
    fullstreet: 'Bahnhofstrasse 12',
    pcdecity: '6020 Innsbruck',
    ...Object.fromEntries(Array.from({ length: 25 }, (__, member) => [`custom${member}`, `value ${index}`])),
  }));
}

/** Milliseconds for a piece of page that never changes, drawn beside whatever is shown. */
export async function pace(): Promise<number> {
  // What the last measure left for later.
  await new Promise((resolve) => requestIdleCallback(resolve));
  // The first on a page takes longer.
  drawPiece();
  return median([drawPiece(), drawPiece(), drawPiece()]);
}

function drawPiece(): number {
  const start = performance.now();
  const piece = document.createElement('div');
  piece.style.cssText = 'position: fixed; width: 300px; height: 300px; contain: strict';
  for (let row = 0; row < 300; row++) {
    const line = piece.appendChild(document.createElement('div'));
    line.style.display = 'flex';
    for (let cell = 0; cell < 10; cell++)
      line.appendChild(document.createElement(cell % 3 ? 'span' : 'input')).append(`Cell ${row * cell}`);
  }
  document.body.append(piece);
  // Asking for the size forces the layout at once; without it the piece would be gone before the
  // browser laid out its 3000 cells.
  piece.getBoundingClientRect();
  piece.remove();
  return performance.now() - start;
}
