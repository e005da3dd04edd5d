import { afterAll, vi } from 'vitest';
import { AppConfig } from './AppConfig';

const copy = (section: unknown) => (section?.constructor === Object ? { ...section } : section);
const before = Object.entries(AppConfig).map(([name, section]) => [name, copy(section)]);

// Many test files share a page.
afterAll(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  document.body.replaceChildren();
  Object.assign(AppConfig, Object.fromEntries(before));
});
