import { EngineEvents } from '../engine/EngineEvents';
import { makeDiv } from '../engine/makeDiv';
import { ListToolClass } from './ListToolClass';

const PRESETS = [50, 100, 150, 200, 'Fit'];

function makeItem(preset: number | string): HTMLElement {
  const item = makeDiv('item', typeof preset === 'number' ? `${preset}%` : preset);
  Object.assign(item.dataset, { scale: preset, uiTest: `scaleBtn${preset}` });
  return item;
}

/** Shows the zoom, and offers some usual ones. */
export class ScaleToolClass extends ListToolClass {
  private readonly indicator = makeDiv('indicator');

  override onToolAdded(): void {
    this.getEl().append(this.indicator);
    this.addList('scales', PRESETS.map(makeItem));
    this.engine.bus.on(EngineEvents.scale.onUpdated, () => this.showZoom());
  }

  override onStart(): void {
    this.showZoom();
  }

  protected choose({ scale = '' }: DOMStringMap): void {
    if (scale.toLowerCase() === 'fit') this.engine.api.fitToScreen();
    else this.engine.api.zoom(Number(scale));
  }

  private showZoom(): void {
    this.indicator.textContent = `${this.engine.scale.getPercentValue()}%`;
  }
}
