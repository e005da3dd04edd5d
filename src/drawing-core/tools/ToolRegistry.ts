import type { Engine } from '../engine/Engine';
import { EngineEvents } from '../engine/EngineEvents';
import { BaseItemToolClass } from './BaseItemToolClass';
import { BaseToolClass, type ToolClass } from './BaseToolClass';
import { BaseToolGroupClass } from './BaseToolGroupClass';
import type { FenpointDomLayerClass, ToolPlace } from './FenpointDomLayerClass';
import { findAround } from './findAround';
import type { ToolParams } from './ToolParams';

/** A class may be registered too, but only so that others can derive from it. */
type PlaceOrClass = ToolPlace | typeof FenpointDomLayerClass;

const ACTIVE = 'active';
const BUTTON = '.tool-el';

const { mouse, system, tools } = EngineEvents;

/** Checks the position too, because a button's open list is inside its element but outside its box. */
function isOnButton(event: Event, button: HTMLElement): boolean {
  if (event.target === button) return true;
  if (!(event instanceof MouseEvent)) return false;
  const { left, right, top, bottom } = button.getBoundingClientRect();
  return event.clientX > left && event.clientX < right && event.clientY > top && event.clientY < bottom;
}

function markActive(button: HTMLElement, isActive: boolean): void {
  button.classList.toggle(ACTIVE, isActive);
  // A button that opens a list has `ariaExpanded` instead.
  if (button.role === 'button') button.ariaPressed = String(isActive);
}

/** All tools by name, and the current one. `Editor` subscribes to its `select` and `deselect` events. */
export class ToolRegistry {
  readonly TOOL_CSS_CLASS = 'tool-el';
  private readonly tools = new Map<string, BaseToolClass>();
  private readonly places = new Map<string, PlaceOrClass>();
  private current: BaseToolClass | undefined;
  private currentGroup: BaseToolGroupClass | undefined;
  private lastPrimary: BaseToolClass | undefined;
  private defaultName = 'base';

  constructor(protected readonly engine: Engine) {
    engine.editor.create('tools', this);
    this.create(BaseToolClass, { name: 'base', mode: 'view', visible: false });
    this.create(BaseItemToolClass, { name: 'base-tool', mode: 'view', zoomWindow: true, visible: false });
    this.create(BaseToolGroupClass, { name: 'base-group', visible: false });
  }

  start(): void {
    const { bus, config } = this.engine;
    for (const place of this.getPlaces()) place.onStart();
    for (const tool of this.tools.values()) tool.onStart();
    let press: Event | undefined;
    bus.on(mouse.down, '.tools', (event) => void (press = event));
    // A drag that began on the sheet or in a panel must not count as a click on the button that it ends over.
    bus.on(mouse.up, '.tools', (event) => this.click(press && !findAround(press, BUTTON) ? press : event));
    bus.on(system.defaultState, '.tools', () => {
      this.dropSelectedTool();
      this.selectDefaultTool();
    });
    this.defaultName = config.tools.defaultTool || 'base';
    this.selectDefaultTool();
  }

  stop(): void {
    this.engine.bus.off('.tools');
    this.dropSelectedTool();
    for (const place of this.getPlaces()) place.onStop();
  }

  getTool(name: string): BaseToolClass | undefined {
    return this.tools.get(name);
  }

  getTools(): BaseToolClass[] {
    return [...this.tools.values()];
  }

  getCurrentTool(): BaseToolClass | undefined {
    return this.current;
  }

  /** Registers a tool, or finds one by name. Returns its class, for others to derive from. */
  create(classOrName: ToolClass | string, params?: ToolParams): ToolClass | undefined {
    const tool = typeof classOrName === 'string' ? this.getTool(classOrName) : this.addNewTool(classOrName, params);
    return tool?.getClass();
  }

  /** Returns the place of a name, after registering `place` if given. */
  placeForTools(name: string, place?: PlaceOrClass): PlaceOrClass | undefined {
    if (place && this.places.has(name))
      this.engine.log('tools').error(`trying to register defined DOM container "${name}"`);
    else if (place) this.places.set(name, place);
    return this.places.get(name);
  }

  addNewTool(Tool: ToolClass | undefined, params: ToolParams | undefined): BaseToolClass | undefined {
    if (!Tool || !params) {
      this.engine
        .log('toolsCollection')
        .info('Trying register not correct defined tool. This tool will dropped. continue...');
      return undefined;
    }
    if (this.tools.has(params.name)) {
      this.engine.log('tools').error(`trying to register defined tool "${params.name}"`);
      return undefined;
    }
    const tool = new Tool(this.engine, params);
    this.tools.set(params.name, tool);
    if (params.visible !== false) this.placeButton(tool);
    tool.onToolAdded();
    return tool;
  }

  selectToolByName(name: string): void {
    this.selectTool(this.getTool(name));
  }

  selectTool(asked: BaseToolClass | undefined): void {
    if (!asked || asked === this.current || !asked.isEnable()) return;
    const tool = this.resolve(asked);
    if (tool.canUseTool()) this.activate(tool);
    else this.refuse(tool);
  }

  /** Passes settings to the current tool, if it takes any. */
  setToolParams(params: object): void {
    this.current?.setToolParams?.(params);
  }

  /** If no tool is current, selects the last primary one, or else the default. */
  selectPrevTool(): void {
    if (!this.current) this.selectTool(this.lastPrimary);
    this.selectDefaultTool();
  }

  selectDefaultTool(): void {
    if (!this.current) this.selectToolByName(this.defaultName);
  }

  showExtTools(tool: BaseToolClass): void {
    if (!tool.isPrimary() || tool.isExtTool() || tool.isGroup()) return;
    for (const other of this.tools.values()) {
      if (!other.isExtTool()) continue;
      if (tool.extTools().includes(other.name())) other.visible(true);
      else if (other.getPlaceName() === tool.getPlaceName()) other.visible(false);
    }
  }

  deselectCurrentGroup(): void {
    this.currentGroup?.onToolDeselect();
    if (this.currentGroup) markActive(this.currentGroup.getEl(), false);
    this.currentGroup = undefined;
  }

  dropSelectedTool(): void {
    const tool = this.deactivate();
    if (tool && !tool.isGroup()) this.engine.bus.trig(tools.deselect, tool.name());
  }

  /** Handles a click anywhere in the engine, or a key press on a button. */
  click(event: Event): void {
    const { current } = this;
    const tool = this.getTool(findAround(event, BUTTON)?.dataset.toolname ?? '');
    if (tool && tool !== current) this.selectTool(tool);
    else if (tool && isOnButton(event, tool.getEl())) this.dropSelectedTool();
    else if (tool) {
      tool.onClick(event);
      if (tool.canDeselectInside(event)) this.dropSelectedTool();
    } else if (current?.canDeselectOutside(event)) {
      current.onToolDeselect();
      this.dropSelectedTool();
    }
    this.selectPrevTool();
  }

  private getPlaces(): ToolPlace[] {
    return [...this.places.values()].filter((place) => typeof place !== 'function');
  }

  private placeButton(tool: BaseToolClass): void {
    const group = this.getTool(tool.params.group ?? '');
    if (group?.isGroup()) {
      group.append(tool.getEl());
      tool.parentGroup(group);
    } else if (tool.isExtTool()) {
      tool.visible(false);
      tool.getPlace()?.subContainer().append(tool.getEl());
    } else tool.getPlace()?.element().append(tool.getEl());
  }

  /**
   * A group resolves to its chosen child, if that is enabled, visible and no child is current. Otherwise to itself,
   * which opens its list.
   */
  private resolve(tool: BaseToolClass): BaseToolClass {
    if (!tool.isGroup() || this.current?.parentGroup() === tool) return tool;
    const child = this.getTool(tool.getSelectedChildTool());
    return child?.isEnable() && child.visible() !== false ? child : tool;
  }

  private activate(tool: BaseToolClass): void {
    this.deactivate();
    this.currentGroup = tool.isGroup() ? tool : tool.parentGroup();
    tool.parentGroup()?.setIndicator(tool.name());
    for (const marked of [this.currentGroup, tool]) if (marked) markActive(marked.getEl(), true);
    if (tool.isPrimary()) this.lastPrimary = tool;
    this.current = tool;
    tool.onToolSelect();
    this.showExtTools(tool);
    this.engine.bus.trig(tools.select, tool.name());
  }

  /** If the refusing tool is in a group, a fallback tool is activated instead. */
  private refuse(tool: BaseToolClass): void {
    const group = tool.parentGroup();
    if (group) {
      group.setDefaultTool();
      const { returnToDefault } = this.engine.config.tools;
      const standIn = this.getTool(returnToDefault ? this.defaultName : group.getSelectedChildTool());
      if (standIn?.canUseTool()) this.activate(standIn);
    }
    this.engine.bus.trig(tools.notSelected, tool.name());
  }

  /** Deselects the current tool without raising `deselect`. */
  private deactivate(): BaseToolClass | undefined {
    const tool = this.current;
    this.current = undefined;
    if (tool) markActive(tool.getEl(), false);
    this.deselectCurrentGroup();
    tool?.onToolDeselect();
    return tool;
  }
}
