import { afterEach, expect, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { AppCore } from '~/kernel/start/AppCore';
import { StartHooks } from '~/kernel/start/StartHooks';
import { type LoadingOverlay, makeLoadingOverlay } from './LoadingOverlay';

afterEach(() => {
  vi.useRealTimers();
  document.querySelector('.kv-loading')?.remove();
});

test.each<[string, (overlay: LoadingOverlay) => void, string]>([
  ['fades 10 ms after the end of the start', () => {}, 'kv-loading kv-loading-hide'],
  [
    'stays hidden without a fade when that came first',
    (overlay) => overlay.immediately(),
    'kv-loading kv-loading-no-animate kv-loading-hide',
  ],
])('the cover %s', (_, act, expected) => {
  vi.useFakeTimers();
  document.body.insertAdjacentHTML('beforeend', '<div class="kv-loading"></div>');
  const bus = new EventBus('overlay');
  const core = new AppCore(bus, false);
  const overlay = makeLoadingOverlay(() => false);
  overlay.install(new StartHooks(core, bus));
  core.onDocumentReady();
  vi.advanceTimersByTime(15);
  expect(document.querySelector('.kv-loading')!.className).toBe('kv-loading');
  act(overlay);
  vi.advanceTimersByTime(10);
  expect(document.querySelector('.kv-loading')!.className).toBe(expected);
});
