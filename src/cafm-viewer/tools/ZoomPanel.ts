import { EngineEvents } from '~/drawing-core/engine/EngineEvents';
import { makeDiv } from '~/drawing-core/engine/makeDiv';
import { FenpointDomLayerClass } from '~/drawing-core/tools/FenpointDomLayerClass';
import './zoomPanel.css';

const EVENTS = '.zoom-panel';

const { mouse, scale } = EngineEvents;

/** A slider for the zoom. The top of its track is the largest one. */
export class ZoomPanel extends FenpointDomLayerClass {
  declare private title: HTMLElement;
  declare private knob: HTMLElement;
  private isVisible = false;
  private isDragging = false;

  override init(): void {
    this.title = makeDiv('zoom-toolbox-title');
    this.knob = makeDiv('zoom-toolbox-drag');
    this.base().className = 'view-zoom-toolbox';
    this.base().style.display = 'none';
    this.base().append(this.title);
    this.element().className = 'toolbox-zoom-container';
    this.element().append(this.knob);
  }

  override onStart(): void {
    super.onStart();
    const { bus } = this.engine;
    bus.on(mouse.down, EVENTS, ({ target }) => this.startDrag(target));
    bus.on(mouse.move, EVENTS, () => this.drag());
    bus.on([mouse.up, mouse.leave], EVENTS, () => this.endDrag());
    bus.on(scale.onUpdated, EVENTS, () => this.show());
    this.show();
  }

  override onStop(): void {
    this.isDragging = false;
    this.engine.bus.off(EVENTS);
    super.onStop();
  }

  visible(isVisible = this.isVisible): boolean {
    this.base().style.display = isVisible ? '' : 'none';
    return (this.isVisible = isVisible);
  }

  private startDrag(target: EventTarget | null): void {
    if (this.isDragging || !this.knob.contains(target as Node)) return;
    this.isDragging = true;
    this.engine.scenario.startScaling();
  }

  private drag(): void {
    if (!this.isDragging) return;
    const { mouse, offset, scenario, scale } = this.engine;
    const { top, height } = this.element().getBoundingClientRect();
    const share = height ? (mouse.y + mouse.containerTop - top) / height : 0;
    const zoom = scale.max - Math.min(1, Math.max(0, share)) * (scale.max - scale.min);
    scenario.changeScale(zoom, offset.width / 2, offset.height / 2);
  }

  private endDrag(): void {
    if (!this.isDragging) return;
    this.isDragging = false;
    this.engine.scenario.stopScaling();
  }

  private show(): void {
    const { scale } = this.engine;
    this.knob.style.top = `${100 - (100 * (scale.val - scale.min)) / (scale.max - scale.min)}%`;
    this.title.textContent = `${scale.getPercentValue()}%`;
  }
}
