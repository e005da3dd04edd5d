import { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import { clearObject } from '~/kernel/values/clearObject';
import { completeConfig } from './completeConfig';
import type { Engine, EngineComponent } from './Engine';
import type { EngineConfig, StartOptions } from './EngineConfig';
import { engineEventTables, EngineEvents } from './EngineEvents';
import type { EngineProfile } from './EngineProfile';
import { findElement } from './findElement';
import { PublicApi } from './PublicApi';
import { publishedEvents } from './publishedEvents';

/** Makes an engine. It stays without effect on the page until it is started on an element. */
export function createEngine(profile: EngineProfile): Engine {
  const log = (name: string) => makeLogger(`${profile.logPrefix}${name}`);
  const bus = new EventBus(`${profile.logPrefix}engine`, new Map(engineEventTables));
  const userBus = new EventBus(`${profile.logPrefix}user`, new Map());
  const config = {} as EngineConfig;
  const components: EngineComponent[] = [];
  const startedOnce = new Set<EngineComponent>();
  let isStopped = true;

  const engine = {
    profile,
    config,
    bus,
    userBus,
    log,
    isStopped: () => isStopped,

    start(options: StartOptions): void {
      if (!isStopped) engine.stop();
      const el = findElement(options.el);
      if (!el) {
        log('engine').error('Wrong View ELEMENT, terminating...');
        return;
      }
      completeConfig(config, options, el, bus);
      isStopped = false;
      for (const component of components) {
        if (startedOnce.has(component)) continue;
        if (!component.stop) startedOnce.add(component);
        component.start?.();
      }
      bus.trig(EngineEvents.system.start);
    },

    stop(): void {
      isStopped = true;
      for (const component of components) component.stop?.();
      bus.trig(EngineEvents.system.stop);
      clearObject(config);
    },
  } as Engine;

  for (const [name, make] of Object.entries(profile.components)) {
    const component: object = make(engine);
    Object.assign(engine, { [name]: component });
    components.push(component);
  }
  Object.assign(engine, { api: new PublicApi(engine) });
  for (const [name, event] of Object.entries(publishedEvents)) {
    bus.on(event, (value: unknown) => {
      userBus.trig(name, value);
    });
  }
  profile.addTools?.(engine);
  return engine;
}
