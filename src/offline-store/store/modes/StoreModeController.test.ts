import { expect, onTestFinished, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { AppConfig } from '~/kernel/config/AppConfig';
import { createBrowserStorage } from '~/kernel/storage/createBrowserStorage';
import { AppStoreModeEvents } from '~/vocabulary/events/AppStoreModeEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { StoreMode } from '~/vocabulary/StoreMode';
import { StoreModeControllerClass } from './StoreModeController';

test('a restart keeps the mode, and whoever hears of it can ask for it', () => {
  const store = createBrowserStorage('mode-test', sessionStorage);
  store.setPrefix('mode-test-');
  const body = document.createElement('div');
  const setRestoreMode = vi.fn();
  const start = () => {
    const bus = new EventBus('mode-test');
    const modes = new StoreModeControllerClass(bus, store, { setRestoreMode }, body);
    const heard: string[] = [];
    bus.on(AppStoreModeEvents.onSet, () => void heard.push(modes.getMode()));
    modes.install();
    bus.trig(CalverinEvents.onLogin, {});
    return { modes, heard };
  };
  const first = start();
  first.modes.setMode(StoreMode.RESTORE);
  expect([first.heard, body.className]).toEqual([[StoreMode.MAIN, StoreMode.RESTORE], 'mode-restore']);
  expect(start().heard).toEqual([StoreMode.RESTORE]);
  AppConfig.features.restore = false;
  onTestFinished(() => void (AppConfig.features.restore = true));
  expect(start().heard).toEqual([StoreMode.MAIN]);
  store.remove('store-mode');
  expect([start().heard, body.className]).toEqual([[StoreMode.MAIN], 'mode-main']);
  expect(setRestoreMode.mock.lastCall).toEqual([false]);
  store.remove('store-mode');
});
