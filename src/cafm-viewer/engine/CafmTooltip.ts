import { Tooltip } from '~/drawing-core/editor/Tooltip';
import { EngineEvents } from '~/drawing-core/engine/EngineEvents';

/** Also tells the host which pictures were tapped: they are its pins, for which it shows something of its own. */
export class CafmTooltip extends Tooltip {
  protected override onTap(): void {
    const { api, bus } = this.engine;
    const tapped = api.getElementsNearMouse().map((part) => part.data());
    for (const figure of tapped) if (figure.name === 'anno-image') bus.trig(EngineEvents.tooltip.onTap, figure);
    super.onTap();
  }
}
