const INTERVAL_MS = 5;
/** Below the time limit of a test, so that the failed check shows. */
const PATIENCE_MS = 50_000;
const realPause = setTimeout;
const realTime = performance.now.bind(performance);

/**
 * What a test waits for may take long on a busy machine, and only one that never comes is a fault: there is one patience
 * for all. A clock that the test moves stands still meanwhile; vitest's own would run faster the slower the machine is.
 */
vi.waitFor = async (callback) => {
  const deadline = realTime() + PATIENCE_MS;
  for (;;) {
    try {
      return await callback();
    } catch (error) {
      if (realTime() > deadline) throw error;
    }
    await new Promise((resolve) => realPause(resolve, INTERVAL_MS));
  }
};

// The next file may run in the same process, and which one it is changes from run to run.
afterAll(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  vi.unstubAllEnvs();
});
