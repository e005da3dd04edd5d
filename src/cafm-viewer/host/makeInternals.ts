import { STOPPED } from '~/drawing-core/engine/ExternalCodes';
import { HoldOver } from '~/drawing-core/engine/HoldOver';
import type { ManifestEntry } from '~/drawing-core/sheet/SheetManifest';
import type { CafmEngine } from '../engine/CafmEngine';
import type { HostHelpers, HostInternals } from './CafmHost';

export function makeInternals(helpers: HostHelpers, { chunks, drawing, layers }: CafmEngine): HostInternals {
  const internal: HostInternals = {
    setDataToObjects(objects) {
      const entries = Object.values<ManifestEntry>(objects ?? []);
      // The first entry of an id counts.
      const byId = new Map(entries.toReversed().map(({ id, properties }) => [id, properties]));
      helpers.getAllObjects((figure) => {
        const properties = byId.get(figure.objectId());
        if (properties) figure.customProps(properties);
      });
    },

    setDataToLayerManager(entries) {
      const { TYPE_DRAWN, TYPE_OBJECT } = chunks;
      const names = Object.values<ManifestEntry>(entries ?? []).map(({ name }) => String(name));
      const loaded = chunks.getLayersNames();
      for (const group of [TYPE_DRAWN, TYPE_OBJECT]) {
        layers.removeLayer(group);
        for (const name of names) layers.addLayer(group, name);
      }
      layers.setLayersHidden(
        TYPE_DRAWN,
        names.filter((name) => !loaded.includes(name)),
      );
    },

    updateViewOfObjects(objectIds, groups) {
      internal.setObjectsVisible(false);
      internal.setObjectsVisible(true, objectIds, groups);
    },

    setObjectsVisible(isVisible, objectIds, groups) {
      const shown = new HoldOver();
      const ids = new Set(objectIds);
      const figures = helpers
        .getAllObjects()
        .filter(
          (figure) =>
            (!objectIds && !groups) || ids.has(figure.objectId()) || groups?.includes(String(figure.customGroup())),
        );
      if (!figures.length) return shown.resolve();
      for (const figure of figures) figure.propVisible(isVisible);
      drawing.redraw(
        () => shown.resolve(),
        () => shown.reject(STOPPED),
      );
      return shown;
    },
  };
  return internal;
}
