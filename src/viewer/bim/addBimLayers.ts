import type { Engine } from '~/drawing-core/engine/Engine';
import { BIM_CONST, SELECTABLE_AREA } from './BIM_CONST';

/** The layers of objects with a status, and the hit test of areas. */
export function addBimLayers({ layers, crossing }: Engine): void {
  for (const status of Object.values(BIM_CONST.STATUSES)) layers.addLayer('objects', status);
  crossing.registerInDetectType('in-near-point', SELECTABLE_AREA, (part, clip) =>
    crossing.isBoxCrossingBox(part.getBoundingBox(), clip),
  );
}
