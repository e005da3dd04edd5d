import { afterEach, expect, test, vi } from 'vitest';
import { PageLock } from './PageLock';

const keys = vi.fn();
const press = () => document.dispatchEvent(new KeyboardEvent('keydown', { key: 'a' }));

afterEach(() => {
  document.removeEventListener('keydown', keys);
  vi.restoreAllMocks();
});

test.each([
  ['the upper one first', ['dialog', 'popup']],
  ['the lower one first', ['popup', 'dialog']],
])('the page stays as it is until the last lets go: %s', (_, order) => {
  const scrollTo = vi.fn();
  const lock = new PageLock(scrollTo);
  const container = document.createElement('div');
  const owners: Record<string, object> = { dialog: {}, popup: {} };
  keys.mockClear();
  document.addEventListener('keydown', keys);

  vi.spyOn(window, 'scrollY', 'get').mockReturnValueOnce(500).mockReturnValue(0);
  lock.hold(owners.popup, { container, classes: ['pinned', 'over'], keys, keepsPosition: true });
  lock.hold(owners.dialog, { container, classes: ['pinned'], keys, keepsPosition: true });
  lock.release(owners[order[0]]);
  lock.release(owners[order[0]]);
  press();
  expect(container.classList.contains('pinned')).toBe(true);
  expect(keys).not.toHaveBeenCalled();

  lock.release(owners[order[1]]);
  press();
  expect(container.className).toBe('');
  expect(keys).toHaveBeenCalledOnce();
  expect(scrollTo).toHaveBeenLastCalledWith(500);
});
