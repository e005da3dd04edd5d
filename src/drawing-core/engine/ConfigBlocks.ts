import { colorToStr } from './colorToStr';
import type { Engine } from './Engine';
import type { EngineConfig, StartOptions } from './EngineConfig';
import { EngineEvents } from './EngineEvents';

const RECORDS = ['tools', 'indicators', 'offset', 'globalStyles', 'debug', 'tooltip'] as const;
const FLAGS = [
  'crossDetectSelection',
  'usePriorityHover',
  'useAutoClearSelection',
  'useSelectLastElement',
  'usePlanLoadIndicator',
] as const;

type Listener = (config: StartOptions | EngineConfig) => void;

/** Completes the options of a start. Listeners may change them before and after. */
export type ConfigBlocks = Listener & Record<'onBeforeProcess' | 'onAfterProcess', (listener: Listener) => void>;

export function makeConfigBlocks({ bus }: Engine): ConfigBlocks {
  const { onBeforeProcess, onAfterProcess } = EngineEvents.config;
  function complete(config: StartOptions | EngineConfig): void {
    bus.trig(onBeforeProcess, config);
    for (const name of RECORDS) config[name] ??= {};
    for (const name of FLAGS) config[name] = config[name] === true;
    config.hoverColor = colorToStr(config.hoverColor ?? 'rgba(0,0,0,0.1)');
    config.lineRatio ||= 1;
    config.clearColor ||= '#fff';
    bus.trig(onAfterProcess, config);
  }
  return Object.assign(complete, {
    onBeforeProcess: (listener: Listener) => void bus.on(onBeforeProcess, listener),
    onAfterProcess: (listener: Listener) => void bus.on(onAfterProcess, listener),
  });
}
