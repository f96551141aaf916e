import { APILevel } from '../communication/api-level';
import type { Syncable } from './syncable';

type Phase = 'presync' | 'sync' | 'postsync';

/** One call of a run: the service's class name and its phase. */
export type RunStep = readonly [serviceName: string, phase: Phase];

const PHASES: readonly Phase[] = ['presync', 'sync', 'postsync'];

export class StepFailure extends Error {
  constructor(
    readonly serviceName: string,
    override readonly cause: unknown,
  ) {
    super(`${serviceName} failed`);
  }
}

/** All phases of one service. */
function all(serviceName: string): RunStep[] {
  return PHASES.map((phase) => [serviceName, phase]);
}

/** Each phase of all services before the next phase. */
export function phaseByPhase(services: readonly Syncable[]): RunStep[] {
  return PHASES.flatMap((phase) => services.map(({ serviceName }): RunStep => [serviceName, phase]));
}

const PINS: readonly RunStep[] = [
  ['PinTypesZivadOervice', 'presync'],
  ['PinsZivadOervice', 'presync'],
  ['PinTypesZivadOervice', 'sync'],
  ['PinsZivadOervice', 'sync'],
  ['PinTypesZivadOervice', 'postsync'],
  ['PinsZivadOervice', 'postsync'],
];

/** What the runs over single areas do, in order. A service that is no member of the synchronisation is left out. */
export const PARTIAL_RUNS = {
  servicejobs: [
    ...all('ServicejobsZivadOervice'),
    ['PinTypesZivadOervice', 'presync'],
    ...all('TranslationsZivadOervice'),
    ['PinsZivadOervice', 'presync'],
    ['PinTypesZivadOervice', 'sync'],
    ['PinsZivadOervice', 'sync'],
    ['PinTypesZivadOervice', 'postsync'],
    ['PinsZivadOervice', 'postsync'],
    ['MaterialsZivadOervice', 'sync'],
    ...all('TagStatesZivadOervice'),
    ...all('JobSectionsZivadOervice'),
    ...all('DeficiencyTicketsZivadOervice'),
    ...all('ExtFilesZivadOervice'),
    ...all('MaterialDemandInfosZivadOervice'),
  ],
  pins: PINS,
  extFiles: all('ExtFilesZivadOervice'),
  peripherals: all('PeripheralsZivadOervice'),
  jobSections: all('JobSectionsZivadOervice'),
  deficiencyTickets: [...all('DeficiencyTicketsZivadOervice'), ...all('ExtFilesZivadOervice')],
  tagStates: all('TagStatesZivadOervice'),
} satisfies Record<string, readonly RunStep[]>;

/** Stops at the first call that fails, with a `StepFailure`. */
export async function runSteps(
  steps: readonly RunStep[],
  services: ReadonlyMap<string, Syncable>,
  apiLevel: APILevel,
): Promise<void> {
  for (const [serviceName, phase] of steps)
    try {
      await services.get(serviceName)?.[phase](apiLevel);
    } catch (error) {
      throw new StepFailure(serviceName, error);
    }
}
