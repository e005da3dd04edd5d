import { createClass, inherit } from '~/kernel/base/classBuilding';
import { makeLogger } from '~/kernel/base/makeLogger';
import { Helper } from '~/kernel/Helper';
import { clearObject } from '~/kernel/values/objects/clearObject';
import { clone } from '~/kernel/values/objects/clone';
import { colorToStr } from '../engine/colorToStr';
import type { Engine } from '../engine/Engine';
import { EngineEvents } from '../engine/EngineEvents';
import { engineStore } from '../engine/engineStore';
import { ExternalCodes } from '../engine/ExternalCodes';
import { guid } from '../engine/guid';
import { type Box, emptyBox } from '../parts/Box';
import type { EngineLogger, LogSwitches } from './EngineLogger';
import { Stopwatch } from './Stopwatch';

type AnyClass = Parameters<typeof inherit>[0];

const NO_START = 11;
const main = makeLogger('main');

/** The toolbox that an engine offers to the modules which hosts add to it. The core imports what it needs itself. */
export class EngineUtils extends Stopwatch {
  readonly CONST_RECALC = 'fenpoint-recalc-dom';
  readonly systemEvs = EngineEvents.system;
  /** The device has a touch screen. Pointer events alone say nothing: desktops have them, too. */
  readonly hasTouch = navigator.maxTouchPoints > 0;
  readonly support = { touch: this.hasTouch };
  isDomReady = document.readyState !== 'loading';

  readonly start_ev = 'mousedown';
  readonly move_ev = 'mousemove';
  readonly end_ev = 'mouseup';
  readonly leave_ev = 'mouseleave';
  readonly t_start_ev = 'pointerdown';
  readonly t_move_ev = 'pointermove';
  readonly t_end_ev = 'pointerup';
  readonly t_cancel_ev = 'pointercancel';
  readonly t_leave_ev = 'pointerleave';

  readonly log = main.log.bind(main);
  readonly info = main.info.bind(main);
  readonly warn = main.warn.bind(main);
  readonly error = main.error.bind(main);

  readonly isArray = Array.isArray;
  readonly push = Helper.push;
  readonly clearObject = clearObject;
  readonly colorToStr = colorToStr;
  readonly inherit = inherit;
  readonly localStorage = engineStore;
  readonly guid = guid;

  constructor(private readonly engine: Engine) {
    super(engine.log('utils-time'));
    for (const bus of [engine.bus, engine.userBus]) {
      bus.BindShowInfo((message) => this.info('broadcast', message));
      bus.BindShowError((message) => this.error('broadcast', message));
    }
    if (this.isDomReady) return;
    document.addEventListener('DOMContentLoaded', () => {
      this.isDomReady = true;
      engine.bus.trig(this.systemEvs.domReady);
    });
  }

  /** False silences `log` and `info` of the engine's loggers. */
  get enable(): LogSwitches['enable'] {
    return this.engine.logSwitches.enable;
  }

  set enable(isEnabled: boolean) {
    this.engine.logSwitches.enable = isEnabled;
  }

  /** Hooks into the engine's starts and stops, after its own components. Without `stop`, `start` runs only once. */
  bindStartStop(
    start: (() => void) | undefined,
    stop?: () => void,
    startEvent = this.systemEvs.start,
    stopEvent = this.systemEvs.stop,
  ): void {
    if (!start) return this.error(ExternalCodes[NO_START]);
    const { bus } = this.engine;
    bus.one(startEvent, () => {
      start();
      if (!stop) return;
      bus.one(stopEvent, () => {
        stop();
        this.bindStartStop(start, stop, startEvent, stopEvent);
      });
    });
  }

  ready(callback: (this: Engine['api']) => void): void {
    const call = () => {
      callback.call(this.engine.api);
    };
    if (this.isDomReady) call();
    else this.engine.bus.one(this.systemEvs.domReady, call);
  }

  getLogger(): (name: string) => EngineLogger {
    return this.engine.log;
  }

  browserPrefix(): string {
    return Helper.browserPrefix;
  }

  /** Mind the order: both x, then both y. */
  getDistance(x1: number, x2: number, y1: number, y2: number): number {
    return Math.hypot(x2 - x1, y2 - y1);
  }

  createBboxSctruct(record: object): Box {
    return Object.assign(record, emptyBox());
  }

  /** Visits the items from one index to another, both included, until `visit` returns false. */
  map<Item>(
    list: readonly Item[],
    visit: (item: Item, index: number) => unknown,
    from = 0,
    to = list.length - 1,
  ): void {
    for (let index = from; index <= to; index++) if (visit(list[index]!, index) === false) return;
  }

  /** Copies members, but logs an error and stops at the first key that the target already has. */
  extend(target: object, source: object): void {
    for (const [key, value] of Object.entries(source)) {
      if (Object.hasOwn(target, key))
        return this.error(`Can't extend '${key}' because this key already exist in extended object`);
      Reflect.set(target, key, value);
    }
  }

  extendClass(target: AnyClass, source: object): void {
    this.extend(target.prototype as object, source);
  }

  createChildClass(parent: AnyClass, name: string, methods: object = {}): AnyClass | undefined {
    return createClass(parent, { toString: () => name, ...methods });
  }

  /** Returns undefined for a value that cannot be written as JSON, or throws with `strict`. */
  clone<Value>(value: Value, strict = false): Value | undefined {
    try {
      return clone(value);
    } catch (failure) {
      if (strict) throw failure;
      return undefined;
    }
  }

  /** Booleans and numbers are never empty. */
  isEmpty(value: unknown): boolean {
    return typeof value !== 'boolean' && typeof value !== 'number' && Helper.isEmpty(value);
  }

  /** Makes the browser lay an element out again. */
  recalcDom(element: HTMLElement): void {
    element.classList.add(this.CONST_RECALC);
    element.getBoundingClientRect();
    element.classList.remove(this.CONST_RECALC);
  }
}
