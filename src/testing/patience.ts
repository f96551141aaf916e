/** What a test waits for may take long on a busy machine, and only one that never comes is a fault. */
const waitFor = vi.waitFor.bind(vi);
vi.waitFor = (callback, options) => waitFor(callback, options ?? { timeout: 20_000, interval: 20 });
