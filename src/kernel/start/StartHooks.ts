import { AppStartEvents } from '~/vocabulary/events/AppStartEvents';
import { Broadcast } from '../base/Broadcast';
import type { EventBus } from '../base/EventBus';
import type { AppCore } from './AppCore';
import { appCore } from './app';

type Hook = () => void;

/** How modules take part in the start. A hook whose phase has come runs at once. */
export class StartHooks {
  constructor(
    private readonly core: AppCore = appCore,
    private readonly bus: EventBus = Broadcast,
  ) {}

  onDomReady = (hook: Hook): void => this.hook(this.core.domReady, AppStartEvents.onDomReady, hook);
  onStart = (hook: Hook): void => this.hook(this.core.started, AppStartEvents.onStartBegin, hook);
  onStartEnd = (hook: Hook): void => this.hook(this.core.startEnd, AppStartEvents.onStartEnd, hook);

  private hook(isOver: boolean, event: string, hook: Hook): void {
    if (isOver) hook();
    else
      this.bus.one(event, () => {
        hook();
      });
  }
}
