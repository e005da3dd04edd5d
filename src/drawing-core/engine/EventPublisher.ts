import type { Engine } from './Engine';
import { EngineEvents } from './EngineEvents';

/** What hosts hear of every engine: their name for an event, and the engine's. */
const PUBLISHED = {
  'design-drawend': EngineEvents.drawing.endDrawing,
  'design-added-new-element': EngineEvents.elements.addedNewElement,
  'design-removed-element': EngineEvents.elements.removedElements,
  'sm-changed': EngineEvents.selection.changed,
  'system-dom-ready': EngineEvents.system.domReady,
  'hm-hovered': EngineEvents.hover.hovered,
  'mouse-hold': EngineEvents.mouse.hold,
  'mouse-dbl-tap': EngineEvents.mouse.dblTap,
  'mouse-tap-end': EngineEvents.mouse.tapend,
  'system-start': EngineEvents.system.start,
  'system-stop': EngineEvents.system.stop,
  'editor-toolbox-tool-select': EngineEvents.tools.select,
  'editor-toolbox-tool-not-selected': EngineEvents.tools.notSelected,
  'tooltip-on-draw': EngineEvents.tooltip.onDraw,
};

/** Passes events of the running engine on to the hosts' bus. */
export class EventPublisher {
  private readonly names = new Map<string, string>();

  constructor(private readonly engine: Engine) {
    for (const [name, event] of Object.entries(PUBLISHED)) this.register(event, name);
  }

  register(event: string, name: string): void {
    const { bus, userBus } = this.engine;
    if (this.names.has(event) || [...this.names.values()].includes(name)) {
      this.engine.log('user-api').error(`Trying to register defined user api event "${event}", as "${name}"`);
      return;
    }
    this.names.set(event, name);
    const isOfSystem = Object.values<string>(EngineEvents.system).includes(event);
    bus.on(event, '.user-broadcast-bindings', (a: unknown, b: unknown, c: unknown) => {
      if (isOfSystem || !this.engine.isStopped()) userBus.trig(name, a, b, c);
    });
  }
}
