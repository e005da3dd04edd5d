import { EngineEvents } from './EngineEvents';

/** What hosts hear on the user bus: their name for an event, and the engine's. */
export const publishedEvents: Readonly<Record<string, string>> = {
  'design-drawend': EngineEvents.drawing.endDrawing,
  'design-added-new-element': EngineEvents.elements.addedNewElement,
  'design-removed-element': EngineEvents.elements.removedElements,
  'sm-changed': EngineEvents.selection.changed,
  'hm-hovered': EngineEvents.hover.hovered,
  'mouse-hold': EngineEvents.mouse.hold,
  'mouse-dbl-tap': EngineEvents.mouse.dblTap,
  'mouse-tap-end': EngineEvents.mouse.tapend,
  'system-start': EngineEvents.system.start,
  'system-stop': EngineEvents.system.stop,
  'editor-toolbox-tool-select': EngineEvents.tools.select,
  'editor-toolbox-tool-not-selected': EngineEvents.tools.notSelected,
  'tooltip-on-draw': EngineEvents.tooltip.onDraw,
};
