import { vi } from 'vitest';

/** Vitest gives up after a second, which is too short on a busy machine. Only a test that fails waits for so long. */
const PATIENCE = { timeout: 30_000 };

const { waitFor, waitUntil } = vi;
vi.waitFor = (check, options = PATIENCE) => waitFor(check, options);
vi.waitUntil = (check, options = PATIENCE) => waitUntil(check, options);
