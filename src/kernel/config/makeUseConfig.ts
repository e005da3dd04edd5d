import { type ConfigChange, ConfigProcessingEvents } from '~/vocabulary/events/ConfigProcessingEvents';
import { Helper } from '../Helper';
import { Broadcast } from '../base/Broadcast';
import type { EventBus } from '../base/EventBus';
import { LoggerLevel } from '../base/LoggerLevel';
import { makeLogger } from '../base/makeLogger';
import type { BrowserStorage } from '../storage/createBrowserStorage';
import { localStore } from '../storage/localStore';
import { clone } from '../values/objects/clone';
import { isPlainObject } from '../values/objects/isPlainObject';
import { AppConfig } from './AppConfig';
import type { Configuration } from './Configuration';
import { builtInConfig } from './builtInConfig';
import { mergeConfig } from './mergeConfig';
import { processMyConfig } from './processMyConfig';

type Done = () => void;

export interface UseConfig {
  /** Applies an organisation's configuration. An empty object restores the built-in one. */
  (config: object, done?: Done): void;
  (config: object, options: { name?: string } | undefined, done?: Done): void;
  /** Subscribes to the start and to every change. Re-read any cached values of the configuration here. */
  on(listener: (change: ConfigChange) => void): void;
  bindStart(listener: (change: ConfigChange) => void): void;
  /** Subscribes to the completion of a change, which waits for all listeners that called `await`. */
  bindDone(listener: Done): void;
  bindBeforeSetSub(listener: Done): void;
  /** Delays the completion of the current change until the returned function is called. */
  await(): Done;
  /** Returns the current organisation's configuration as it was given, without the built-in values. */
  getSubKeys(): object | undefined;
  /** A copy of the built-in configuration. */
  getDefinedKeys(): Partial<Configuration>;
  /** Applies the stored configuration. Must be called once, before anything reads the configuration. */
  install(): void;
}

const STORE_KEY = 'scc';
const USUAL_NAME = 'def';

const logger = makeLogger('use-config');

export function makeUseConfig({
  config = AppConfig as Configuration,
  builtIn = builtInConfig(),
  store = localStore as BrowserStorage,
  bus = Broadcast as EventBus,
  onStart = Helper.onStart,
} = {}): UseConfig {
  let organisation: object | undefined;
  let pending: Done[] = [];
  const held = new Set<symbol>();

  function rebuild(laidOver: object): void {
    for (const key of Object.keys(config)) Reflect.deleteProperty(config, key);
    mergeConfig(config, clone(builtIn));
    mergeConfig(config, laidOver);
    processMyConfig(config);
  }

  /** A damaged entry must not keep the app from starting. */
  function readStored(): object {
    const entry = store(STORE_KEY);
    if (entry === null) return {};
    const stored = isPlainObject(entry) ? (entry[USUAL_NAME] ?? {}) : entry;
    if (isPlainObject(stored)) return stored;
    logger.error('the stored configuration is damaged and ignored');
    return {};
  }

  function finishWhenFree(): void {
    if (held.size) return;
    const finished = pending;
    pending = [];
    for (const done of finished) done();
    bus.trig(ConfigProcessingEvents._onDone);
  }

  function use(next: object, options?: { name?: string } | Done, done?: Done): void {
    if (typeof options === 'function') return use(next, undefined, options as Done);
    store(STORE_KEY, { [options?.name ?? USUAL_NAME]: next });
    rebuild(next);
    organisation = next;
    bus.trig(ConfigProcessingEvents._configChanged, { useNew: true });
    if (done) pending.push(done);
    finishWhenFree();
  }

  const on = (listener: (change: ConfigChange) => void) => {
    bus.on(ConfigProcessingEvents._configChanged, (change) => {
      listener(change);
    });
  };

  return Object.assign(use, {
    on,
    bindStart: on,
    bindDone(listener: Done) {
      bus.on(ConfigProcessingEvents._onDone, () => {
        listener();
      });
    },
    bindBeforeSetSub(listener: Done) {
      bus.on(ConfigProcessingEvents._beforeSetNew, () => {
        listener();
      });
    },
    await() {
      const hold = Symbol();
      held.add(hold);
      return () => {
        if (held.delete(hold)) finishWhenFree();
      };
    },
    getSubKeys: () => organisation,
    getDefinedKeys: () => clone(builtIn),
    install() {
      LoggerLevel.setProdLevel();
      if (!builtIn.subnet?.isSingle) organisation = readStored();
      rebuild(organisation ?? {});
      onStart(() => {
        bus.trig(ConfigProcessingEvents._configChanged, {});
      });
    },
  });
}
