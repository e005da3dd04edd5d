import type { AnyEvent } from '~/vocabulary/eventTable';
import type { Engine } from '../engine/Engine';
import { EngineEvents } from '../engine/EngineEvents';
import { FenpointMoveCtrl } from './FenpointMoveCtrl';
import { FenpointScenarioConst, type ScenarioMode } from './FenpointScenarioConst';

type Scena = FenpointMoveCtrl['scena'];

const { scenaCssName, NS_CURRENT } = FenpointScenarioConst;
const { mouse, hover, scenario } = EngineEvents;

/** The pointer handlers of each mode, besides zooming. Tools get their pointer events from `Editor`. */
const MODES: Readonly<Record<ScenarioMode, { logged: string; handlers: readonly [AnyEvent, keyof Scena][] }>> = {
  view: {
    logged: 'scenarioView',
    handlers: [
      [mouse.tapstart, 'onTapStart'],
      [mouse.tapend, 'onTapEnd'],
      [mouse.tapmove, 'onTapMove'],
    ],
  },
  edit: { logged: 'scenarioEdit', handlers: [] },
  not_move: {
    logged: 'scenarioNotMove',
    handlers: [
      [hover.hovered, 'onHover'],
      [mouse.tapstart, 'onMouseMoveHover'],
      [mouse.move, 'onMouseMoveHover'],
    ],
  },
  select: {
    logged: 'scenarioSelect',
    handlers: [
      [mouse.leave, 'onHoverEnd'],
      [hover.hovered, 'onHover'],
      [mouse.move, 'onMouseMove'],
    ],
  },
};

/** Gives the same gestures different meanings, by the mode that the current tool asks for. */
export class ScenarioControl {
  readonly moves: FenpointMoveCtrl;
  private mode: ScenarioMode | undefined;

  constructor(protected readonly engine: Engine) {
    this.moves = new FenpointMoveCtrl(engine);
  }

  stop(): void {
    this.moves.stop();
    this.engine.bus.off(NS_CURRENT);
  }

  switchScenarios(mode: ScenarioMode): this {
    const { scena } = this.moves;
    const { bus, dom } = this.engine;
    if (this.engine.isStopped()) return this;
    bus.off(NS_CURRENT);
    // Ends a running pan: only "view" handles the release, and nothing is drawn until the pan has ended.
    if (mode !== 'view') scena.onTapEnd();
    if (!Object.hasOwn(MODES, mode)) return this;

    const { logged, handlers } = MODES[mode];
    this.engine.log('scenario-ctrl').log(mode, logged);
    dom.getBaseElement().classList.remove(`${scenaCssName}${this.mode}`);
    dom.getBaseElement().classList.add(`${scenaCssName}${mode}`);
    this.mode = mode;
    for (const [event, handler] of handlers) bus.on(event, NS_CURRENT, () => scena[handler]());
    bus.on([mouse.wheelstart, mouse.pitchstart], NS_CURRENT, () => this.startScaling());
    bus.on([mouse.wheel, mouse.pitch], NS_CURRENT, () => this.changeScale());
    bus.on([mouse.wheelstop, mouse.pitchstop], NS_CURRENT, () => this.stopScaling());
    bus.trig(scenario.scenarioChanged, mode);
    return this;
  }

  getCurrentScenario(): ScenarioMode | undefined {
    return this.mode;
  }

  runDefaultScenario(): void {
    this.switchScenarios('view');
  }

  /** The point to zoom about is passed with each `changeScale`. */
  startScaling(): void {
    this.engine.bus.trig(scenario.scaleStart);
    this.moves.scena.onScaleStart();
  }

  changeScale(scale?: number, x?: number, y?: number): void {
    this.moves.scena.onScale(scale, x, y);
  }

  stopScaling(): void {
    this.engine.bus.trig(scenario.scaleStop);
    this.moves.scena.onScaleStop();
  }
}
