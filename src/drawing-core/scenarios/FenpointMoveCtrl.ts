import type { Engine } from '../engine/Engine';
import type { UndoState } from '../engine/UndoHistory';

/** Pans, zooms and hovers. Whatever the fingers do to the view until they let go is one step to undo. */
export class FenpointMoveCtrl {
  /** What the modes bind to the pointer. */
  readonly scena = {
    onScaleStart: (): void => {
      if (this._scaling) return;
      this.openStep();
      this._scaling = true;
      this.engine.drawing.doScaleStart();
    },

    /** Without values, as the fingers or the wheel say. */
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
  /** A press that began in another mode doesn't pan: the plan would leap after it. */
  private isHeld = false;
  /** The press has not panned yet. */
  private _firstMove = true;
  /** Open while the view is in hand; without a state when the history is off. */
  private step: { currState: UndoState | undefined } | undefined;

  constructor(private readonly engine: Engine) {}

  private openStep(): void {
    const { history } = this.engine;
    this.step ??= { currState: history.pushUndo(history.codes.TRANSFORM, this.rememberView()) };
  }

  private closeStep(): void {
    if (!this._firstMove || this._scaling) return;
    if (this.step?.currState) this.engine.history.pushRedo(this.step.currState, this.rememberView());
    this.step = undefined;
  }

  /** Gives what brings the present view back. */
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
