import type { Engine } from '~/drawing-core/engine/Engine';
import { EngineEvents } from '~/drawing-core/engine/EngineEvents';
import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import { CafmEvents } from '../engine/CafmEvents';
import type { BaseModeClass } from './BaseModeClass';
import { makeEditingModes } from './makeEditingModes';

const EVENTS = '.group-editing';
const REACH_PX = 3;

const { drawing, loader, scale, scenario } = EngineEvents;

/** Lets the user pick marks and labels, one at a time, and change them by their handles. */
export class GroupEditing {
  private readonly modes;
  private mode: BaseModeClass | undefined;

  constructor(private readonly engine: Engine) {
    this.modes = makeEditingModes(engine);
    engine.editor.create('editing-modes', this.modes);
  }

  start(): void {
    const { area, bus } = this.engine;
    bus.on(scenario.scaleStart, EVENTS, () => void area.clear());
    bus.on([scenario.scaleStop, scale.onZoomExtend], EVENTS, () => this.mode?.updateDrawBox());
    bus.on(drawing.endDrawing, EVENTS, () => this.show());
    // All marks of the drawing are replaced.
    bus.on(loader.started, EVENTS, () => {
      this.mode = undefined;
      area.clear();
    });
  }

  stop(): void {
    this.engine.bus.off(EVENTS);
    this.edit(undefined);
  }

  onMouseStart(): void {
    if (!this.mode?.isOnHandle()) this.edit(this.pick());
    this.mode?.onMouseStart();
  }

  onMouseMove(): void {
    if (!this.engine.gesture.isInHand()) this.mode?.onMouseMove();
  }

  onMouseEnd(): void {
    this.mode?.onMouseEnd();
  }

  onHover(): void {
    if (!this.engine.gesture.isInHand()) this.mode?.onHover();
  }

  /** The press has turned out to be the start of a pinch. */
  cancel(): void {
    this.mode?.cancel();
  }

  private show(): void {
    const { area, elements } = this.engine;
    const { mode } = this;
    if (!mode) area.clear();
    // The host may have removed the figure.
    else if (elements.getElementById(mode.part.getId()) !== mode.part) this.edit(undefined);
    else mode.refresh();
  }

  /** The topmost figure under the pointer that can be changed. */
  private pick(): BasePartClass | undefined {
    const { api, canvas, crossing, mouse } = this.engine;
    const clip = canvas.getClip(mouse.x, mouse.y, REACH_PX);
    let picked: BasePartClass | undefined;
    api.processDynamicElements((part) => {
      if (part.canEdit() && part.propVisible() && crossing.detectCrossSelection(part, clip)) picked = part;
    });
    return picked;
  }

  /** Ends the editing of the current figure, and begins that of another, if there is one. */
  private edit(part: BasePartClass | undefined): void {
    const before = this.mode?.part;
    if (part === before) return;
    this.mode = undefined;
    if (before) {
      this.setEdited(before, false);
      this.engine.bus.trig(CafmEvents.editing.changed, before);
    }
    const Mode = part && this.modes(part.propEditingMode());
    if (!Mode) return;
    this.setEdited(part, true);
    this.mode = new Mode(this.engine, part);
  }

  /** A figure that the mode can draw leaves the picture meanwhile. */
  private setEdited(part: BasePartClass, isEdited: boolean): void {
    part.setAccess(part.A_EDIT_MODE, isEdited);
    if ('drawEditing' in part) part.setAccess(part.A_DRAW, !isEdited);
    part.dropDrawn();
    this.engine.drawing.draw();
  }
}
