/*
 * Translates between the object ids of the host and the figure ids of the engine for selecting and
 * zooming. Where the view has changed, the caller gets a HoldOver that ends with the drawing;
 * where nothing would change, one that is already resolved.
 */
import { HoldOver } from '~/drawing-core/engine/HoldOver';
import type { CafmEngine } from '../engine/CafmEngine';
import type { CafmHost, SelectionOperations, ZoomOperations } from './CafmHost';
import { whenDrawn } from './whenDrawn';

/** What the user sees of the drawing, and what of it is selected. */
export function viewOperations({ helpers }: CafmHost, engine: CafmEngine): SelectionOperations & ZoomOperations {
  const { api } = engine;

  function zoomBy(step: number): HoldOver {
    const zoom = api.zoom() + step;
    // A step of 0, or one that is no number, leaves the zoom alone.
    if (!step || Number.isNaN(zoom)) return new HoldOver().resolve();
    api.zoom(zoom);
    return whenDrawn(engine);
  }

  return {
    GetSelected: () => helpers.getObjIdsFromFiguresIds(api.getSelectedElementsIds() ?? []),

    ClearSelection: () => api.clearSelection(),

    SelectObjects: (objectIds) => api.selectElements(helpers.getFiguresIdsFromObjIds(objectIds)),

    ZoomIn: (step) => zoomBy(Number(step)),

    // The step is added, not multiplied: at zoom 2, a step of 0.5 asks for 1.5 here and for 2.5 in
    // ZoomIn.
    ZoomOut: (step) => zoomBy(-Number(step)),

    ZoomExtents: () => api.fitToScreen(),

    ZoomObjects(objectIds) {
      const isFound = api.focusElement(helpers.getFiguresIdsFromObjIds(objectIds));
      return isFound ? whenDrawn(engine) : new HoldOver().resolve();
    },

    ShowZoomPanel: (isVisible) => api.zoomPanelVisible(isVisible),
  };
}
