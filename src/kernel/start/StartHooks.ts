import { AppStartEvents } from '~/vocabulary/events/AppStartEvents';
import type { AnyEvent } from '~/vocabulary/eventTable';
import { Broadcast } from '../base/Broadcast';
import type { EventBus } from '../base/EventBus';
import type { AppCore } from './AppCore';
import { appCore } from './app';
import { markStart } from './markStart';

type Hook = () => void;

/** Hooks for the phases of the start. A hook added after its phase runs at once. */
export class StartHooks {
  constructor(
    private readonly core: AppCore = appCore,
    private readonly bus: EventBus = Broadcast,
  ) {}

  onDomReady = (hook: Hook): void => this.hook('domReady', AppStartEvents.onDomReady, hook);
  onStart = (hook: Hook): void => this.hook('started', AppStartEvents.onStartBegin, hook);
  onStartEnd = (hook: Hook): void => this.hook('startEnd', AppStartEvents.onStartEnd, hook);

  private hook(phase: 'domReady' | 'started' | 'startEnd', event: AnyEvent, hook: Hook): void {
    if (this.core[phase]) return hook();
    const { participant } = this.core;
    this.bus.one(event, () => {
      if (participant) markStart(`${phase} ${participant}`);
      hook();
    });
  }
}
