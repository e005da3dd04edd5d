import { HoldOver } from '~/drawing-core/engine/HoldOver';
import { getEntries } from '~/drawing-core/sheet/getEntries';
import type { CafmEngine } from '../engine/CafmEngine';
import type { HostHelpers, HostInternals } from './CafmHost';
import { whenDrawn } from './whenDrawn';

export function makeInternals(helpers: HostHelpers, engine: CafmEngine): HostInternals {
  const { chunks, drawing, layers } = engine;
  const internal: HostInternals = {
    setDataToObjects(objects) {
      // The first entry of an id counts.
      const byId = new Map(
        getEntries(objects)
          .toReversed()
          .map(({ id, properties }) => [id, properties]),
      );
      helpers.getAllObjects((figure) => {
        const properties = byId.get(figure.objectId());
        if (properties) figure.customProps(properties);
      });
    },

    setDataToLayerManager(entries) {
      const { TYPE_DRAWN, TYPE_OBJECT } = chunks;
      const names = getEntries(entries).map(({ name }) => String(name));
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
      const ids = new Set(objectIds);
      const areAll = !objectIds && !groups;
      const figures = helpers
        .getAllObjects()
        .filter((figure) => areAll || ids.has(figure.objectId()) || groups?.includes(String(figure.customGroup())));
      if (!figures.length) return new HoldOver().resolve();
      for (const figure of figures) figure.propVisible(isVisible);
      drawing.force();
      return whenDrawn(engine);
    },
  };
  return internal;
}
