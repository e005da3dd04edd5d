/*
 * Shows a percentage bar over the view while a drawing loads. `start()` subscribes to the loader's
 * events, which attach one reused container, update it and remove it when loading ends, fails or
 * is stopped. `stop()` unsubscribes and also removes the container, since no event would do so
 * afterwards.
 */
import { EngineEvents } from '~/drawing-core/engine/EngineEvents';
import type { Engine } from '~/drawing-core/engine/Engine';
import { makeDiv } from '~/drawing-core/engine/makeDiv';
import './loadIndicator.css';

declare module '~/drawing-core/engine/Engine' {
  interface EngineComponents {
    loadIndicator?: LoadIndicator;
  }
}

const EVENTS = '.load-indicator';

const { loader } = EngineEvents;

/** Shows over the view how much of a drawing has been loaded. */
export class LoadIndicator {
  private readonly container = makeDiv('fenpoint-tq-indicator-container');
  private readonly bar = makeDiv('fenpoint-tq-bar');
  private readonly text = makeDiv('fenpoint-tq-text');

  constructor(private readonly engine: Engine) {
    this.container.append(this.bar, this.text);
  }

  start(): void {
    const { bus, config, dom } = this.engine;
    if (!config.usePlanLoadIndicator) return;
    bus.on(loader.started, EVENTS, () => {
      // Clears the percentage left from the previous load before the container is seen again.
      this.show(0);
      dom.getBaseElement().append(this.container);
    });
    bus.on(loader.progress, EVENTS, (percent) => this.show(percent));
    bus.on([loader.loaded, loader.error, loader.stopped], EVENTS, () => this.container.remove());
  }

  stop(): void {
    this.engine.bus.off(EVENTS);
    this.container.remove();
  }

  private show(percent: number): void {
    // Rounded down, so 99.9 still shows 99%. One string serves as both width and label.
    this.bar.style.width = this.text.textContent = `${Math.floor(percent)}%`;
  }
}
