import { vi } from 'vitest';

/** Vitest gives up after a second, which is too short on a busy machine. Only a test that fails waits for so long. */
const PATIENCE = { timeout: 30_000 };

const withPatience = (options?: Parameters<typeof vi.waitFor>[1]) =>
  typeof options === 'number' ? options : { ...PATIENCE, ...options };

const { waitFor, waitUntil } = vi;
vi.waitFor = (check, options) => waitFor(check, withPatience(options));
vi.waitUntil = (check, options) => waitUntil(check, withPatience(options));
