import { clearObject } from '~/kernel/values/objects/clearObject';
import { EngineLogger, type LogSwitches } from '../utils/EngineLogger';
import { createRegistry } from './createRegistry';
import type { Engine, EngineComponent } from './Engine';
import { EngineBus } from './EngineBus';
import type { EngineConfig, StartOptions } from './EngineConfig';
import { engineEventTables, EngineEvents } from './EngineEvents';
import type { EngineProfile } from './EngineProfile';
import { findElement } from './findElement';
import { PublicApi } from './PublicApi';

/** The hosts' `api`: a registry function that also has the methods of the profile's `Api`. */
function makeApi(engine: Engine): Engine['api'] {
  const { Api = PublicApi, registered } = engine.profile;
  const registry = createRegistry(registered?.(engine));
  return Object.setPrototypeOf(Object.assign(registry, new Api(engine)), Api.prototype) as Engine['api'];
}

/** Makes an engine. It stays without effect on the page until it is started on an element. */
export function createEngine<Api extends PublicApi = PublicApi>(
  profile: EngineProfile<Api>,
): Engine & { readonly api: Api } {
  const logSwitches: LogSwitches = { enable: true };
  const log = (name: string) => new EngineLogger(name, profile.logPrefix, logSwitches);
  const bus = new EngineBus('2D-engine', new Map(engineEventTables));
  const config = {} as EngineConfig;
  const components: EngineComponent[] = [];
  /** The started components. One without `stop` is never removed, so it starts only once. */
  const started = new Set<EngineComponent>();
  let isStopped = true;

  const engine = {
    profile: profile as EngineProfile,
    config,
    bus,
    userBus: new EngineBus('2D-engine-userApi'),
    logSwitches,
    log,
    isStopped: () => isStopped,

    start(options: StartOptions): void {
      if (!isStopped) engine.stop();
      if (!findElement(options.el)) return log('engine').error('Wrong View ELEMENT, terminating...');
      clearObject(config);
      engine.configBlocks(Object.assign(config, options));
      log('engine').log('system init');
      isStopped = false;
      for (const component of components) {
        if (started.has(component)) continue;
        component.start?.();
        started.add(component);
      }
      bus.trig(EngineEvents.system.start);
    },

    stop(): void {
      isStopped = true;
      for (const component of components) if (component.stop && started.delete(component)) component.stop();
      bus.trig(EngineEvents.system.stop);
      clearObject(config);
    },
  } as Engine;

  for (const [name, make] of Object.entries(profile.components)) {
    const component: object = make(engine);
    Object.assign(engine, { [name]: component });
    components.push(component);
  }
  Object.assign(engine, { api: makeApi(engine) });
  profile.addTools?.(engine);
  return engine as Engine & { readonly api: Api };
}
