import type { EventBus } from '~/kernel/base/EventBus';
import { clearObject } from '~/kernel/values/clearObject';
import { colorToStr } from './colorToStr';
import type { EngineConfig, StartOptions } from './EngineConfig';
import { EngineEvents } from './EngineEvents';
import { findElement } from './findElement';

/** Fills the engine's one configuration record, which its parts keep, with the options of a start. */
export function completeConfig(config: EngineConfig, options: StartOptions, el: HTMLElement, bus: EventBus): void {
  clearObject(config);
  Object.assign(config, options);
  bus.trig(EngineEvents.config.onBeforeProcess, config);
  const {
    indicators = {},
    tools = {},
    globalStyles = {},
    tooltip = {},
    lineRatio,
    hoverColor,
    clearColor,
  } = config as Partial<StartOptions>;
  Object.assign(config, {
    el,
    indicators: Object.fromEntries(Object.entries(indicators).map(([name, value]) => [name, findElement(value)])),
    tools,
    globalStyles,
    tooltip,
    lineRatio: lineRatio || 1,
    hoverColor: colorToStr(hoverColor ?? 'rgba(0,0,0,0.1)'),
    clearColor: clearColor || '#fff',
  });
  bus.trig(EngineEvents.config.onAfterProcess, config);
}
