import { makeLogger } from '~/kernel/base/makeLogger';
import type { Release } from '~/kernel/base/Release';
import { Route } from '~/page-framework/router/Route';
import type { Engine } from '../engine/Engine';
import type { BasePartClass } from '../parts/BasePartClass';
import { FenpointBaseScenarioClass, type ScenarioClass } from '../scenarios/FenpointBaseScenarioClass';
import type { BaseToolGroupClass } from './BaseToolGroupClass';
import type { DrawnFigure } from './DrawnFigure';
import type { ToolPlace } from './FenpointDomLayerClass';
import type { ToolParams } from './ToolParams';

export type ToolClass = new (engine: Engine, params: ToolParams) => BaseToolClass;

const logger = makeLogger('base-tool');

/**
 * The base of all tools. The constructor calls `defineParams` and `init` before a subclass's field initialisers run, so
 * subclasses `declare` the fields that they set there.
 */
export class BaseToolClass {
  declare private scenario: FenpointBaseScenarioClass;
  declare private el: HTMLElement;
  private group: BaseToolGroupClass | undefined;
  private isEnabled = true;
  private isVisible: boolean | undefined;
  private stopAwaitingBack: Release | undefined;

  constructor(
    protected readonly engine: Engine,
    readonly params: ToolParams,
  ) {
    this.defineParams(params);
    this.init(params);
  }

  getClass(): ToolClass {
    return this.constructor as ToolClass;
  }

  getScenario(): FenpointBaseScenarioClass {
    return this.scenario;
  }

  defineParams(params: ToolParams): void {
    const Scenario = this.findScenario(params);
    this.scenario = new Scenario(this.engine, this);
    this.el = params.el ?? document.createElement('div');
    params.place ??= 'toolbox';
  }

  init(_params: ToolParams): void {}

  name(): string {
    return this.params.name;
  }

  partName(): string {
    return this.params.partName || this.name();
  }

  isGroup(): this is BaseToolGroupClass {
    return false;
  }

  /** Return false to refuse becoming the current tool. */
  canUseTool(): boolean {
    return true;
  }

  onToolSelect(): void {}

  onToolDeselect(): void {}

  onToolAdded(): void {}

  /** At every frame while the pointer is pressed. */
  onToolDrawing(): void {}

  /** Whether a click in its open list deselects the tool. */
  canDeselectInside(_event: Event): boolean {
    return true;
  }

  /** Whether a click outside all buttons deselects the tool. */
  canDeselectOutside(_event: Event): boolean {
    return false;
  }

  getPlace(): ToolPlace | undefined {
    const place = this.engine.tools.placeForTools(this.getPlaceName());
    return typeof place === 'function' ? undefined : place;
  }

  getPlaceName(): string {
    return this.params.place!;
  }

  getEl(): HTMLElement {
    return this.el;
  }

  parentGroup(group = this.group): BaseToolGroupClass | undefined {
    return (this.group = group);
  }

  /** A click on its open list. */
  onClick(_event: Event): void {}

  isPrimary(): boolean {
    return this.params.isPrimary === true;
  }

  isExtTool(): boolean {
    return this.params.isExtTool === true;
  }

  extTools(): readonly string[] {
    return this.params.extTools ?? [];
  }

  enable(): void {
    this.isEnabled = true;
  }

  isEnable(): boolean {
    return this.isEnabled;
  }

  disable(): void {
    this.isEnabled = false;
  }

  /** Gets or sets the button's visibility, which is undefined until it is first set. */
  visible(isVisible?: boolean): boolean | undefined {
    if (isVisible === undefined) return this.isVisible;
    this.el.style.display = isVisible ? 'inline-block' : 'none';
    return (this.isVisible = isVisible);
  }

  /** At every start of the engine. */
  onStart(): void {}

  onHoverMea(): void {}

  /** Only tools that hosts can set have this. */
  setToolParams?(params: object): void;

  // Only tools that draw have these.
  onMouseStart?(event: Event): void;
  onMouseMove?(event: Event): void;
  onMouseEnd?(event: Event): void;
  onMouseFreeMove?(event: Event): void;
  onMouseDblTap?(): void;
  onDrawCancel?(): void;
  /** A drawing has begun that goes on with the next press. */
  isBetweenPresses?(): boolean;
  finishDrawing?(): void;
  accurateDrawing?(isShift: boolean): void;
  createFigureData?(): DrawnFigure | undefined;
  processFigureData?(figure: DrawnFigure): DrawnFigure | undefined;
  onFigureAdded?(part: BasePartClass): void;

  /** For tools whose button opens a list: a step back then closes the list, and not the plan. */
  protected closeOnBack(isListOpen: boolean): void {
    const { tools } = this.engine;
    const leave = () => {
      tools.dropSelectedTool();
      tools.selectPrevTool();
    };
    this.stopAwaitingBack?.();
    this.stopAwaitingBack = isListOpen ? Route.closeOnBack(leave) : undefined;
  }

  private findScenario({ scenario = FenpointBaseScenarioClass }: ToolParams): ScenarioClass {
    if (typeof scenario !== 'string') return scenario;
    const found = this.engine.toolScenarios(scenario);
    if (!found) logger.error(`not exists scenario "${scenario}" for tool, using default scenario`);
    return found ?? FenpointBaseScenarioClass;
  }
}
