import type { ZoomWindowOptions } from '../editor/ZoomWindow';
import type { ScenarioClass } from '../scenarios/FenpointBaseScenarioClass';
import type { ScenarioMode } from '../scenarios/FenpointScenarioConst';

/** What a tool is registered with. */
export interface ToolParams {
  name: string;
  mode?: ScenarioMode;
  /** How the tool gets pointer events: a scenario class, or the name of one. */
  scenario?: string | ScenarioClass;
  /** The toolbox returns to the last primary tool when another tool is deselected. */
  isPrimary?: boolean;
  /** Hidden until a primary tool names it among its `extTools`. */
  isExtTool?: boolean;
  extTools?: readonly string[];
  /** The class of the figures that it makes, when that has another name than the tool. */
  partName?: string;
  /** The tool's own button. */
  el?: HTMLElement;
  place?: string;
  /** The group whose list holds its button. */
  group?: string;
  /** With false, the tool has no button and can only be selected by name. */
  visible?: boolean;
  zoomWindow?: boolean | ZoomWindowOptions;
  title?: string;
  text?: string;
  /** The `type` of the figures that it makes. */
  type?: string;
  /** It snaps to the points of figures. */
  magnito?: boolean;
  uiTestId?: string;
  /** The child that a group shows at first. */
  childDefaulTool?: string;
}
