import { defineConfig } from 'vitest/config';

// A page that is loaded for the first time takes seconds on a busy machine: only a test that hangs may fail for its time.
export default defineConfig({ test: { testTimeout: 180_000, hookTimeout: 180_000 } });
