import type { Engine } from '../engine/Engine';
import type { UndoState } from '../engine/UndoHistory';

/** Pans, zooms and hovers. A whole gesture, until all fingers are lifted, is one undo step. */
export class FenpointMoveCtrl {
  /** The handlers that the modes bind to pointer events. */
  readonly scena = {
    onScaleStart: (): void => {
      if (this._scaling || this.engine.isStopped()) return;
      this.openStep();
      this._scaling = true;
      this.engine.drawing.doScaleStart();
    },

    /** Without arguments, the zoom comes from the pinch or wheel. */
    onScale: (scale?: number, x?: number, y?: number): void => {
      if (this._scaling) this.engine.drawing.doScale(scale, x, y);
    },

    onScaleStop: (): void => {
      if (!this._scaling) return;
      this._scaling = false;
      this.engine.hover.dropHovers();
      this.engine.drawing.doScaleStop();
      this.closeStep();
    },

    onTapStart: (): void => {
      this.scena.onMouseMoveHover();
      this._firstMove = this.isHeld = true;
    },

    onTapMove: (): void => {
      const { mouse, drawing } = this.engine;
      if (!mouse.down || !this.isHeld) return;
      if (this._firstMove) {
        this._firstMove = false;
        this.openStep();
        drawing.doMoveStart();
      }
      drawing.doMove();
    },

    onTapEnd: (): void => {
      this.isHeld = false;
      if (this._firstMove) return;
      this._firstMove = true;
      this.engine.drawing.doMoveStop();
      this.closeStep();
    },

    onHover: (): void => this.engine.drawing.drawHover(),

    onHoverEnd: (): void => this.engine.hover.endHovers(),

    onMouseMove: (): void => {
      if (!this.engine.mouse.down && !this._scaling) this.scena.onMouseMoveHover();
    },

    onMouseMoveHover: (): void => {
      if (!this.engine.drawing.isDrawing()) this.engine.hover.hover();
    },
  };

  private _scaling = false;
  /** Set by `onTapStart`. A press that began in another mode must not pan, or the plan would jump. */
  private isHeld = false;
  /** The press has not panned yet. */
  private _firstMove = true;
  /** The undo step of the current gesture. `currState` is undefined when the history is disabled. */
  private step: { currState: UndoState | undefined } | undefined;

  constructor(private readonly engine: Engine) {}

  stop(): void {
    this._scaling = this.isHeld = false;
    this._firstMove = true;
    this.step = undefined;
  }

  canWork(): boolean {
    return !this._scaling;
  }

  /** Ends a zoom, and removes all figures and the picture. */
  drop(): this {
    if (this.engine.isStopped()) return this;
    this.scena.onScaleStop();
    this.engine.elements.drop();
    this.engine.drawing.drop();
    return this;
  }

  private openStep(): void {
    const { history } = this.engine;
    this.step ??= { currState: history.pushUndo(history.codes.TRANSFORM, this.rememberView()) };
  }

  private closeStep(): void {
    if (!this._firstMove || this._scaling) return;
    if (this.step?.currState) this.engine.history.pushRedo(this.step.currState, this.rememberView());
    this.step = undefined;
  }

  /** Returns a function that restores the current view. */
  private rememberView(): () => void {
    const { engine } = this;
    const { x, y } = engine.offset;
    const zoom = engine.scale.val;
    return () => {
      if (engine.isStopped()) return;
      engine.zoomCtrl.setZoom(zoom * 100);
      engine.zoomCtrl.setOffset(-x, -y);
      engine.drawing.draw();
    };
  }
}
