import type { BusEvent, EventArgs } from '~/vocabulary/eventTable';
import type { Engine } from './Engine';
import { EngineEvents } from './EngineEvents';
import { HostEvents } from './HostEvents';

/** Passes events of the running engine on to the hosts' bus. */
export class EventPublisher {
  private readonly names = new Map<string, string>();

  constructor(private readonly engine: Engine) {
    this.register(EngineEvents.drawing.endDrawing, HostEvents.drawEnd);
    this.register(EngineEvents.elements.addedNewElement, HostEvents.addedNewElement);
    this.register(EngineEvents.elements.removedElements, HostEvents.removedElement);
    this.register(EngineEvents.selection.changed, HostEvents.selectionChanged);
    this.register(EngineEvents.system.domReady, HostEvents.domReady);
    this.register(EngineEvents.hover.hovered, HostEvents.hovered);
    this.register(EngineEvents.mouse.hold, HostEvents.hold);
    this.register(EngineEvents.mouse.dblTap, HostEvents.dblTap);
    this.register(EngineEvents.mouse.tapend, HostEvents.tapEnd);
    this.register(EngineEvents.system.start, HostEvents.start);
    this.register(EngineEvents.system.stop, HostEvents.stop);
    this.register(EngineEvents.tools.select, HostEvents.toolSelect);
    this.register(EngineEvents.tools.notSelected, HostEvents.toolNotSelected);
    this.register(EngineEvents.tooltip.onDraw, HostEvents.tooltipDraw);
  }

  register<Args extends EventArgs>(event: BusEvent<Args>, name: BusEvent<NoInfer<Args>>): void {
    const { bus, userBus } = this.engine;
    if (this.names.has(event) || [...this.names.values()].includes(name)) {
      this.engine.log('user-api').error(`Trying to register defined user api event "${event}", as "${name}"`);
      return;
    }
    this.names.set(event, name);
    const isOfSystem = Object.values<string>(EngineEvents.system).includes(event);
    bus.on(event, '.user-broadcast-bindings', (...args: EventArgs) => {
      if (isOfSystem || !this.engine.isStopped()) userBus.trig<Args>(name, ...(args as Args));
    });
  }
}
