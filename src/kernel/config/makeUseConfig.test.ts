import { expect, test, vi } from 'vitest';
import { EventBus } from '../base/EventBus';
import { LoggerLevel } from '../base/LoggerLevel';
import { createBrowserStorage } from '../storage/createBrowserStorage';
import type { Configuration } from './Configuration';
import { makeUseConfig } from './makeUseConfig';

const BUILT_IN: Partial<Configuration> = { id: 'built-in', features: { offline: true }, subnet: { name: 'Builder' } };

/** Simulates one start of the app; `entry` is what an earlier run has stored. */
function start({ entry, builtIn = BUILT_IN }: { entry?: unknown; builtIn?: Partial<Configuration> } = {}) {
  const store = createBrowserStorage('use-config-test', localStorage);
  store.setPrefix('use-config-test-');
  store.remove('scc');
  if (entry !== undefined) store('scc', entry);
  const config = {} as Configuration;
  const begin: (() => void)[] = [];
  const level = LoggerLevel.logLevel;
  const useConfig = makeUseConfig({
    config,
    builtIn,
    store,
    bus: new EventBus('use-config-test'),
    onStart: (hook) => void begin.push(hook),
  });
  useConfig.install();
  LoggerLevel.logLevel = level;
  return { config, useConfig, store, begin: () => begin.forEach((hook) => hook()) };
}

test('an organisation lies over the built-in configuration until another comes, also after a restart', () => {
  const { config, useConfig, store } = start();
  useConfig({ id: 'first', defaultPage: 'tasks', features: { view: true } });
  expect(config).toMatchObject({ id: 'first', defaultPage: 'tasks', features: { offline: true, view: true } });

  const restarted = start({ entry: store('scc') });
  expect(restarted.config).toEqual(config);
  expect(restarted.useConfig.getSubKeys()).toEqual(useConfig.getSubKeys());

  useConfig({});
  expect(config).toMatchObject({ id: 'built-in', features: { offline: true } });
  expect([config.defaultPage, config.features.view]).toEqual([undefined, undefined]);
});

test.each([
  ['a text', 'damaged'],
  ['a list', []],
  ['a configuration that is a list', { def: [{ id: 'x' }] }],
  ['a configuration that is a text', { def: 'x' }],
])('a start ignores a stored entry that is %s, and says so', (_, entry) => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const { config, useConfig } = start({ entry });
  expect(error).toHaveBeenCalledOnce();
  error.mockRestore();
  expect(config.id).toBe('built-in');
  expect(useConfig.getSubKeys()).toEqual({});
});

test('a build for one organisation takes no stored configuration', () => {
  const builtIn = { ...BUILT_IN, subnet: { isSingle: true } };
  const { config, useConfig } = start({ entry: { def: { id: 'other' } }, builtIn });
  expect([config.id, useConfig.getSubKeys()]).toEqual(['built-in', undefined]);
});

test('listeners hear of the start and of each change; a change is done when all let go of it', () => {
  const { useConfig, begin } = start();
  const seen: unknown[] = [];
  const releases: (() => void)[] = [];
  useConfig.on((change) => seen.push(change));
  useConfig.bindDone(() => seen.push('complete'));
  begin();
  useConfig({}, () => seen.push('at once'));
  expect(seen).toEqual([{}, { useNew: true }, 'at once', 'complete']);

  seen.length = 0;
  useConfig.on(() => void releases.push(useConfig.await()));
  useConfig({}, {}, () => seen.push('first'));
  useConfig({}, () => seen.push('second'));
  releases[0]!();
  releases[0]!();
  expect(seen).toEqual([{ useNew: true }, { useNew: true }]);
  releases[1]!();
  expect(seen.slice(2)).toEqual(['first', 'second', 'complete']);
});
