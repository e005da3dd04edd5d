import { colorToStr } from '../engine/colorToStr';
import type { Engine } from '../engine/Engine';
import { EngineEvents } from '../engine/EngineEvents';
import type { BasePartClass } from '../parts/BasePartClass';

const HIGHLIGHT = 'rgba(128, 128, 128, 0.5)';
/** A finger hides what it aims at, and so rarely hits a pin exactly. */
const FINGER_REACH_PX = 10;
/** The off-screen position where a tip is filled and measured. */
const AWAY = '-9000px';

const { mouse, elements, scenario, tools, tooltip } = EngineEvents;

export interface TooltipRecord {
  /** The figure that it was last shown for. */
  currentId?: string;
  name: string;
  container: HTMLElement;
}

/** Shows an element of the host under a tapped figure. The host fills it on the event `onDraw`. */
export class Tooltip {
  private readonly records = new Map<string, TooltipRecord>();
  private isTapOn = true;
  private topEdge = 0;
  private shown: BasePartClass | undefined;
  private shownIn = '';
  private focused: BasePartClass | undefined;
  private isHighlighted = false;
  private stopLettingThrough = () => {};

  constructor(protected readonly engine: Engine) {}

  start(): void {
    const { bus, config } = this.engine;
    this.isTapOn = true;
    this.listenToTaps();
    bus.on(scenario.scenarioChanged, '.tooltip', () => this.listenToTaps());
    bus.on(mouse.tapend, '.tooltip', () => this.stopLettingThrough());
    bus.on([mouse.tapmove, mouse.wheelstart, mouse.pitchstart], '.tooltip', () => this.hideElements());
    // A host may move the view or hide the figure, which would leave the tip without it.
    bus.on(EngineEvents.drawing.startDrawing, '.tooltip', () => {
      if (this.shown && (this.shownIn !== this.describeView() || !this.shown.canDraw())) this.hideElements();
    });
    bus.on(elements.removedElements, '.tooltip', (removed) => {
      if (this.shown && removed.includes(this.shown)) this.hideElements();
    });
    bus.on(tools.select, '.tooltip', (name) => {
      this.isTapOn = Boolean(config.tooltip.tools?.[name]);
      if (!this.isTapOn) this.hideTip();
    });
  }

  stop(): void {
    this.hideTip();
    this.stopLettingThrough();
    this.engine.bus.off('.tooltip').off('.tooltip-tap');
    for (const { container } of this.records.values()) container.remove();
  }

  /** Registers the tip's element for figures of these types (`partType`). */
  register(names: string | readonly string[], container: HTMLElement): TooltipRecord | undefined {
    for (const name of [names].flat()) {
      if (this.records.has(name)) this.engine.log('tooltip').error(`tooltip "${name}" already defined`);
      else this.records.set(name, { name, container });
    }
    return typeof names === 'string' ? this.records.get(names) : undefined;
  }

  /** Sets the position for a tip that would otherwise extend above the view. */
  setTopEdgeValue(value: number): void {
    this.topEdge = value;
  }

  showTip(part: BasePartClass): void {
    const record = this.getRecord(part);
    if (!record || this.engine.isStopped()) return;
    this.hideElements();
    this.highlight(part);
    this.shown = part;
    this.shownIn = this.describeView();
    record.currentId = part.getId();
    this.place(record.container, part);
    if (this.engine.mouse.down) this.letThrough(record.container);
  }

  hideTip(): void {
    const { drawing } = this.engine;
    this.hideElements();
    if (this.isHighlighted) drawing.drawSelection();
    this.isHighlighted = false;
    if (!this.focused) return;
    this.unfocus();
    drawing.draw();
  }

  /** The picture was tapped, with a tool that allows tips. */
  protected onTap(): void {
    if (!this.records.size) return;
    const { api, mouse } = this.engine;
    const isPin = (near: BasePartClass) => near.canFocus() && this.getRecord(near);
    const pin = mouse.isTouch ? api.getElementsNearMouse(FINGER_REACH_PX).findLast(isPin) : undefined;
    const part = pin ?? api.getElementsNearMouse().findLast((near) => this.getRecord(near));
    if (!part) this.hideTip();
    else if (part !== this.shown) this.showTip(part);
  }

  /** Subscribes again in each mode, so that this listener runs after the mode's own. */
  private listenToTaps(): void {
    this.engine.bus.off('.tooltip-tap').on(mouse.tapstart, '.tooltip-tap', (event) => {
      if (this.isTapOn && event.target instanceof HTMLCanvasElement) this.onTap();
    });
  }

  private describeView(): string {
    const { scale, offset } = this.engine;
    return [scale.val, offset.x, offset.y].join();
  }

  private getRecord(part: BasePartClass): TooltipRecord | undefined {
    return this.records.get(part.partType() ?? '');
  }

  private highlight(part: BasePartClass): void {
    const { drawing, elements, config } = this.engine;
    const former = this.focused;
    if (part.canFocus()) {
      this.unfocus();
      this.focused = part;
      part.focus();
      elements.moveElementsToFront([part.getId()]);
    }
    const strokeStyle = colorToStr(config.tooltip.selectionColor ?? HIGHLIGHT);
    const look = { isTooltip: true, strokeStyle, lineJoin: 'round', lineRatio: config.lineRatio } as const;
    drawing.drawForeground(() => drawing.guard(part, () => part.draw(look)));
    this.isHighlighted = true;
    // The picture may show the former figure as focused, if something was drawn meanwhile.
    if (former && former !== this.focused) drawing.draw();
  }

  /** The finger that has opened a tip may be the first of two. The second must reach the picture below the tip. */
  private letThrough({ style }: HTMLElement): void {
    this.stopLettingThrough();
    const { pointerEvents } = style;
    style.pointerEvents = 'none';
    this.stopLettingThrough = () => {
      style.pointerEvents = pointerEvents;
      this.stopLettingThrough = () => {};
    };
  }

  private unfocus(): void {
    this.focused?.unfocus();
    this.focused = undefined;
  }

  private place(container: HTMLElement, part: BasePartClass): void {
    const { style } = container;
    const base = this.engine.dom.getBaseElement();
    const { minx, maxx, maxy } = part.getScreenBounds();
    style.left = style.top = AWAY;
    base.append(container);
    this.engine.bus.trig(tooltip.onDraw, part.data());
    style.display = 'block';
    const { offsetWidth: width, offsetHeight: height } = container;
    const top = Math.min(maxy, base.clientHeight - height);
    style.left = `${Math.min(Math.max((minx + maxx) / 2, width), base.clientWidth - width)}px`;
    style.top = `${top < 0 ? this.topEdge : top}px`;
  }

  private hideElements(): void {
    this.shown = undefined;
    for (const { container } of this.records.values()) container.style.display = 'none';
  }
}
