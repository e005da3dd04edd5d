/*
 * Lets the host list, load and unload layers by name. Loading goes through the loader, while
 * unloading first drops the drawings there and then hides the layers in the layer manager.
 */
import { HoldOver } from '~/drawing-core/engine/HoldOver';
import type { CafmEngine } from '../engine/CafmEngine';
import type { CafmHost, LayerOperations } from './CafmHost';

export function layerOperations(cafm: CafmHost, { chunks, layers, loader }: CafmEngine): LayerOperations {
  // Can be taken at once, because the helpers are on `cafm` before the operations are made.
  const { helpers } = cafm;
  const { TYPE_DRAWN } = chunks;
  return {
    GetLayers: () => helpers.getManifestList('layers'),

    GetGroupsNames: () => helpers.getManifestList('groups'),

    IsLoaded: (layer) => layers.isLayerVisible(TYPE_DRAWN, String(layer)),

    LoadLayers: (...names) => loader.loadLayersAndGroups(helpers.convertToArray(names)),

    UnLoadLayers(...given) {
      const names = helpers.convertToArray(given);
      // An empty list ends here, because the same two calls without names, as in UnLoadAllLayers,
      // concern all layers.
      if (!names.length) return new HoldOver().resolve();
      loader.dropDrawings(names);
      return layers.holderHide(TYPE_DRAWN, names);
    },

    LoadAllLayers: () => loader.loadLayersAndGroups(helpers.getManifestList('layers')),

    UnLoadAllLayers() {
      loader.dropDrawings();
      return layers.holderHide(TYPE_DRAWN);
    },
  };
}
